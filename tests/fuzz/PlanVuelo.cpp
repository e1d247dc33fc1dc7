#include "Cosas/Transportes/PlanVuelo.h"

#include "Base/utils/GestorNotacion.h"
#include "Base/utils/SistemaFicheros.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  static SistemaFicheros ficheros;  // without a folder: no macro is found
  sistemaFicheros = &ficheros;
  const auto arbol = GestorNotacion().LeeBytes({datos, cuantos});
  if (!arbol) return 0;
  const PlanVuelo plan = PlanVuelo::Lee(arbol->Raiz(), "PLAN");
  RitmosVuelo ritmos;
  for (size_t i = 0; i < plan.ordenes.size(); ++i) {
    ritmos.Entra(plan, i);
    for (const int32_t tick : {0, plan.ordenes[i].ticks}) ritmos.Avanza(&plan.ordenes[i], tick);
  }
  return 0;
}
