// Damaged layered pictures: whatever loads is drawn.
#include "Medios/LibreriaGrafica/ImagenArlc.h"

#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Superficie.h"

// Draws the picture twice on a small surface, the second time from -3.5 so that it crosses the
// corner.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  ImagenArlc imagen;
  if (!imagen.Carga({datos, cuantos}, "input")) return 0;
  Superficie superficie(16, 8);
  for (const float x : {0.0f, -3.5f}) {
    imagen.Pinta(AreaDibujo(superficie), {x, x});
    // The next round draws each element one frame further on.
    for (ElementoArlc& e : imagen.Elementos()) e.fotograma += 1;
  }
  return 0;
}
