// How a scenario holds a viewer's camera: where it goes when asked to go somewhere.
#pragma once

#include "Base/utils/Tipos.h"

// What a viewer shows of the flat picture of its scenario: the picture's point at its top-left corner, and
// how many screen pixels one of the picture's takes.
struct Encuadre {
  Punto2 esquina;
  float zoom = 1;
  bool operator==(const Encuadre&) const = default;
};

// This one lets it go anywhere; others know the size of the viewer for which they were made.
class LimiteCamara {
 public:
  explicit LimiteCamara(PuntoEntero2 pixels)
      : tamano{static_cast<float>(pixels.x), static_cast<float>(pixels.y)} {}
  virtual ~LimiteCamara() = default;

  // Moves the view by d. When something stands in the way, d becomes the direction in which the view went on.
  virtual Encuadre Desplaza(const Encuadre& ahora, Punto2& d) const {
    return {ahora.esquina + d, ahora.zoom};
  }
  // Changes to another zoom, with this point in the middle.
  virtual Encuadre PonZoom(const Encuadre&, Punto2 centro, float zoom) const {
    return Centrado(centro, zoom);
  }
  // Moves the view so that this point lies in the middle.
  virtual Encuadre Centra(const Encuadre&, Punto2 centro, float zoom) const { return Centrado(centro, zoom); }
  // Whether the view can have this zoom there.
  virtual bool AdmiteZoom(Punto2 /*centro*/, float /*zoom*/) const { return true; }

 protected:
  Punto2 EnImagen(float zoom) const { return {tamano.x / zoom, tamano.y / zoom}; }  // the part that is seen
  Punto2 Esquina(Punto2 centro, float zoom) const { return centro - EnImagen(zoom) * 0.5f; }
  Encuadre Centrado(Punto2 centro, float zoom) const { return {Esquina(centro, zoom), zoom}; }

  Punto2 tamano;
};
