/*
 * Decodes the input as JPEG twice, without a palette and with one of 16 colours.
 */
#include "Medios/LibreriaGrafica/Imagen.h"
#include "Medios/LibreriaGrafica/PaletaGrafica.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  static PaletaGrafica paleta = [] {
    PaletaGrafica p;
    p.Reserva(16, 1);
    // The products wrap at 256: colour 3 is (48, 41, 207).
    for (unsigned i = 0; i < 16; ++i)
      p.Colores()[i] = {uint8_t(i * 16), uint8_t(i * 99), uint8_t(255 - i * 16)};
    return p;
  }();
  LeeJPEG({datos, cuantos});
  LeeJPEG({datos, cuantos}, &paleta);
  return 0;
}
