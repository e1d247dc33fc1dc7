#include <cstdlib>

#include "Base/utils/FicheroVariables.h"
#include "Base/utils/TablaCadenas.h"

// What was written once reads back unchanged ever after.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  const std::string_view texto(reinterpret_cast<const char*>(datos), cuantos);
  TablaCadenas().Lee(texto);
  FicheroVariables variables;
  variables.Lee(texto);
  variables.Lee(variables.TextoFichero());
  const std::string escrito = variables.TextoFichero();
  variables.Lee(escrito);
  if (variables.TextoFichero() != escrito) std::abort();
  return 0;
}
