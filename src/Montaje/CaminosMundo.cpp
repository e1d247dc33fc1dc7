// The parts of CaminosMundo that live on higher floors than it does: rails, escapes and prisons.
#include "Mundo/Caminos/CaminosMundo.h"

#include "Base/utils/FlujoMemoria.h"
#include "Cosas/Railes/RedRailes.h"
#include "Gente/Aliados/PuntosHuida.h"
#include "Gente/Patrullas/GestorCarceles.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Geometria/PosicionEscenario.h"
#include "Mundo/SeccionMundo.h"

CaminosMundo::CaminosMundo()
    : railes(std::make_unique<RedRailes>()),
      puntosHuida(std::make_unique<PuntosHuida>()),
      carceles(std::make_unique<GestorCarceles>()) {}

CaminosMundo::~CaminosMundo() = default;

void CaminosMundo::LeePuntosSalida(const ElementoNotacion& lista) {
  for (int i = 0; i < lista.NumHijos(); ++i)
    puntosSalida.push_back(LeePosicionEscenario(lista.GetHijoPorIndice(i), false).value_or(PosicionMundo{}));
}

void CaminosMundo::Serializa(FlujoMemoria& flujo, const SeccionMundo* seccion) {
  flujo.Elemento("routes");
  autotransfers.Serializa(flujo);
  cache.Serializa(flujo);
  if (seccion && !flujo.Fallo() && !puntosHuida->Lee(seccion->Mision()))
    flujo.Falla("the escape points can't be read");
  carceles->Serializa(flujo);
  puntosSalida.resize(flujo.Cuenta(puntosSalida.size(), sizeof(Vector3)));
  for (PosicionMundo& punto : puntosSalida) ::Serializa(flujo, punto);

  flujo.Elemento("invasion map");
  const ElementoNotacion* mapa = seccion ? seccion->Mision().GetHijo("MAPA_INVASION") : nullptr;
  if (mapa && !flujo.Guarda() && !flujo.Fallo() && !mapaInvasion.Lee(*mapa)) flujo.Falla("can't be read");
  mapaInvasion.Serializa(flujo);
}

void CaminosMundo::SerializaRailes(FlujoMemoria& flujo, const SeccionMundo* seccion) {
  flujo.Elemento("rails");
  const ElementoNotacion* lista = seccion ? seccion->Mision().GetHijo("RAILES_NUEVOS") : nullptr;
  if (lista && !flujo.Guarda() && !flujo.Fallo()) railes->Lee(*lista);
  railes->Serializa(flujo);
  flujo.Campo(ocioCopilotos);
}
