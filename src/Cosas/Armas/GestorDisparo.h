// The timing of one shot: the wait for the last reload, the aiming, the shot itself, and the next reload.
#pragma once

#include <optional>

#include "Cosas/Armas/TipoArma.h"

class FlujoMemoria;

enum class TiempoApuntado : int32_t { Corto, Medio, Largo };

class GestorDisparo {
 public:
  enum class Estado : int32_t { Listo, Esperando, Apuntando, Disparando };

  // Aims anew, while the reload goes on: the aiming ends no sooner than the reload.
  void Apunta(TipoArma arma);
  void Actualiza();  // once a tick
  void Serializa(FlujoMemoria& flujo);

  Estado GetEstado() const { return estado; }
  bool Recargando() const { return recarga > 0; }

  TiempoApuntado tiempo = TiempoApuntado::Medio;
  std::optional<int32_t> ticksRecarga;  // instead of the weapon's; not saved

 private:
  void EmpiezaAApuntar();
  void Entra(Estado nuevo, int32_t ticks) { estado = nuevo, restan = ticks; }

  Estado estado = Estado::Listo;
  TipoArma arma = TipoArma::Ninguna;
  int32_t restan = 0, recarga = 0;  // ticks
};
