// A hot-air balloon: takes off to a fixed height, drifts to where it is sent, and lands on open ground.
#pragma once

#include <memory>
#include <string>

#include "Cosas/Transportes/Barquilla.h"
#include "Cuerpo/Animadores/SpriteEscena.h"

struct DatosGlobo : DatosFaseGlobo {
  enum Fase : int32_t { kEnTierra, kSubiendo, kBajando, kFlotando, kViajando };
  enum class Resultado : int32_t { EnCurso, Hecho, Rechazado };
  Resultado resultado = Resultado::EnCurso;  // what has become of the last order
};

// With PUEDE_ATERRIZAR, which fills it in. VE_A_PUNTO comes with a const PosicionMundo.
struct ConsultaAterrizaje {
  bool puede = false;
};

class ComporGloboAerostatico final : public Barquilla {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;
  void IniciarEnMundo() override;
  void Actualizar() override;
  void Serializa(FlujoMemoria& flujo) override;
  std::vector<AspectoGrafico*> Siluetas() override;

 private:
  using Resultado = DatosGlobo::Resultado;

  void Obedece(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Aparece(bool si);
  Resultado Despega();
  Resultado Detiene();
  Resultado Aterriza();
  Resultado VeAPunto(const Vector3& punto);

  PosicionMundo SueloBajo(const Vector3& punto) const;
  bool PuedeAterrizarEn(const PosicionMundo& lugar) const;
  void Acelera(float restante);
  void Acaba(DatosGlobo::Fase fase, Resultado resultado);
  void Sube(Vector3& punto);
  void Baja(Vector3& punto);
  void Aplasta();
  void Cae();
  void BajaSolo();
  void Viaja(Vector3& punto);
  void Ocupa(const Vector3& punto);
  void ColocaSprites();

  DatosGlobo datos;
  std::string ficheroGlobo;
  EventoMision eventoActivacion{};
  std::unique_ptr<SpriteEscena> spriteGlobo, spriteSombra;  // absent where their files don't load
  Vector3 destino;
  float velocidad = 0;  // how fast it moves, whether up, down or along
  Angulo vaiven = 0;

  // Sent another way, it brakes along the old one until the factor is down to the mark, then gathers way.
  Punto2 direccionAnterior;
  bool suavizando = false;
  float factorVelocidad = 1, factorObjetivo = 1;
};

// What the one who rides in a balloon can ask of it now.
bool PuedeDespegar(const Bicho& piloto);
bool PuedeAterrizar(const Bicho& piloto);
bool PuedeVolarAOtroSitio(const Bicho& piloto);
