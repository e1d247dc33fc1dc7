// Which edges of the ground are walls, and which of them make one wall together.
#include "Mundo/Suelo/EscenarioParedes.h"

#include "Base/utils/Matematica.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

constexpr uint32_t kDeTramo = BordeSector::kSolida | BordeSector::kTramoPared;

bool EsPared(const BordeSector& borde, bool bordesExteriores) {
  constexpr float kAlturaPared = 50;
  if ((borde.opciones & BordeSector::kNuncaPared) || !borde.sector->Es(Sector::kTransitable) ||
      borde.sector->EsAgua())
    return false;
  if (!borde.gemelo || !borde.vecino) return bordesExteriores;
  return !borde.vecino->EsAgua() && std::min(borde.gemelo->alturaFin - borde.alturaInicio,
                                             borde.gemelo->alturaInicio - borde.alturaFin) > kAlturaPared;
}

bool SiguenRectas(const BordeSector& una, const BordeSector& otra) {
  constexpr double kCoseno30 = 0.866025;  // a hair less, so that 30 degrees count however they were rounded
  return ProductoEscalar(mates::Unitario(una.direccion), mates::Unitario(otra.direccion)) >= kCoseno30;
}

}  // namespace

BordeSector* ParedContigua(const BordeSector& pared, bool adelante, size_t numBordes) {
  constexpr float kEscalon = 10;
  const BordeSector* desde = &pared;
  while (numBordes-- > 0) {
    BordeSector* borde = desde->sector->BordeContiguo(*desde, adelante ? desde->fin : desde->inicio);
    if (borde->opciones & BordeSector::kSolida) return borde;
    desde = borde->gemelo;
    if (!desde || desde == &pared || !desde->sector->Es(Sector::kTransitable) || desde->escalon > kEscalon)
      break;
  }
  return nullptr;
}

void Escenario::MarcaParedesSolidas(bool bordesExteriores, bool golpeables) {
  paredesExteriores = bordesExteriores;
  paredesGolpeables = golpeables;
  for (Sector& sector : suelo.sectores)
    for (BordeSector& borde : sector.bordes) {
      if (!EsPared(borde, bordesExteriores)) continue;
      borde.opciones |= BordeSector::kSolida | (golpeables ? BordeSector::kGolpeable : 0u);
      if (!sector.Es(Sector::kSoloAgachado) && !(borde.vecino && sector.Es(Sector::kAutotransferPeatones)))
        borde.opciones |= BordeSector::kTramoPared;
    }
}

void Escenario::AgrupaParedes() {
  const MarcaBusqueda marca = NuevaMarcaBusqueda();
  int16_t grupo = 0;
  const auto toma = [&](BordeSector& borde) {
    if ((borde.opciones & kDeTramo) != kDeTramo || borde.marca == marca) return false;
    borde.marca = marca;
    borde.grupoPared = grupo;
    return true;
  };
  for (BordeSector& semilla : suelo.bordes) {
    if (!toma(semilla)) continue;
    for (const bool adelante : {false, true})
      for (BordeSector* pared = &semilla; pared;) {
        BordeSector* otra = ParedContigua(*pared, adelante, suelo.bordes.size());
        pared = otra && SiguenRectas(*pared, *otra) && toma(*otra) ? otra : nullptr;
      }
    ++grupo;
  }
}
