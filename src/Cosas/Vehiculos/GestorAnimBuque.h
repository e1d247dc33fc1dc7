// Poses the hull of a patrol boat or a barge on the water, carries those on its deck, and plays its end.
#pragma once

#include "Cosas/Vehiculos/AnimacionesVehiculo.h"
#include "Cosas/Vehiculos/GiroProgresivo.h"
#include "Cosas/Vehiculos/Rafaga.h"
#include "Cosas/Vehiculos/Sacudida.h"

class GestorAnimBuque : public AnimacionesVehiculo {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool BuscaNodos() override { return true; }  // it needs none
  void Serializa(FlujoMemoria& flujo) override;

  void Actualiza(int32_t nivel) override;
  bool EstaEnReposo() const override;
  void Explota() override { EmpiezaFinal(); }  // the blast waits until it has stopped
  void Sacude(const Vector3& explosion);       // nothing while it sinks

 protected:
  virtual void LlevaPasajero(Bicho& bicho, const PlazaHabitaculo& plaza) const = 0;
  virtual void AvanzaHundimiento() { AvanzaFinal(); }

  int32_t alturaAgua = 0;

 private:
  Sacudida sacudida;
  bool sacudido = false;
  int32_t tickSacudida = 0;
  Punto2 direccionSacudida;
};

// Its deck leans as its speed changes, and its passengers with it.
class GestorAnimBarcaza final : public GestorAnimBuque {
 public:
  void Serializa(FlujoMemoria& flujo) override;
  void Actualiza(int32_t nivel) override;
  void Situa() { posicion = dueno->GetPosicion(); }  // takes the place at which the boat starts

 private:
  void LlevaPasajero(Bicho& bicho, const PlazaHabitaculo& plaza) const override;

  Vector3 posicion;  // where the boat was at the last tick
  Punto2 velocidad;
};

// It has a machine gun in a turret, and nothing is left of it.
class GestorAnimPatrullera final : public GestorAnimBuque {
 public:
  explicit GestorAnimPatrullera(const GiroProgresivo& t) : torreta(t) {}

  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool BuscaNodos() override;  // the turret may be missing
  void Serializa(FlujoMemoria& flujo) override;

  void Actualiza(int32_t nivel) override;
  bool EstaEnReposo() const override;

  void PideRafaga(const Vector3& punto);  // it lasts at least as long as its animation
  bool Disparando() const { return tiro != Tiro::Ninguno; }
  const Vector3& GetPivoteTorreta() const { return pivote; }
  Vector3 Boca() const;

 private:
  enum class Tiro : int32_t { Ninguno, Pedido, EnCurso };

  void LlevaPasajero(Bicho& bicho, const PlazaHabitaculo& plaza) const override;
  void AvanzaHundimiento() override;
  void AvanzaTiro();

  const GiroProgresivo& torreta;
  Vector3 pivote, blanco;
  Rafaga rafaga;
  Tiro tiro = Tiro::Ninguno;
  int32_t ticksTiro = 0;
};
