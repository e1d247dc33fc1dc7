// The flight plans of a mission's ZEROS.MSB, and the rates at which an aircraft that follows one moves.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

#include "Base/utils/Tipos.h"
#include "Cuerpo/Ruidos/TipoSonido.h"
#include "Mundo/Bicho/EventosMision.h"

class ElementoNotacion;
class FlujoMemoria;

enum EjeVuelo : size_t { kEjeAvance, kEjeGiro, kEjeAlabeo, kEjeCabeceo, kEjeTrepada, kNumEjesVuelo };

struct OrdenVuelo {
  struct Mando {
    float entrada = 0;       // added to the rate each tick
    float rozamiento = -1;   // taken from the rate each tick; below 0, as much as before
    int32_t transicion = 0;  // ticks from the last order's input to this one's
  };
  struct Barrido {  // a change of the engine's pitch
    float origen = 0, destino = 0;
    int32_t ticks = 0;
  };

  int32_t ticks = 0;
  std::array<Mando, kNumEjesVuelo> mandos{};
  std::optional<Barrido> barrido;
  TipoSonido sonido = TipoSonido::Ninguno;
  EventoMision evento{};
};

struct PlanVuelo {
  // From the root of the file. Without orders when that has no such plan.
  static PlanVuelo Lee(const ElementoNotacion& raiz, std::string_view nombre);
  void Serializa(FlujoMemoria& flujo);

  std::vector<OrdenVuelo> ordenes;
  float velocidadInicial = 0;
  bool arrancaMotor = false;
  struct Salto {
    uint32_t orden = 0;  // the number of the order that begins with the jump; 0 for none
    Vector3 punto;
    Angulo rumbo = 0;
    float velocidad = 0;
  } salto;
};

// Units a tick ahead and up, degrees a tick about the other axes.
class RitmosVuelo {
 public:
  void Entra(const PlanVuelo& plan, size_t orden);     // the first, or the one after the last one entered
  void Avanza(const OrdenVuelo* orden, int32_t tick);  // without an order they run down
  void Serializa(FlujoMemoria& flujo);

  std::array<float, kNumEjesVuelo> valores{};

 private:
  std::array<float, kNumEjesVuelo> pasos{}, rozamientos{};
};
