// Turns a vehicle's turret for its driver, and tells when it has come to rest.
#pragma once

#include "Mundo/Bicho/Bicho.h"

class GiroProgresivo;

// With a vehicle that has no turret every turn is over at the next tick.
class ApuntadorTorreta {
 public:
  void Inicia(Bicho* bicho) { vehiculo = bicho; }
  void Actualiza();
  void Serializa(FlujoMemoria& flujo);

  void GiraAAnguloLocal(Angulo a);
  void GiraAAnguloMundo(Angulo a);
  void ApuntaAPunto(const Vector3& punto);
  void RecuerdaAngulo() { recordado = AnguloTorreta(); }
  void VuelveAAngulo() { GiraAAnguloLocal(recordado); }
  void Para();

  bool HayTorreta() const { return Torreta(); }
  bool Girando() const { return girando; }
  bool EnLinea(const Bicho& blanco) const;  // whether the turret points at the target, to within 7 degrees

 private:
  const GiroProgresivo* Torreta() const;
  Angulo AnguloTorreta() const;  // against the hull

  Ref<Bicho> vehiculo;
  bool girando = false;
  Angulo recordado = 0;
};
