/*
 * Takes the input as the definition of a macro, stores it as M and expands it in a fixed text.
 */
#include "Base/utils/AlmacenMacros.h"
#include "Base/utils/GestorNotacion.h"
#include "Base/utils/SistemaFicheros.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  static SistemaFicheros ficheros;  // without a folder: no file is found
  static GestorNotacion gestor;
  sistemaFicheros = &ficheros;
  gestorNotacion = &gestor;
  AlmacenMacros almacen;
  auto definicion = DefinicionMacro::Lee({reinterpret_cast<const char*>(datos), cuantos});
  if (!definicion) return 0;
  almacen.Anade("M", std::move(*definicion));
  // The arguments never change, so only the definition varies between runs.
  gestor.LeeTexto("MACRO M A ( 1 2 ) B<L@> ( 1 2 3 ) ENDMACRO", &almacen);
  return 0;
}
