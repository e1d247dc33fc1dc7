// A dog that keeps somebody company: it follows, strays, sits and barks, and comes to a whistle.
#pragma once

#include <optional>

#include "Base/utils/GeneradorAleatorio.h"
#include "Base/utils/ListaCircular.h"
#include "Cuerpo/Motores/PathTool.h"
#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Bicho/NombresAnimacion.h"

class ComporCanelo final : public Comportamiento {
 public:
  enum class Estado : int32_t {
    Sigue,
    Junto,
    Sentandose,
    Sentado,
    Levantandose,
    Ronda,  // about itself, as its master can't be reached
    Acercandose,
    RondaDueno,
    SentandoseQuieto,
    Quieto,  // told to stay
    VaASilbador,
    EsperaSilbador,
    LevantandoseSilbido,
  };
  Estado GetEstado() const { return estado; }

  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;
  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  enum class Lejania { Cerca, Lejos, Inalcanzable };

  void CuentaLadridos();
  void Ladra();
  void Paso();
  void SigueAlAmo();
  void EligeAlLlegar();
  bool VaTrasElAmo();  // follows its master, if he has moved away
  void CambiaEstado(Estado nuevo);
  void Anima(IdAnimacion id);
  bool CuentaAtras();  // true when it has run out

  bool AmoMovido() const;
  Lejania DistanciaADueno();  // runs from now on if that is far enough
  std::optional<float> LongitudA(const PosicionMundo& destino);
  void SorteaSitio(float desde, float hasta);
  PosicionMundo SitioJuntoA(Bicho& bicho) const;
  bool Vaga(Bicho* centro, float desde, float hasta);
  bool SeAcerca();
  bool VeA(const PosicionMundo& destino, bool corriendo, float holgura = 0);
  PeticionCamino Peticion(bool corriendo, float holgura) const;

  Estado estado = Estado::Junto;
  Nombre32 tokenAmo;
  Ref<Bicho> amo, silbador;
  float velocidadAndar = 0, velocidadCorrer = 0;
  bool corre = false, haLadrado = false;
  PosicionMundo recordado;  // where its master was when it last settled or planned
  int32_t cuentaAtras = 0, ticksLadrido = 0;
  Angulo anguloSitio = 0;  // where it goes to, against the heading of whoever is there
  float distanciaSitio = 0;
  GeneradorAleatorio azar;
  PathTool camino;
};
