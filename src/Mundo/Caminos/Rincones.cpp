#include "Mundo/Caminos/Rincones.h"

#include <algorithm>
#include <vector>

#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DatosPuertaSector.h"
#include "Mundo/Caminos/Transitabilidad.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Sector.h"

namespace {

constexpr size_t kMuchos = 48;  // sectors; a place that is larger isn't taken for closed

// One leaps into the water anywhere, but gets out of it only on a shore.
bool SaleDelAgua(const Sector& desde, const Sector& hasta) {
  return !desde.EsAgua() || hasta.EsAgua() || EsTransicionOrillaAgua(desde, hasta);
}

bool Pisa(const Sector& sector, Movilidad clase) {
  if (clase == Movilidad::AliadoNadando) return sector.EsMojado();
  return clase == Movilidad::AliadoAnfibio || !sector.EsAgua();
}

bool DejaPasar(const BordeSector& borde, Movilidad clase) {
  const Sector& vecino = *borde.vecino;
  if (const Bicho* const hoja = vecino.Es(Sector::kPuertaInterior) ? mundo->BichoEnSector(vecino) : nullptr)
    if (const auto* const puerta = hoja->Datos<DatosPuertaSector>())
      return puerta->abierta ||
             !(puerta->bloqueada || puerta->forzable || puerta->candada || puerta->retenida);
  const bool dePuerta = borde.sector->Es(Sector::kPuertaInterior);  // as high as its walls while it is shut
  return vecino.Es(Sector::kTransitable) && Pisa(vecino, clase) &&
         (dePuerta || borde.opciones & BordeSector::kEncaramable || vecino.EsAgua() ||
          borde.sector->EsAgua() || EscalonPermitido(Movilidad::Aliado, borde));
}

bool TieneOtraSalida(const Sector& sector) {
  return sector.transfer || !sector.vallas.empty() || sector.Es(Sector::kAutotransferPeatones);
}

// Whether desde lies in a place that doesn't let out to hasta, or alReves doesn't let in from there.
bool Encierra(const Sector& desde, const Sector& hasta, Movilidad clase, bool alReves) {
  std::vector<const Sector*> rincon{&desde};
  for (size_t i = 0; i < rincon.size(); ++i) {
    if (rincon[i] == &hasta || rincon.size() > kMuchos || TieneOtraSalida(*rincon[i])) return false;
    for (const BordeSector& borde : rincon[i]->bordes)
      if (const Sector* const vecino = borde.vecino;
          vecino && !std::ranges::count(rincon, vecino) && DejaPasar(borde, clase) &&
          (alReves ? SaleDelAgua(*vecino, *rincon[i]) : SaleDelAgua(*rincon[i], *vecino)))
        rincon.push_back(vecino);
  }
  return true;
}

}  // namespace

bool SinPasoAPie(const Sector& desde, const Sector& hasta, Movilidad clase) {
  return !Pisa(hasta, clase) || Encierra(desde, hasta, clase, false) || Encierra(hasta, desde, clase, true);
}
