// Damaged meshes of scenarios: whatever loads is drawn from two sides.
#include "Medios/EngineGrafico/MallaFondo.h"

#include "Medios/EngineGrafico/BloqueProfundidad.h"
#include "Medios/EngineGrafico/ProyeccionVista.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  const auto malla = MallaFondo::LeeBytes({datos, cuantos}, "input", nullptr);
  if (!malla) return 0;
  BloqueProfundidad bloque;
  for (const Angulo giro : {0u, 3u << 29}) {
    malla->Pinta(ProyeccionVista(giro, 1u << 29), 1.5f, {-50, -40, 100, 80}, 0, true, bloque);
    malla->alFondo = 1;
  }
  return 0;
}
