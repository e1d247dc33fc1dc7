// The actions that work the scenery: doors, switches, safes, and whatever else only wants to be touched.
#pragma once

#include <vector>

#include "Juego/Acciones/AccionesObjetos.h"
#include "Juego/Bicho/ClasesUso.h"

// Through a door or a window, to where that leads.
class AUUsarTransfer final : public AccionFases {
 public:
  AUUsarTransfer();
  void Actualizar() override;

 private:
  void Empieza() override;
};

// Opens a door between two rooms, or shuts one that stands open.
class AUAbrirPuertaInterior final : public AccionActuar {
 public:
  AUAbrirPuertaInterior();

 private:
  void HazEfecto(Bicho& objetivo) override;
};

// With a lockpick: of a door, or of a box.
class AUForzarCerradura final : public AccionConObjeto {
 public:
  AUForzarCerradura();

 private:
  void HazEfecto(Bicho& objetivo) override;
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

// Those of the kinds that its list INTERRUPTORES names.
class AUUsarInterruptor final : public AccionActuar {
 public:
  AUUsarInterruptor();
  bool Preparar(const ElementoNotacion& definicion) override;
  void Serializa(FlujoMemoria& flujo) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;

 private:
  void HazEfecto(Bicho& objetivo) override;

  uint32_t interruptores = 0;
};

// Reaches what no other verb does: the entities that its list ACTUABLES names or, without any, all that wait
// for nothing but a touch.
class AUActuarSobre final : public AccionActuar {
 public:
  AUActuarSobre();
  bool Preparar(const ElementoNotacion& definicion) override;
  void IniciarEnMundo() override;
  void Serializa(FlujoMemoria& flujo) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;

 private:
  std::vector<Nombre32> nombres;  // until the world starts
  std::vector<Ref<Bicho>> actuables;
};

inline constexpr FilaActuar kAbrirCajaFuerte{
    .accion = {.id = IdAccion::AbrirCajaFuerte, .clasesUsables = kUsoCajaFuerte},
    .gestos = FilaActuar::De(ANIM_FORZAR),
    .efecto = CodigoMensaje::ACTUA_SOBRE};
inline constexpr FilaActuar kDerribarPuerta{
    .accion = {.id = IdAccion::DerribarPuerta, .capacidades = EstadoPersonaje::kDerribaPuertas},
    .gestos = FilaActuar::De(ANIM_GOLPEAR_PUERTA),
    .efecto = CodigoMensaje::DERRIBA_PUERTA};

using AUAbrirCajaFuerte = AccionDeFila<kAbrirCajaFuerte>;
using AUDerribarPuerta = AccionDeFila<kDerribarPuerta>;
