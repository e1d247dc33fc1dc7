// An aircraft that flies a plan over the mission's first scenario, and a rudder that can be sabotaged.
#pragma once

#include "Cosas/Transportes/PlanVuelo.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Comportamiento.h"

// Kinds that have no name in the data.
inline constexpr TipoBicho kTipoZeroMovil{128}, kTipoTimonZeroSaboteable{129};

// It flies once: activated again, it stays out of sight. Below a height of 100 it crashes.
class ComporZeroMovil final : public Comportamiento {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;
  void QuitarDueno() override;
  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  enum class Estado : int32_t { Inactivo, Activandose, Arrancando, Volando };

  void Activa();
  void Aparece();
  void Despega();
  void Retira();
  void EntraEnOrden();
  void PasoOrden();
  void PasoMovimiento();
  void PasoSonido();
  void Coloca(const Vector3& punto, Angulo rumbo);
  void ColocaSombra();
  void Estrella();

  Estado estado = Estado::Inactivo;
  PlanVuelo plan;
  Vector3 puntoActivacion;
  EventoMision eventoActivacion{}, eventoDesactivacion{};
  int32_t ticksActivado = 0, ticksArranque = 0;
  uint32_t orden = 0;  // past the last one it is hidden, and coasts
  int32_t tick = 0;
  RitmosVuelo ritmos;
  Angulo alabeo = 0, cabeceo = 0;
  OrdenVuelo::Barrido barrido;
  int32_t restaBarrido = 0;
  uint32_t sonidoMotor = 0;
  uint32_t sonidoArranque = 0;  // only on this machine
};

struct DatosTimon : DatosTipo {
  bool atendido = false;  // a soldier works at it
  bool saboteado = false;
};

class ComporTimonZeroSaboteable final : public Comportamiento {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;
  void QuitarDueno() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  DatosTimon datos;
  EventoMision evento{};
};
