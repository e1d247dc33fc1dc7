// Draws the faces of 3D models and meshes, once they lie on the screen, into a 16-bit picture with or without
// depth.
#pragma once

#include <cstdint>
#include <span>

#include "Base/utils/Tipos.h"
#include "Medios/LibreriaGrafica/Tramo.h"

struct Esquina3d {
  float x = 0, y = 0;
  float z = 0;      // 0 to 65535, less is nearer
  float nivel = 0;  // 0 to 255; kept beside a 32-bit depth
  float u = 0, v = 0;
};

// A picture whose rows follow each other without gaps, and its depth, if it has any.
struct Hoja3d {
  uint16_t* color = nullptr;
  uint16_t* z16 = nullptr;
  uint32_t* z32 = nullptr;
  Rect sitio;  // on the screen
};

// In the high half of a 32-bit depth: the level in 256ths.
constexpr int NivelDe(uint32_t entrada) { return static_cast<int>(entrada >> 24); }

// One convex face, its corners counter-clockwise on the screen: others are turned away and not drawn. It is
// cut to the picture.
void RasterizaTextura(const Hoja3d& hoja, std::span<const Esquina3d> cara, const Textura& textura,
                      int suavizado, PruebaTramo prueba);
// Over whatever is there. Of its 32-bit depth only this is kept: that the pixel is no longer empty.
void RasterizaEncima(const Hoja3d& hoja, std::span<const Esquina3d> cara, const Textura& textura,
                     int suavizado, uint32_t profundidad);
// In one colour and at one depth, where nothing has been drawn yet.
void RasterizaFondo(const Hoja3d& hoja, std::span<const Esquina3d> cara, uint16_t color,
                    uint32_t profundidad);
void RasterizaColor(const Hoja3d& hoja, std::span<const Esquina3d> cara, uint16_t color, PruebaTramo prueba);
