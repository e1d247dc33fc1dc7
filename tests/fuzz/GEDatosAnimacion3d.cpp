// Model files: whatever loads is also posed and drawn.
#include "Medios/EngineGrafico/Animacion/GEDatosAnimacion3d.h"

#include <algorithm>

#include "Medios/EngineGrafico/LienzoModelo.h"
#include "Medios/EngineGrafico/ProyeccionVista.h"
#include "Medios/LibreriaGrafica/BufferRaster.h"

// Takes up to three animations of a model through pose, projection, shadow, drawing and encoding,
// and leaves one at the first step that refuses it.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  GEDatosAnimacion3d d;
  // The last argument follows the length of the input, so odd and even sizes try both its values.
  if (!d.Lee({datos, cuantos}, "fuzz", cuantos % 2)) return 0;
  PosePartes3d pose;
  VerticesVista3d vertices, sombra;
  LienzoModelo lienzo;
  BufferRaster grafico;
  const ProyeccionVista vista(0x10000000, 0x20000000);
  for (int i = 0; i < std::min(d.animaciones.Numero(), 3); ++i) {
    const Animacion3d& a = *d.animaciones.Get(i);
    ParametrosDibujo3d p;
    // The first number is a third of the frames, 10 for an animation of 30.
    p.pistas[0] = {&a.canales, {static_cast<float>(a.frames) / 3, static_cast<float>(a.frames), i % 2 == 0}};
    if (!d.modelo.Posa(p, pose, nullptr, 0) || !d.modelo.Transforma(pose, vertices, 0, vista)) continue;
    const bool conSombra = d.modelo.TransformaSombra(p, pose, sombra, 0, vista);
    if (!lienzo.AjustaACaja(vertices.caja)) continue;
    // A shadow that couldn't be projected is left out, and the model is drawn all the same.
    d.modelo.Dibuja(p, vertices, conSombra ? &sombra : nullptr, lienzo);
    lienzo.Codifica(grafico, 1);
  }
  return 0;
}
