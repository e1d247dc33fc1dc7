// Volumes that are given on the screen, and look the same from every side.
#pragma once

#include "Mundo/Suelo/Volumen.h"

// Polygons, on the screen itself or around the reference point. They outline the thing; it is found by its
// radius.
class PolySapelo final : public Volumen {
 public:
  bool Lee(const ElementoNotacion* definicion) override;
  void Serializa(FlujoMemoria& flujo) override;
  int32_t Tipo() const override { return 1; }
  void PonPosicion(const Vector3& p, float alturaDueno) override;
  PuntoEntero2 PuntoReferenciaEnVista(const ProyeccionVista& vista) const override;
  std::vector<Punto2> ContornoSimpleEnVista(const ProyeccionVista& vista) const override;

 private:
  std::vector<Punto2> contorno;  // the first polygon; the others only count for the radius
  PuntoEntero2 centro;
  bool absoluto = true;
};

// Its outline has no size.
class Bitmap final : public Volumen {
 public:
  bool Lee(const ElementoNotacion*) override { return Volumen::Lee(nullptr); }
  int32_t Tipo() const override { return 2; }
  std::vector<Punto2> ContornoSimpleEnVista(const ProyeccionVista& vista) const override;
};

// A small square.
class Poliedro final : public Volumen {
 public:
  bool Lee(const ElementoNotacion*) override { return Volumen::Lee(nullptr); }
  int32_t Tipo() const override { return 6; }
  std::vector<Punto2> ContornoSimpleEnVista(const ProyeccionVista& vista) const override;
};
