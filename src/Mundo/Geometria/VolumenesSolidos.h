// Volumes that stand on the ground around their position: cylinders, prisms and puddles.
#pragma once

#include "Mundo/Suelo/Cuadricula.h"
#include "Mundo/Suelo/Volumen.h"

// People's. It is found by the rectangle around it.
class VolumenCilindro final : public Volumen {
 public:
  void Inicia(float radio, float altura);
  float PonAltura(float altura);  // answers its new radius on the screen

  bool Lee(const ElementoNotacion* definicion) override;
  void Serializa(FlujoMemoria& flujo) override;
  int32_t Tipo() const override { return 7; }

  bool ContienePuntoEnVista(const ProyeccionVista& vista, PuntoEntero2 punto, PuntoEntero2) const override;
  bool SolapaRectanguloEnVista(const ProyeccionVista& vista, const Rect& r, PuntoEntero2) const override;
  bool IntersectaRectanguloEnVista(const ProyeccionVista& vista, const Rect& r, PuntoEntero2,
                                   std::span<const Punto2> region) const override;
  std::vector<Punto2> ContornoSimpleEnVista(const ProyeccionVista& vista) const override;
  std::vector<Punto2> ContornoEnVista(const ProyeccionVista& vista) const override;
  std::vector<Vector3> PuntosMuestra(const ProyeccionVista& vista) const override;
  float AlturaReferencia() const override { return 0; }
  float AlturaCentro() const override { return alto * 0.5f; }

 private:
  Limites CajaEnVista(const ProyeccionVista& vista) const;
  Rect RectanguloEnVista(const ProyeccionVista& vista) const;

  float radioBase = 0, alto = 0;
};

// Over a convex polygon, which turns with its owner.
class Poly3d final : public VolumenContorno {
 public:
  bool Lee(const ElementoNotacion* definicion) override;
  void Serializa(FlujoMemoria& flujo) override;
  int32_t Tipo() const override { return 3; }
  void PonAngulo(Angulo a) override { angulo = a; }

  std::vector<Punto2> ContornoSimpleEnVista(const ProyeccionVista& vista) const override;
  std::vector<Vector3> PuntosMuestra(const ProyeccionVista& vista) const override;

 private:
  std::vector<Vector3> Base() const;

  std::vector<Punto2> vertices;  // counter-clockwise
  Angulo angulo = 0;
  float alto = 0;
};

// A circle that lies flat.
class Charco final : public Volumen {
 public:
  using Volumen::Inicia;
  bool Lee(const ElementoNotacion* definicion) override;
  int32_t Tipo() const override { return 13; }

  bool ContienePuntoEnVista(const ProyeccionVista& vista, PuntoEntero2 punto, PuntoEntero2) const override;
  bool SolapaRectanguloEnVista(const ProyeccionVista&, const Rect& r, PuntoEntero2 referencia) const override;
  std::vector<Punto2> ContornoSimpleEnVista(const ProyeccionVista& vista) const override;
  std::vector<Vector3> PuntosMuestra(const ProyeccionVista& vista) const override;
  float AlturaReferencia() const override { return 0; }
  float AlturaCentro() const override { return 0; }
};
