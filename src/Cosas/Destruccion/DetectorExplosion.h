// An unseen body that sets off destructions when an explosion that is strong enough reaches it.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "Cosas/Armas/Explosion.h"
#include "Mundo/Suelo/FormaSimple.h"

class DetectorExplosion {
 public:
  bool Lee(const ElementoNotacion& definicion);  // false, and reported, without a place
  void Serializa(FlujoMemoria& flujo);

  bool ReaccionaAExplosion(const OndaExpansiva& onda) const;  // true: it has fired, and is spent

  const Nombre32& GetToken() const { return token; }
  const Vector3& GetPosicion() const { return posicion; }
  int32_t GetEscenario() const { return escenario; }
  const FormaSimple* GetForma() const { return forma.get(); }

 private:
  bool Alcanzado(const OndaExpansiva& onda) const;
  void Dispara() const;

  Nombre32 token;  // for developers
  Vector3 posicion;
  int32_t escenario = -1;
  std::unique_ptr<FormaSimple> forma;  // without one nothing reaches it
  ParametrosExplosion::Intensidad umbral{};
  std::optional<uint32_t> logica, grafica, script;
  std::vector<Nombre32> elementos;  // the parts of the background that it switches on
};
