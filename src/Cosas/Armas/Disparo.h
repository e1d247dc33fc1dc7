// What comes out of the weapon of somebody whom no player commands, once he pulls the trigger.
#pragma once

#include <memory>

#include "Base/utils/ListaCircular.h"
#include "Cosas/Armas/TipoArma.h"
#include "Cuerpo/Ruidos/TipoSonido.h"
#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;
class DummyBicho;
class FlujoMemoria;

struct ObjetivoDisparo {
  enum class Tipo : int32_t {
    Vacio,       // straight ahead, at nothing
    Entidad,     // is hit if it is still at the place that was aimed at
    Punto,       // whoever stands there is hit
    SinImpacto,  // a warning shot
    Fallo,       // where a shot that misses lands
    Doble,       // the entity is hit through its dummy
  };
  Bicho* Criatura() const { return tipo == Tipo::Entidad ? entidad.Get() : nullptr; }
  const DummyBicho* Dummy() const;  // null once it has left the world
  // Where the target is now: it may have moved since it was aimed at.
  const PosicionMundo& LugarActual() const;
  void Serializa(FlujoMemoria& flujo);

  Tipo tipo = Tipo::Vacio;
  PosicionMundo lugar = {};
  Ref<Bicho> entidad = {};
};

class Disparo {
 public:
  static std::unique_ptr<Disparo> Crea(TipoArma arma, Bicho& tirador);  // null for a weapon that can't fire
  virtual ~Disparo() = default;

  virtual void Dispara(const ObjetivoDisparo& objetivo) = 0;
  virtual void Actualiza() {}  // once a tick, while its weapon is the selected one
  virtual void Serializa(FlujoMemoria&) {}

 protected:
  Disparo(FamiliaArma f, Bicho& t) : familia(f), tirador(t) {}
  // Makes the sound that the player hears and the noise that creatures hear.
  void Suena(const ObjetivoDisparo& objetivo) const;
  // Makes the bang, on both sides of the shooter's window.
  void Estampido(TipoSonido sonido, const PosicionMundo& blanco) const;
  const PosicionMundo& Origen(const PosicionMundo& blanco) const;  // his place, or the far side of his window

  const FamiliaArma familia;
  Bicho& tirador;
};
