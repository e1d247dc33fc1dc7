// Through a window: squeezing, leaping, out onto a ladder and in from one, and the flight of a thrown body.
#pragma once

#include "Cuerpo/Peaton/Calculos.h"

struct Transfer;

// A pass has two animations, one on each side; between them the walker changes place, and often scenario.
class MotorPeaton::Ventanas : Unidad {
 public:
  using Unidad::Unidad;

  void Cuela(Bicho& ventana);
  void SaleASuelo(Bicho& ventana);
  void Salta(Bicho& ventana);
  void SaleAEscala(Bicho& ventana, bool gancho);
  void SaleACable(Bicho& ventana);
  void SaltaACanalon(Bicho& ventana);
  void SaleAFachada(Bicho& ventana);
  void EntraDesdeCable(Bicho& ventana);
  void EntraDesdeFachada(Bicho& ventana);
  // From the top of its ladder; false when it leads nowhere.
  bool EntraDesdeFuera(Bicho* ventana, bool gancho);
  void Arroja(Bicho& ventana);

  void Actualiza();
  void Serializa(FlujoMemoria& flujo);

 private:
  const Transfer* Admite(Bicho& ventana) const;
  void Empieza(Bicho& ventana, EstadoPeaton estado, IdAnimacion animacion);
  void Anima(EstadoPeaton estado, IdAnimacion animacion);
  void PasaA(const PosicionMundo& lugar, Angulo rumbo);
  void CambiaDeLado(const Transfer& datos);
  void AgarraFuera(const Transfer& datos);
  void Posa();

  void Despega(const Transfer& datos);
  bool Vuela(const Transfer& datos, IdAnimacion animacion);
  bool SobreElSuelo() const;

  Ref<Bicho> ventanaObjetivo;
  bool aCanalon = false;    // the drop is a leap to the cable before the window
  PosicionMundo origen;     // where the pass began
  float saltoAvance = 0;    // in a tick of a flight
  float saltoFraccion = 0;  // how far its animation has got, in frames
};
