// The shape by which a thing in the world is found and outlined on a viewer's screen.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "Base/utils/Tipos.h"

class ElementoNotacion;
class FlujoMemoria;
struct ProyeccionVista;

// The base is a kind of its own, "Esfera": a circle around the reference point. A volume never moves by
// itself: its owner hands it a place, a height and an angle.
class Volumen {
 public:
  virtual ~Volumen() = default;

  virtual bool Lee(const ElementoNotacion* definicion);  // null: the defaults
  virtual void Serializa(FlujoMemoria& flujo);
  virtual int32_t Tipo() const { return 0; }
  bool Valido() const { return valido; }

  // Does nothing but store the height when the definition fixed the place.
  virtual void PonPosicion(const Vector3& p, float alturaDueno);
  void FijaPosicion(const Vector3& p) { posicion = p, posicionFija = true; }
  virtual void PonAngulo(Angulo) {}
  void PonEscenario(int32_t e) { escenario = e; }

  // Callers have already found the screen point within Radio() of the reference point, or the reference point
  // inside the rectangle; these are the finer tests. The region is a polygon of screen points.
  virtual bool ContienePuntoEnVista(const ProyeccionVista&, PuntoEntero2 /*punto*/,
                                    PuntoEntero2 /*referencia*/) const {
    return true;
  }
  virtual bool SolapaRectanguloEnVista(const ProyeccionVista&, const Rect&,
                                       PuntoEntero2 /*referencia*/) const {
    return true;
  }
  virtual bool IntersectaRectanguloEnVista(const ProyeccionVista&, const Rect&, PuntoEntero2 /*referencia*/,
                                           std::span<const Punto2> /*region*/) const {
    return true;
  }

  virtual std::vector<Punto2> ContornoSimpleEnVista(const ProyeccionVista& vista) const;
  virtual std::vector<Punto2> ContornoEnVista(const ProyeccionVista& vista) const {
    return ContornoSimpleEnVista(vista);
  }

  // Screen x, screen y and world height of the points that must all be hidden for the scenery to hide the
  // volume.
  virtual std::vector<Vector3> PuntosMuestra(const ProyeccionVista& vista) const;
  virtual float AlturaReferencia() const { return 20; }  // walls hide only what lies this much lower

  bool TapadoEnVista(const ProyeccionVista& vista) const;

  virtual PuntoEntero2 PuntoReferenciaEnVista(const ProyeccionVista& vista) const;
  virtual float AlturaCentro() const { return altura * 0.5f; }  // of the reference point, above the position

  int32_t Radio() const { return radio; }
  int32_t Escenario() const { return escenario; }
  const Vector3& Posicion() const { return posicion; }

 protected:
  void Inicia(double radioEnVista);  // valid, and nowhere yet
  void LeePosicionFija(const ElementoNotacion* definicion);
  static std::vector<Punto2> LeeVertices(const ElementoNotacion& definicion);

  static Punto2 EnReales(PuntoEntero2 p) { return {static_cast<float>(p.x), static_cast<float>(p.y)}; }
  static Vector3 Muestra(const ProyeccionVista& vista, const Vector3& p, float masAlto = 0);
  static std::vector<Punto2> Proyecta(const ProyeccionVista& vista, std::span<const Vector3> puntos);
  static std::vector<Punto2> Silueta(const ProyeccionVista& vista, std::span<const Vector3> base, float alto);
  static bool Solapa(const Rect& r, std::span<const Punto2> contorno);

  Vector3 posicion;
  float altura = 0;
  int32_t radio = 20;
  int32_t escenario = 0;
  bool posicionFija = false;
  bool valido = false;
};

// The kinds that are found by their outline.
class VolumenContorno : public Volumen {
 public:
  bool ContienePuntoEnVista(const ProyeccionVista& vista, PuntoEntero2 punto, PuntoEntero2) const override;
  bool SolapaRectanguloEnVista(const ProyeccionVista& vista, const Rect& r, PuntoEntero2) const override;
};
