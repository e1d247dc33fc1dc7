// Gets a player's character into a vehicle or onto a seat, passes his orders on to it, and gets him out
// again.
#pragma once

#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Gente/Acciones/AccionFases.h"

// It runs for as long as he is inside. An order for anything else waits until he is out.
class AUUsarVehiculo : public AccionFases {
 public:
  AUUsarVehiculo() : AUUsarVehiculo(IdAccion::UsarVehiculo, VerboOrden::MONTA_VEHICULO) {}

  // An order to fire, and one to drive, as a message to a vehicle or to what stands in for it. They ignore
  // any other.
  static void PasaTiro(const Orden& nueva, Bicho& mandos);
  static void Pilota(const Orden& nueva, const Bicho& vehiculo, Bicho& mandos);

  void IniciaPorMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Actualizar() override;
  bool ProcesarOrden(const Orden& nueva) override;
  void Terminar(MotivoFin motivo) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;
  bool EsInterrumpible() const override { return true; }

 protected:
  AUUsarVehiculo(IdAccion id, VerboOrden verbo) : AccionFases({id}), verboMontar(verbo) {}

 private:
  void Empieza() override;
  void Deshace() override;

  bool Dentro() const;
  bool AunSale() const;
  bool Conduce() const;
  bool Acercate(Bicho& vehiculo) const;
  void Monta();
  void Manda(const Orden& nueva);
  void SueltaMandos() const;
  void Sal(bool alAgua = false);

  const VerboOrden verboMontar;
};

// Only the way in differs: once he sits, either action takes the orders of both.
class AUUsarArmaEstatica final : public AUUsarVehiculo {
 public:
  AUUsarArmaEstatica() : AUUsarVehiculo(IdAccion::UsarArmaEstatica, VerboOrden::USA_ARMA_ESTATICA) {}
};

// Whoever rides in a lift may send it up or down.
class AUUsarAscensor final : public AUUsarVehiculo {
 public:
  AUUsarAscensor() : AUUsarVehiculo(IdAccion::UsarAscensor, VerboOrden::USA_ASCENSOR) {}
};
