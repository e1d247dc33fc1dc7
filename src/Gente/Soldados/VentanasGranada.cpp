#include "Gente/Soldados/VentanasGranada.h"

#include <algorithm>
#include <vector>

#include "Cosas/Decorado/ComporVentana.h"
#include "Gente/Soldados/Blanco.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Geometria/LineasVision.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/Sector.h"

namespace {

std::vector<Bicho*> VentanasDe(const PosicionMundo& lugar) {
  std::vector<Bicho*> ventanas;
  for (Bicho* bicho : mundo->Bichos())
    if (bicho->tipo == TipoBicho::VENTANA && EnMiEscenario(*bicho, lugar)) ventanas.push_back(bicho);
  return ventanas;
}

void AvisaCarasOpuestas(const Bicho& ventana, CodigoMensaje codigo) {
  const PosicionMundo& centro = ventana.GetLugar();
  for (const Bicho* otra : VentanasDe(centro))
    if (Bicho* clon = ClonVentana(otra);
        clon &&
        (otra == &ventana ||
         centro.sector->escenario->LineaExplosionLibre(centro.punto, otra->GetPosicion(), centro.sector)
             .libre))
      clon->Mensaje(codigo);
}

}  // namespace

Bicho* ClonVentana(const Bicho* ventana) {
  const Transfer* datos = ventana ? ventana->Datos<Transfer>() : nullptr;
  return datos ? datos->hermano.Get() : nullptr;
}

Bicho* VentanaEnPunto(const PosicionMundo& lugar) {
  constexpr float kMargen = 2;
  for (Bicho* ventana : VentanasDe(lugar))
    if (MasCercaQue(*ventana, lugar, kMargen)) return ventana;
  return nullptr;
}

bool EstaAnteSuVentana(const Bicho& soldado, const PosicionMundo& lugar) {
  const Transfer* ventana = VentanaDe(soldado);
  return ventana && ventana->lugar.sector && lugar.sector && !EnMiEscenario(soldado, lugar) &&
         ventana->lugar.sector->escenario == lugar.sector->escenario;
}

PosicionMundo PuntoDelanteDe(const Bicho& bicho) {
  Sector* sector = bicho.GetSector();
  if (!sector) return bicho.GetLugar();
  const PosicionMundo delante = sector->escenario->PrimerSectorTransitableEnRayo(
      EnPlanta(bicho.GetPosicion()), geometria::PuntoADistancia({}, 1, bicho.GetAngulo()), *sector);
  return delante.sector ? delante : bicho.GetLugar();
}

Bicho* VentanaConSueloVisible(const PosicionMundo& lugar) {
  constexpr float kCerca = 200;
  for (const Bicho* ventana : VentanasDe(lugar)) {
    Bicho* clon = ClonVentana(ventana);
    if (clon && ventana->Datos<Transfer>()->esPrincipal && clon->Datos<Transfer>() &&
        clon->Datos<Transfer>()->Puede(Transfer::kTieneSuelo) && MasCercaQue(*ventana, lugar, kCerca) &&
        lugar.sector->escenario->SegmentoLibre(lugar.punto, ventana->GetPosicion()))
      return clon;
  }
  return nullptr;
}

void MarcarVentanasInteresantes(const Bicho& ventana) {
  AvisaCarasOpuestas(ventana, CodigoMensaje::VENTANA_INTERESANTE);
}

void AvisarGranadaEnVentana(Bicho& ventana) {
  if (const Bicho* dentro = ClonVentana(&ventana))
    AvisaCarasOpuestas(*dentro, CodigoMensaje::VENTANA_OLVIDADA);
  ventana.Mensaje(CodigoMensaje::VENTANA_OLVIDADA);
}

Bicho* VentanaInteresanteCercana(const Bicho& soldado, const Bicho& ventana) {
  const Bicho* dentro = ClonVentana(&ventana);
  if (!dentro) return nullptr;
  std::vector<Bicho*> marcadas;
  for (const Bicho* otra : VentanasDe(dentro->GetLugar()))
    if (Bicho* clon = ClonVentana(otra); clon && (clon->marcas & kMarcaVentanaInteresante))
      marcadas.push_back(clon);
  const auto cercana = std::ranges::min_element(marcadas, {}, [&soldado](const Bicho* clon) {
    return LongitudCuadrada(clon->GetPosicion() - soldado.GetPosicion());
  });
  return cercana == marcadas.end() ? nullptr : *cercana;
}
