// Pictures of a map from any side: its pieces as solid things in the sun.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "Lienzo.h"
#include "Mapa.h"

// A picture, and for each pixel the piece of the map that is seen there: the outlines of what can hide
// somebody.
struct ImagenMapa {
  static constexpr uint16_t kSuelo = 0xFFFF;

  int ancho = 0, alto = 0;
  Punto2 origen;  // where the world's zero is seen
  std::vector<Tono> tonos;
  // By place in Mapa::piezas, or kSuelo; at an edge, two pixels that differ stand side by side.
  std::vector<uint16_t> piezas;
  std::vector<uint8_t> agua;  // 2 where the ground shines through moving water, else 0
};

class PintorMapa {
 public:
  // Works out the shadows once, for all pictures. Of the pieces that come and go it has those of one group.
  explicit PintorMapa(const Mapa& mapa, const LuzMapa& luz, const std::string& grupo = {});
  ~PintorMapa();

  // Larger or smaller by the scale, with everything in its place.
  ImagenMapa Pinta(const CamaraMapa& camara, float escala = 1) const;
  ImagenMapa PintaParte(const CamaraMapa& camara, const Rect& parte, float escala = 1) const;

  const LuzMapa& GetLuz() const;
  // What a place of a piece's surface looks like in its light, or of the ground; of a tree, its leaves.
  Tono Color(uint16_t pieza, const Vector3& p, const Vector3& normal) const;

 private:
  struct Interior;
  std::unique_ptr<Interior> yo;
};
