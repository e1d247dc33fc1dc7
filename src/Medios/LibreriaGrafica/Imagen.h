// Pictures from files of the usual formats, as plain pixels.
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "Medios/LibreriaGrafica/Pixel565.h"

class PaletaGrafica;

struct Imagen {
  int ancho = 0, alto = 0;
  int bits = 8;                  // a pixel: 8 for palette indexes, else 16, 24 or 32 as the file has them
  std::vector<uint8_t> pixeles;  // from the top row down, without gaps
  std::array<Rgb, 256> paleta{};

  static constexpr int kLadoMaximo = 4096;  // larger ones are refused
  // Black, in the size given; false when that is impossible.
  bool Crea(int anchoPixeles, int altoPixeles, int bitsPixel);
  uint8_t* Fila(int y) { return pixeles.data() + static_cast<size_t>(y) * ancho * (bits / 8); }
};

// Each takes a whole file, and gives nothing when that is of another format, of a kind not read, or damaged.
std::optional<Imagen> LeeBMP(std::span<const uint8_t> fichero);
std::optional<Imagen> LeePCX(std::span<const uint8_t> fichero);     // 8 bits, or 16 colours in four planes
std::optional<Imagen> LeeIFF(std::span<const uint8_t> fichero);     // "PBM "
std::optional<Imagen> LeeTarga(std::span<const uint8_t> fichero);   // with the footer of version 2
std::optional<Imagen> LeeImagen(std::span<const uint8_t> fichero);  // whichever of these it is

// 5-6-5 pixels, or with a palette the indexes of its nearest colours, dithered. A file cut short gives the
// rows that came. The name only serves the report.
std::optional<Imagen> LeeJPEG(std::span<const uint8_t> fichero, const PaletaGrafica* paleta = nullptr,
                              std::string_view nombre = "data");
