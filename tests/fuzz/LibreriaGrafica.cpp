// Damaged graphics libraries: whatever loads is drawn, plain, mirrored and stretched.
#include "Medios/LibreriaGrafica/LibreriaGrafica.h"

#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Superficie.h"

// Draws each graphic of the library in modes 0 to 6, at its own point and at a scale of 0.7, on
// one shared surface.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  LibreriaGrafica libreria;
  if (!libreria.CargaBytes({datos, cuantos}, "input")) return 0;
  Superficie superficie(64, 48);
  const AreaDibujo area(superficie);
  for (int i = 0; i < libreria.NumGraficos(); ++i) {
    Grafico* const g = libreria.GetGrafico(i);
    for (unsigned modo = 0; modo < 7; ++modo) {
      area.PintaGrafico(g->puntoX, g->puntoY, g, {.modo = modo});
      area.PintaGraficoF(10, 10, 0.7f, g, {.modo = modo});
    }
    // The points run from (0, 0) to (63, 31), so smaller graphics are also asked about points
    // outside them.
    for (int x = 0; x < 64; ++x) g->EsTransparente(x, x / 2);
  }
  return 0;
}
