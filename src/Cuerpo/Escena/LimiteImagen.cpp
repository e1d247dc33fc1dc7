#include "Cuerpo/Escena/LimiteImagen.h"

#include <algorithm>

float LimiteImagen::Admitido(float zoom) const {
  return zoom < 1 ? std::max({zoom, tamano.x / imagen.x, tamano.y / imagen.y}) : zoom;
}

// Half a unit more than is seen, for the rounding to whole pixels. A picture smaller than that stands in the
// middle.
Punto2 LimiteImagen::Dentro(Punto2 esquina, float zoom) const {
  const auto eje = [](float desde, float visto, float lado) {
    return visto > lado ? (lado - visto) / 2 : std::clamp(desde, 0.0f, lado - visto);
  };
  const Punto2 visto = EnImagen(zoom) + Punto2{0.5f, 0.5f};
  return {eje(esquina.x, visto.x, imagen.x), eje(esquina.y, visto.y, imagen.y)};
}

Encuadre LimiteImagen::Desplaza(const Encuadre& ahora, Punto2& d) const {
  return {Dentro(ahora.esquina + d, ahora.zoom), ahora.zoom};
}

Encuadre LimiteImagen::PonZoom(const Encuadre& ahora, Punto2 centro, float zoom) const {
  return Admitido(zoom) == ahora.zoom ? ahora : Centra(ahora, centro, zoom);
}

Encuadre LimiteImagen::Centra(const Encuadre&, Punto2 centro, float zoom) const {
  const float z = Admitido(zoom);
  return {Dentro(Esquina(centro, z), z), z};
}
