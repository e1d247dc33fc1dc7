// Fills one row's stretch of a polygon. The routine is chosen once for each polygon and called for every row.
#pragma once

#include <array>
#include <cstdint>

// An 8-bit picture that repeats in both directions, and the 256 colours it is shown in. Width and height are
// powers of two, at most 256.
struct Textura {
  const uint8_t* texeles = nullptr;
  const uint16_t* colores = nullptr;
  int ancho = 0, alto = 0;

  // Rows of 256 bytes; or bands of eight such rows, in which the eight texels of a column lie side by side,
  // so that a polygon that walks down its texture stays in few cache lines.
  bool enBandas = false;
  static constexpr int Posicion(int x, int y, bool bandas) {
    return bandas ? (y & ~7) << 8 | x << 3 | (y & 7) : y << 8 | x;
  }
};

// Which pixels are drawn, and what happens to their depth.
enum class PruebaTramo {
  Todos,
  MascaraPuesta,  // the mask's byte is not 0
  MascaraLibre,   // is 0
  MascaraVista,   // is not 2
  MascaraOculta,  // is 2
  ZLee,           // nearer than the entry of a 16-bit depth buffer
  ZEscribe,       // the same, and the entry takes the new depth
  // Nearer than the low half of the entry of a 32-bit depth buffer, whose high half is a tag. The entry then
  // ...
  EtiquetaEscribe,  // takes depth and tag
  EtiquetaBorra,    // becomes empty, and the pixel stays as it was
  EtiquetaLee,      // stays
  EtiquetaMarca     // takes the tag only
};

constexpr uint32_t kProfundidadVacia = 0xFFFF;  // farther than anything drawn

// A way to change a texture position by a step that wraps around at the texture's edges.
struct PasoTextura {
  uint64_t u = 0, v = 0;
};

// What a routine needs to know. Each reads only what its source and its test call for.
struct EstadoTramo {
  // The row's stretch.
  uint16_t* destino = nullptr;
  int cuenta = 0;         // 0 or less: nothing to draw
  uint32_t u = 0, v = 0;  // texels in 16.16, at the first pixel
  uint32_t z = 0;         // depth in 16.16; every pixel's must lie within 0 to 65535
  uint32_t etiqueta = 0;  // its high half goes into the entry
  uint16_t* profundidad16 = nullptr;
  uint32_t* profundidad32 = nullptr;
  const uint8_t* mascara = nullptr;
  uint32_t xMascara = 0;  // byte of the mask in 16.16

  // The polygon. Steps are from one pixel to the next.
  uint16_t color = 0;
  uint32_t dz = 0, dEtiqueta = 0;
  uint32_t pasoMascara = 0x10000;

  // Steps across the texture in 16.16, to the right and down. A smoothing above 0 mixes each texel with four
  // that lie 2^(1 - suavizado) steps around it.
  void PonTextura(const Textura& t, uint32_t du, uint32_t dv, uint32_t duFila = 0, uint32_t dvFila = 0,
                  int suavizado = 0);

  // Made by PonTextura.
  const uint8_t* texeles = nullptr;
  const uint16_t* colores = nullptr;
  bool enBandas = false;
  PasoTextura bits, paso;  // the bits that a position uses, and the step to the next pixel
  std::array<PasoTextura, 4> vecinos;
  uint32_t pasoU = 0, pasoV = 0;     // the same step in 16.16
  int16_t ultimaU = 0, ultimaV = 0;  // of the texels
};

enum class FuenteTramo { Color, Textura, TexturaSuave };

using RutinaTramo = void (*)(const EstadoTramo&);

// Draw modes: 1 copy, 2 subtract, 3 and 4 blend half, 5 add. Null for any other.
RutinaTramo GetRutinaTramo(FuenteTramo fuente, PruebaTramo prueba, unsigned modo);
