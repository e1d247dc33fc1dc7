// Damaged sector files: whatever loads answers questions.
#include "Mundo/Suelo/CargadorEscenarios.h"
#include "Mundo/Suelo/Escenario.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  const auto escenario = LeeEscenario({datos, cuantos}, "input");
  if (!escenario) return 0;
  Sector* primero = escenario->GetSector(0);
  for (Sector& sector : escenario->Sectores()) {
    const Punto2 centro = EnPlanta(sector.centro);
    escenario->GetSectorEnPunto(centro);
    escenario->GetSectorBajoPunto(sector.centro);
    escenario->GetSectorDesdeSector(*primero, centro);
    escenario->GetSectorDestino(EnPlanta(primero->centro), centro, primero);
    for (const BordeSector& borde : sector.bordes)
      if (borde.vecino) borde.PuntosSalto(*borde.inicio);
  }
  return 0;
}
