#include "Medios/LibreriaGrafica/PaletasEfectos.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  PaletasEfectos efectos;
  if (!efectos.CargaBytes({datos, cuantos}, "data")) return 0;
  for (int i = 0; i < efectos.libreria.NumPaletas(); ++i) efectos.libreria.GetPaleta(i).Fila(99);
  return 0;
}
