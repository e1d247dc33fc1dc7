#include "Base/utils/DescompresorInflate.h"

#include "Base/utils/FicheroMemoria.h"

// Unpacks the input from a file in memory and ignores the answer.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  FicheroMemoria fichero({datos, datos + cuantos});
  DescompresorInflate descompresor;
  descompresor.Abre(fichero);
  return 0;
}
