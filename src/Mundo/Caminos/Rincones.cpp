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

bool DejaPasar(const BordeSector& borde, bool nada) {
  const Sector& vecino = *borde.vecino;
  if (const Bicho* const hoja = vecino.Es(Sector::kPuertaInterior) ? mundo->BichoEnSector(vecino) : nullptr)
    if (const auto* const puerta = hoja->Datos<DatosPuertaSector>())
      return puerta->abierta ||
             !(puerta->bloqueada || puerta->forzable || puerta->candada || puerta->retenida);
  const bool dePuerta = borde.sector->Es(Sector::kPuertaInterior);  // as high as its walls while it is shut
  return vecino.Es(Sector::kTransitable) && (nada || !vecino.EsAgua()) &&
         (dePuerta || borde.opciones & BordeSector::kEncaramable || vecino.EsAgua() ||
          borde.sector->EsAgua() || EscalonPermitido(Movilidad::Aliado, borde));
}

bool TieneOtraSalida(const Sector& sector) {
  return sector.transfer || !sector.vallas.empty() || sector.Es(Sector::kAutotransferPeatones);
}

bool Encierra(const Sector& desde, const Sector& hasta, bool nada) {
  std::vector<const Sector*> rincon{&desde};
  for (size_t i = 0; i < rincon.size(); ++i) {
    if (rincon[i] == &hasta || rincon.size() > kMuchos || TieneOtraSalida(*rincon[i])) return false;
    for (const BordeSector& borde : rincon[i]->bordes)
      if (borde.vecino && !std::ranges::count(rincon, borde.vecino) && DejaPasar(borde, nada))
        rincon.push_back(borde.vecino);
  }
  return true;
}

}  // namespace

bool SinPasoAPie(const Sector& desde, const Sector& hasta, bool nada) {
  return desde.escenario == hasta.escenario && (Encierra(desde, hasta, nada) || Encierra(hasta, desde, nada));
}
