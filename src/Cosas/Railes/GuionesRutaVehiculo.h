// The scripts by which an enemy driver patrols the rails, and the order that he has come to.
#pragma once

#include <array>
#include <cstdint>
#include <string_view>
#include <vector>

#include "Base/utils/Tipos.h"
#include "Mundo/Bicho/EventosMision.h"

class ElementoNotacion;
class FlujoMemoria;

struct OrdenGuionRuta {
  enum class Tipo : int32_t {
    Invalida,
    SigueArista,
    Espera,
    EncaraTorreta,
    Dispara,
    LanzaEvento,
    EsperaEvento
  };
  enum class Torreta : int32_t { Quieta, AnguloLocal, AnguloMundo, Punto };

  void Serializa(FlujoMemoria& flujo);

  Tipo tipo = Tipo::Invalida;
  int32_t arista = -1;
  float lambda = 1;
  uint32_t marcha = 0;  // which of the script's speeds
  Torreta torreta = Torreta::Quieta;
  Angulo angulo = 0;
  Vector3 punto;  // to aim or fire at
  int32_t ticks = 0;
  EventoMision evento{};
};

struct GuionRutaVehiculo {
  void Lee(const ElementoNotacion& definicion);
  void Serializa(FlujoMemoria& flujo);

  Nombre32 nombre;
  int32_t escenario = 0;
  std::array<float, 3> velocidades{};
  bool ciclico = false;
  std::vector<OrdenGuionRuta> ordenes;  // the valid ones
};

class GuionesRutaVehiculo {
 public:
  bool Lee(const ElementoNotacion& definicion);  // false without scripts
  void Serializa(FlujoMemoria& flujo);

  const std::vector<GuionRutaVehiculo>& Todos() const { return guiones; }
  const GuionRutaVehiculo& Actual() const { return guiones[actual]; }
  const OrdenGuionRuta* Orden() const;  // null before the first and after the last

  void Avanza();
  // Goes to the first order of that script; false for no such script.
  bool SeleccionaPorNombre(std::string_view nombre);

 private:
  std::vector<GuionRutaVehiculo> guiones;
  uint32_t actual = 0;
  int32_t indice = -1;
};
