#include "Mundo/Suelo/GestorCambiosSectores.h"

#include <algorithm>
#include <utility>

#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/AvisosCaminos.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

void GestorCambiosSectores::Cambia(Sector& sector, uint32_t activar, uint32_t desactivar) {
  const uint32_t antes = std::exchange(sector.opciones, (sector.opciones | activar) & ~desactivar);
  AvisaCambioFlagsSector(sector, antes ^ sector.opciones);
  mundo->Caminos().cache.Vacia();
  if (std::find(cambiados.begin(), cambiados.end(), &sector) == cambiados.end()) cambiados.push_back(&sector);
}

Sector* GestorCambiosSectores::SectorEscape(const Sector& sector) const {
  for (const Diferido& d : diferidos)
    if (d.sector == &sector && d.escape) return d.escape;
  return nullptr;
}

void GestorCambiosSectores::AplicaCambiosSector() {
  for (const Diferido& d : std::exchange(diferidos, {})) {
    DesactivaFlags(*d.sector, d.desactivar);
    ActivaFlags(*d.sector, d.activar);
  }
}

void GestorCambiosSectores::Serializa(FlujoMemoria& flujo) {
  constexpr size_t kReferencia = 8;
  const auto serializa = [&flujo](Sector*& sector) {
    SerializaRef(flujo, sector);
    if (!sector) flujo.Falla("a change of no sector");
    return !flujo.Fallo();
  };

  cambiados.resize(flujo.Cuenta(cambiados.size(), kReferencia + sizeof(uint32_t)));
  for (Sector*& sector : cambiados) {
    if (!serializa(sector)) return;
    uint32_t opciones = sector->opciones & ~Sector::kHayObstaculos;  // those are found again
    flujo.Campo(opciones);
    if (!flujo.Guarda()) sector->opciones = opciones;
  }
  diferidos.resize(flujo.Cuenta(diferidos.size(), 2 * kReferencia + 2 * sizeof(uint32_t)));
  for (Diferido& d : diferidos) {
    if (!serializa(d.sector)) return;
    SerializaRef(flujo, d.escape);
    flujo.Campos(d.activar, d.desactivar);
  }
  // How many stand where.
  for (int i = 0; Escenario* escenario = mundo->GetEscenario(i); ++i)
    for (Sector& sector : escenario->Sectores()) flujo.Campo(sector.ocupantes);
}
