// Pictures of many colours brought down to 256.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "Lienzo.h"
#include "Medios/LibreriaGrafica/Pixel565.h"

struct ImagenConPaleta {
  std::vector<Rgb> colores;
  std::vector<uint8_t> indices;
};

// The colours that suit the picture best; what lies between two of them is mixed from pixels of both.
ImagenConPaleta ReduceColores(std::span<const Tono> tonos, int ancho);
