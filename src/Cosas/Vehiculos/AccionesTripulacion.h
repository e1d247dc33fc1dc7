// How a player's character gets into a vehicle's interior, onto a seat there, and out by the hatch.
#pragma once

#include "Gente/Acciones/AccionFases.h"

class PuestoTripulacion;

// The character goes up to a part of the vehicle and asks it. From then on that leads him, until it tells him
// that he is there.
class AccionTripulante : public AccionFases {
 public:
  void Actualizar() override;
  bool RecibeMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  bool EsInterrumpible() const override { return fase != Fase::Esperando; }

 protected:
  AccionTripulante(const FilaAccion& f, CodigoMensaje pide, CodigoMensaje espera, Fase luego)
      : AccionFases(f), peticion(pide), respuesta(espera), despues(luego) {}

 private:
  void Empieza() override;

  const CodigoMensaje peticion, respuesta;
  const Fase despues;
};

class AUUsarInteriorVehiculo final : public AccionTripulante {
 public:
  AUUsarInteriorVehiculo();
};

class AUUsarEscotilla final : public AccionTripulante {
 public:
  AUUsarEscotilla();
};

// It runs for as long as he sits, and hands the seat his orders for a vehicle. Any other gets him up.
class AccionAsiento : public AccionTripulante {
 public:
  static const PuestoTripulacion* AsientoDe(const Bicho& personaje);  // null unless he sits in one

  bool ProcesarOrden(const Orden& nueva) override;

 protected:
  explicit AccionAsiento(const FilaAccion& f)
      : AccionTripulante(f, CodigoMensaje::SIENTA_EN_ASIENTO, CodigoMensaje::SENTADO, Fase::Mantenida) {}

 private:
  void Deshace() override;
};

class AUUsarAsientoConductor final : public AccionAsiento {
 public:
  AUUsarAsientoConductor();
};

class AUUsarAsientoArtillero final : public AccionAsiento {
 public:
  AUUsarAsientoArtillero();
};
