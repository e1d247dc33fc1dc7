// The weapon in the hand of a player's character: drawing it, firing it and putting it away.
#pragma once

#include <cstdint>

#include "Base/utils/Tipos.h"

class Bicho;
class ComporUsuario;
class FlujoMemoria;
enum class TipoArmaPersonaje : int32_t;
struct EstadoPersonaje;

// A shot takes effect at once, costs a cartridge of a weapon that he carries, and is followed by a reload.
class EstadoArmas {
 public:
  // How far it has got with what it was last asked to do.
  enum class Fase : int32_t { Quieta, EnMarcha, Interrumpida, Hecha };

  explicit EstadoArmas(ComporUsuario& c) : compor(c) {}

  bool SeleccionaArma(TipoArmaPersonaje tipo);  // false unless he carries one that is loaded
  void Desenfunda();
  void Enfunda();
  void QuitaArma();  // at once

  // False while it reloads, and when the target is out of range or behind something.
  bool DisparaABicho(Bicho& objetivo) { return Dispara(&objetivo, {}); }
  // Shoots at the soldier's double, where he shows himself.
  bool DisparaADoble(Bicho& dueno) { return Dispara(&dueno, {}, true); }
  bool DisparaAPunto(const Vector3& punto) { return Dispara(nullptr, punto); }

  void Actualiza();  // once a tick
  void RellenaFicha(EstadoPersonaje& ficha) const;
  void Serializa(FlujoMemoria& flujo);

  Fase GetFase() const { return fase; }
  bool EstaDesenfundada() const { return desenfundada; }
  bool TieneMunicion() const;
  TipoArmaPersonaje GetTipoActual() const { return tipoActual; }
  TipoArmaPersonaje GetTipoPedido() const { return tipoPedido; }  // the weapon that he had in his hand last

 private:
  enum class Accion : int32_t { Ninguna, Enfundar, Desenfundar, Disparar };

  // The sub-machine gun's eight bullets, one a tick, from one side of the target to the other.
  struct Barrido {
    int32_t quedan = 0;
    Vector3 origen;  // behind him, so that the fan is not too narrow at close range
    float distancia = 0;
    Angulo rumbo = 0, paso = 0;
  };

  Bicho& Dueno() const;
  void Empieza(Accion nueva);
  bool Dispara(Bicho* objetivo, const Vector3& punto, bool aSuDoble = false);
  bool GastaMunicion();
  void EmpiezaBarrido(const Vector3& blanco);
  void SigueBarrido();

  ComporUsuario& compor;
  Accion accion = Accion::Ninguna;
  Fase fase = Fase::Quieta;
  TipoArmaPersonaje tipoActual{}, tipoPedido{};
  bool desenfundada = false;
  int32_t recarga = 0;  // ticks
  Barrido barrido;
};
