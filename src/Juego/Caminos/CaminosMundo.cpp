/*
 * Saves and loads the route data in a fixed order: autotransfers, cache, invasion map. On loading,
 * the mission supplies the escape points and the map's definition, which must be read before the
 * saved state goes over it.
 */
#include "Juego/Caminos/CaminosMundo.h"

#include "Juego/SeccionMundo.h"
#include "utils/FlujoMemoria.h"

void CaminosMundo::Serializa(FlujoMemoria& flujo, const SeccionMundo* seccion) {
  flujo.Elemento("routes");
  autotransfers.Serializa(flujo);
  cache.Serializa(flujo);
  if (seccion && !flujo.Fallo() && !puntosHuida.Lee(seccion->Mision()))
    flujo.Falla("the escape points can't be read");

  flujo.Elemento("invasion map");
  const ElementoNotacion* mapa = seccion ? seccion->Mision().GetHijo("MAPA_INVASION") : nullptr;
  if (mapa && !flujo.Guarda() && !flujo.Fallo() && !mapaInvasion.Lee(*mapa)) flujo.Falla("can't be read");
  mapaInvasion.Serializa(flujo);
}
