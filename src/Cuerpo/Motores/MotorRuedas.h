// Moves cars and lorries: along their heading only, so that they drive arcs and can't steer while they stand.
#pragma once

#include "Cuerpo/Motores/MotorVehiculo.h"

bool SectorAptoRuedas(const Sector& sector);

class MotorRuedas : public MotorVehiculo {
 public:
  MotorRuedas();

  bool LeerDefinicion(const ElementoNotacion& definicion, Bicho& bicho) override;
  void Actualiza() override;
  void Serializa(FlujoMemoria& flujo) override;

  // Backs towards a point behind it, and fails for one inside its turning circle.
  void IrAPuntoDirecto(const PosicionMundo& punto) override;
  bool ActivaControlDirecto(const VelocidadesControl& velocidades) override;
  bool Derrapando() const { return derrape != 0; }
  float GetManiobrabilidad() const { return maniobrabilidad; }

 protected:
  explicit MotorRuedas(const Clase& clase) : MotorVehiculo(clase) {}

  void CalculaPose() override;
  void Aplica() override;
  void ControlGiraIzquierda() override { Volantazo(1); }
  void ControlGiraDerecha() override { Volantazo(-1); }
  void ControlExtra() override { mandos.extra = true; }

  void EmpiezaAVirar();
  void Vira(Angulo hacia, float andado);  // as far as it can in so long a step

 private:
  void Vira(Angulo hacia);
  void GiraEnSitio();
  void SigueVirando();
  void Volantazo(int32_t lado);
  void Derrapa();
  void ResbalaHasta(Punto2 punto);

  float maniobrabilidad = 0;  // degrees it can turn for each unit that it drives
  bool acercandose = false;
  float distanciaPrevia = 0;  // to the point, squared
  // Sides are 1 for the left and -1 for the right.
  int32_t derrape = 0, ticksDerrape = 0;
  int32_t volante = 0;  // grows to 8 towards the side whose key is held
  float umbralDerrape = 0;
};
