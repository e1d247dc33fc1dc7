#include "Medios/LibreriaGrafica/Imagen.h"

// Decodes the input as a picture and drops the result.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  LeeImagen({datos, cuantos});
  return 0;
}
