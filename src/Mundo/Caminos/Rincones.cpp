#include "Mundo/Caminos/Rincones.h"

#include <algorithm>
#include <span>
#include <vector>

#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DatosPuertaSector.h"
#include "Mundo/Bicho/DatosValla.h"
#include "Mundo/Caminos/Medidas.h"
#include "Mundo/Caminos/Transitabilidad.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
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
  return sector.transfer || sector.Es(Sector::kAutotransferPeatones);
}

struct Salto {
  const Sector *desde, *hasta;
};

// Over the fences, each of which may lead one way only.
std::vector<Salto> SaltosDeVallas(Escenario& escenario, uint32_t flags) {
  std::vector<Salto> saltos;
  if (!(flags & (FL_USA_VALLAS | FL_USA_VALLAS_ESPECIALES))) return saltos;
  for (const Sector& sector : escenario.Sectores())
    for (const PasoValla& paso : sector.vallas) {
      const auto* const valla = paso.valla ? paso.valla->Datos<DatosValla>() : nullptr;
      if (valla && (flags & FL_USA_VALLAS || valla->especial))
        saltos.push_back({&sector, paso.llegada.sector});
    }
  return saltos;
}

// Off a cliff, though not off the top of a closed door.
bool SaltaAbajo(const BordeSector* borde, uint32_t flags) {
  return flags & FL_USA_SALTO_DE_ACANTILADOS && borde && borde->opciones & BordeSector::kBajada &&
         !(borde->opciones & BordeSector::kNoSaltable) && borde->escalon >= caminos::kAcantiladoMinimo &&
         borde->vecino->Es(Sector::kTransitable) && !borde->sector->Es(Sector::kPuertaInterior) &&
         !borde->vecino->Es(Sector::kPuertaInterior);
}

// Whether desde lies in a place that doesn't let out to hasta, or alReves doesn't let in from there.
bool Encierra(const Sector& desde, const Sector& hasta, Movilidad clase, uint32_t flags,
              std::span<const Salto> saltos, bool alReves) {
  std::vector<const Sector*> rincon{&desde};
  const auto anade = [&](const Sector* otro) {
    if (!std::ranges::count(rincon, otro)) rincon.push_back(otro);
  };
  for (size_t i = 0; i < rincon.size(); ++i) {
    const Sector& aqui = *rincon[i];
    if (&aqui == &hasta || rincon.size() > kMuchos || TieneOtraSalida(aqui)) return false;
    for (const BordeSector& borde : aqui.bordes)
      if (const Sector* const vecino = borde.vecino;
          vecino && (DejaPasar(borde, clase) || SaltaAbajo(alReves ? borde.gemelo : &borde, flags)) &&
          (alReves ? SaleDelAgua(*vecino, aqui) : SaleDelAgua(aqui, *vecino)))
        anade(vecino);
    for (const Salto& salto : saltos)
      if ((alReves ? salto.hasta : salto.desde) == &aqui) anade(alReves ? salto.desde : salto.hasta);
  }
  return true;
}

}  // namespace

bool SinPasoAPie(const Sector& desde, const Sector& hasta, Movilidad clase, uint32_t flags) {
  const std::vector<Salto> saltos = SaltosDeVallas(*desde.escenario, flags);
  return !Pisa(hasta, clase) || Encierra(desde, hasta, clase, flags, saltos, false) ||
         Encierra(hasta, desde, clase, flags, saltos, true);
}
