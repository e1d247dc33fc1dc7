#include "Base/utils/ArchivoPck.h"

#include "Base/utils/FicheroMemoria.h"

// Opens a copy of the input as an archive in memory and reads two entries line by line to their
// end.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  const auto archivo =
      ArchivoPck::Abre(std::make_unique<FicheroMemoria>(std::vector<uint8_t>(datos, datos + cuantos)));
  if (!archivo) return 0;
  // Only an input with one of these names gets as far as the line reader.
  for (const char* nombre : {"DATA\\A.TXT", "DATA\\DIR\\B.TXT"}) {
    const auto fichero = archivo->AbreFichero(nombre);
    if (!fichero) continue;
    for (std::string linea; fichero->LeeLinea(linea);) {
    }
  }
  return 0;
}
