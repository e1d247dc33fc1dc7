// Volumes without thickness: upright panels and the leaves of doors.
#pragma once

#include <array>

#include "Mundo/Suelo/Volumen.h"

// Four corners in the world, the first and the last on one upright side or the first two on the ground.
class VolumenPanel : public VolumenContorno {
 public:
  std::vector<Punto2> ContornoSimpleEnVista(const ProyeccionVista& vista) const override;
  std::vector<Vector3> PuntosMuestra(const ProyeccionVista& vista) const override;

 protected:
  using Esquinas = std::array<Vector3, 4>;
  static Esquinas Levanta(const Vector3& a, const Vector3& b, float alto);  // a, b, above b, above a
  virtual Esquinas GetEsquinas() const = 0;
};

// Across the way that its owner faces.
class LinExtru final : public VolumenPanel {
 public:
  struct Medidas {
    float alto = 0, derecha = 0, izquierda = 0;
    float subida = 0, atras = 0;    // from the owner's position
    bool ocultarInvertido = false;  // it isn't found from behind
  };
  void Inicia(const Medidas& medidas, Angulo angulo);
  void IniciaSimetrico(float alto, float ancho, float subida, float atras, Angulo a, bool ocultarInvertido) {
    Inicia({alto, ancho / 2, ancho / 2, subida, atras, ocultarInvertido}, a);
  }

  bool Lee(const ElementoNotacion* definicion) override;
  void Serializa(FlujoMemoria& flujo) override;
  int32_t Tipo() const override { return 4; }
  void PonAngulo(Angulo a) override { angulo = a; }

  bool ContienePuntoEnVista(const ProyeccionVista& vista, PuntoEntero2 punto,
                            PuntoEntero2 referencia) const override;
  float AlturaReferencia() const override { return 35; }
  float AlturaCentro() const override { return medidas.alto * 0.5f + medidas.subida; }

 private:
  Esquinas GetEsquinas() const override;

  Medidas medidas;
  Angulo angulo = 0;
};

// Between two points. Its front is the side from which the first is on the left.
class Mampara final : public VolumenPanel {
 public:
  void Inicia(const Vector3& a, const Vector3& b, float alto, bool dosCaras);

  void Serializa(FlujoMemoria& flujo) override;
  int32_t Tipo() const override { return 5; }

  bool ContienePuntoEnVista(const ProyeccionVista& vista, PuntoEntero2 punto,
                            PuntoEntero2 referencia) const override;
  std::vector<Punto2> ContornoEnVista(const ProyeccionVista& vista) const override;

 private:
  Esquinas GetEsquinas() const override { return Levanta(desde, hasta, alto); }

  Vector3 desde, hasta;
  float alto = 0;
  bool dosCaras = false;
};

// One leaf or two, each as wide as the hinges are apart.
class Puertas final : public Volumen {
 public:
  bool Lee(const ElementoNotacion* definicion) override;
  void Serializa(FlujoMemoria& flujo) override;

  bool ContienePuntoEnVista(const ProyeccionVista& vista, PuntoEntero2 punto, PuntoEntero2) const override;
  bool SolapaRectanguloEnVista(const ProyeccionVista& vista, const Rect& r, PuntoEntero2) const override;
  std::vector<Punto2> ContornoSimpleEnVista(const ProyeccionVista& vista) const override {
    return Hoja(vista, 0);
  }
  PuntoEntero2 PuntoReferenciaEnVista(const ProyeccionVista& vista) const override;

  std::array<Angulo, 2> angulos{};  // of the leaves; the door turns them

 private:
  std::vector<Punto2> Hoja(const ProyeccionVista& vista, size_t cual) const;

  std::array<Vector3, 2> goznes;
  Vector3 centro;
  float ancho = 0, alto = 0;
  bool doble = false;
};
