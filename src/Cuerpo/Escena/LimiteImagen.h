// Keeps a viewer on the background picture of its scenario.
#pragma once

#include "Cuerpo/Escena/LimiteCamara.h"

class LimiteImagen final : public LimiteCamara {
 public:
  LimiteImagen(PuntoEntero2 pixels, PuntoEntero2 imagen)
      : LimiteCamara(pixels), imagen{static_cast<float>(imagen.x), static_cast<float>(imagen.y)} {}

  Encuadre Desplaza(const Encuadre& ahora, Punto2& d) const override;
  Encuadre PonZoom(const Encuadre& ahora, Punto2 centro, float zoom) const override;
  Encuadre Centra(const Encuadre& ahora, Punto2 centro, float zoom) const override;
  bool AdmiteZoom(Punto2, float zoom) const override { return Admitido(zoom) == zoom; }

 private:
  float Admitido(float zoom) const;  // no picture is shown so small that it leaves a gap
  Punto2 Dentro(Punto2 esquina, float zoom) const;

  Punto2 imagen;
};
