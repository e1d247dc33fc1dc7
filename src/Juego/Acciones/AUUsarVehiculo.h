// Gets a player's character into a vehicle or onto a seat, passes his orders on to it, and gets him out
// again.
#pragma once

#include "Juego/Acciones/AccionFases.h"
#include "Juego/Habitaculos/UsaHabitaculo.h"

// It runs for as long as he is inside. An order for anything else waits until he is out.
class AUUsarVehiculo final : public AccionFases {
 public:
  AUUsarVehiculo() : AccionFases({IdAccion::UsarVehiculo}) {}

  void IniciaPorMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Actualizar() override;
  bool ProcesarOrden(const Orden& nueva) override;
  void Terminar(MotivoFin motivo) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;
  bool EsInterrumpible() const override { return true; }

 private:
  void Empieza() override;
  void Deshace() override;

  bool Dentro() const;
  bool Conduce() const;
  void Monta();
  void Manda(const Orden& nueva);
  void Pilota(const Orden& nueva, Bicho& vehiculo) const;
  void SueltaMandos() const;
  void Sal(bool alAgua = false);
};
