// The actions that work the scenery: doors, switches, safes, and whatever else only wants to be touched.
#pragma once

#include <vector>

#include "Gente/Acciones/AccionesObjetos.h"
#include "Mundo/Bicho/Marcas.h"

// Through a door or a window, to where that leads.
class AUUsarTransfer final : public AccionFases {
 public:
  AUUsarTransfer();
  void Actualizar() override;

 private:
  void Empieza() override;
};

// Opens a door between two rooms, or shuts one that stands open. A key that he has unlocks it first.
void AbreOCierraPuerta(Bicho& puerta, Bicho& quien);

class AUAbrirPuertaInterior final : public AccionActuar {
 public:
  AUAbrirPuertaInterior();

 private:
  IdAnimacion Gesto(const Bicho& objetivo) const override;
  void HazEfecto(Bicho& objetivo) override;
};

// Opens the lock of a door or a box with a lockpick.
class AUForzarCerradura final : public AccionConObjeto {
 public:
  AUForzarCerradura();

 private:
  void HazEfecto(Bicho& objetivo) override;
};

// Batters at a door, and then runs at it and on through.
class AUDerribarPuerta final : public AccionActuar {
 public:
  AUDerribarPuerta();
  void Actualizar() override;

 private:
  void Deshace() override;
};

class AUAbrirPuertaConLlave final : public AccionConObjeto {
 public:
  AUAbrirPuertaConLlave();
};

class AUUsarTenazas final : public AccionConObjeto {
 public:
  AUUsarTenazas();

 private:
  void HazEfecto(Bicho& objetivo) override;
};

// Shows in a small viewer what a switch works far away.
void EnsenaQueMueve(const Bicho& interruptor, Bicho& quien);

// Throws switches of the kinds that its list INTERRUPTORES names.
class AUUsarInterruptor final : public AccionActuar {
 public:
  AUUsarInterruptor();
  bool Preparar(const ElementoNotacion& definicion) override;
  void Serializa(FlujoMemoria& flujo) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;

 private:
  void Empieza() override;
  void AlEmpezar(Bicho& objetivo) override { EnsenaQueMueve(objetivo, Actor()); }

  uint32_t interruptores = 0;
};

// What no other verb reaches: the entities in the definition's list ACTUABLES, or without it all that wait
// for nothing but a touch.
class Actuables {
 public:
  void Lee(const ElementoNotacion& definicion);
  void IniciarEnMundo();
  void Serializa(FlujoMemoria& flujo);
  std::vector<Ref<Bicho>> GetLista() const;  // without what a touch would leave as it is now

 private:
  std::vector<Nombre32> nombres;  // the entities' names, until the world starts
  std::vector<Ref<Bicho>> lista;
};

class AUActuarSobre final : public AccionActuar {
 public:
  AUActuarSobre();
  bool Preparar(const ElementoNotacion& definicion) override;
  void IniciarEnMundo() override { actuables.IniciarEnMundo(); }
  void Serializa(FlujoMemoria& flujo) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;

 private:
  Actuables actuables;
};

inline constexpr FilaActuar kAbrirCajaFuerte{
    .accion = {.id = IdAccion::AbrirCajaFuerte, .clasesUsables = kUsoCajaFuerte},
    .gestos = FilaActuar::De(ANIM_FORZAR),
    .efecto = CodigoMensaje::ACTUA_SOBRE,
    .antes = ANIM_FORZAR_AGACHARSE,
    .despues = ANIM_FORZAR_LEVANTARSE};
using AUAbrirCajaFuerte = AccionDeFila<kAbrirCajaFuerte>;
