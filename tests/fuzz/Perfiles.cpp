#include <cstdlib>

#include "Mundo/Perfiles/FicheroPerfiles.h"
#include "Mundo/Perfiles/ListaMisiones.h"

// What was written reads back whole and unchanged.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  const ListaMisiones misiones;
  FicheroPerfiles fichero, otraVez;
  fichero.Lee({datos, cuantos});
  const std::string escrito = fichero.Texto(misiones);
  if (!otraVez.Lee({reinterpret_cast<const uint8_t*>(escrito.data()), escrito.size()})) std::abort();
  if (otraVez.Texto(misiones) != escrito) std::abort();
  return 0;
}
