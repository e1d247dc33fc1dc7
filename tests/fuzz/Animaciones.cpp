// An ".ANI" or ".AN2" file.
#include "Base/utils/GestorNotacion.h"
#include "Base/utils/SistemaFicheros.h"
#include "Cuerpo/Animadores/RecursosAnimacion.h"

// Parses the input as notation and reads the same tree twice, as a 3D animation with its models
// and definitions and as a 2D one with its graphics libraries.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  static GestorNotacion gestor;
  static SistemaFicheros ficheros;
  gestorNotacion = &gestor;
  sistemaFicheros = &ficheros;
  const auto arbol = gestor.LeeBytes({datos, cuantos});
  if (!arbol) return 0;

  GestorDatosAnimacion3d modelos("");
  GestorDefinicionesAnimacion definiciones;
  RepresentacionAnimacion("IT.ANI").Lee(arbol->Raiz(), modelos, definiciones);
  BancoGRL librerias;
  Animacion2D().Lee(arbol->Raiz(), librerias);
  return 0;
}
