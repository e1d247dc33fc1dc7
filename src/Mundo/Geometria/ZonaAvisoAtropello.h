// The ground before and behind a vehicle from which people are warned off, and where they flee to.
#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <vector>

#include "Base/utils/Tipos.h"

class Bicho;
class ElementoNotacion;
class FlujoMemoria;

class ZonaAvisoAtropello {
 public:
  enum Lado { kDelante, kDetras };

  bool Lee(const ElementoNotacion& motor);  // false when a key is missing or doesn't read
  void Serializa(FlujoMemoria& flujo);

  // Its four corners in the world.
  std::vector<Punto2> Coloca(Lado lado, Punto2 posicion, Angulo angulo) const;
  // On the nearer of the two sides by which one leaves it; at height 0 when it can't be walked to.
  Vector3 PuntoEscape(Lado lado, std::span<const Punto2> colocada, const Bicho& bicho) const;

 private:
  struct Cuadrilatero {
    std::array<Punto2, 4> vertices;
    std::array<PuntoEntero2, 2> salidas;  // sides, by their two vertices
    bool Valido() const;
  };
  std::array<Cuadrilatero, 2> lados;
};
