// Takes a climber over the facades of a building to a point of one of them, and over the top if it lies
// there.
#pragma once

#include <optional>
#include <vector>

#include "Mundo/Bicho/Motor.h"
#include "Mundo/Geometria/DatosFachada.h"

class MotorPeaton;

// From one facade to the next; both points are the climber's, in front of the wall.
struct PasoFachada {
  DatosFachada* fachada = nullptr;  // the facade that the step leads to
  Vector3 salida = {}, entrada = {};
  bool esquina = false;
};

// None when no facades in play join the two; no steps when they are the same.
std::optional<std::vector<PasoFachada>> BuscaCaminoFachadas(DatosFachada& origen, const Vector3& desde,
                                                            DatosFachada& destino, const Vector3& hasta);

class PathToolFachada {
 public:
  // False, and nothing changes, when he isn't on a facade or there is no way. baja: see AjustaPunto.
  bool IrAFachada(MotorPeaton& piernas, const Vector3& punto, DatosFachada& fachada, bool baja = false);
  void Actualiza(MotorPeaton& piernas);  // once a tick
  void Detiene() { *this = {}; }         // leaves the motor alone
  EstadoMotor GetEstado() const { return estado; }
  std::vector<Vector3> PuntosPorDelante() const;  // two of each step, and where it ends
  void Serializa(FlujoMemoria& flujo);

 private:
  bool PideSiguiente(MotorPeaton& piernas);  // false when nothing is left

  std::vector<Vector3> pedidos;    // where the motor is on its way to; only looked at, and not saved
  std::vector<PasoFachada> pasos;  // those still to be asked for, as are the two below
  std::optional<Vector3> fin;
  std::optional<ElementoFachada> salida;
  EstadoMotor estado = EstadoMotor::Parado;
};
