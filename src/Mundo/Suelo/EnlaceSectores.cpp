#include "Mundo/Suelo/EnlaceSectores.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "Base/utils/Distancia.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

// The height from this edge up to the other side, at both ends; hairs don't count.
struct Desniveles {
  float inicio, fin;
};
Desniveles DesnivelesDe(const BordeSector& borde) {
  const auto sinPelos = [](float d) { return std::abs(d) < 0.2f ? 0 : d; };
  return {sinPelos(borde.gemelo->alturaFin - borde.alturaInicio),
          sinPelos(borde.gemelo->alturaInicio - borde.alturaFin)};
}

void Iguala(uint32_t& opciones, uint32_t otras, uint32_t cual) {
  opciones = (opciones & ~cual) | (otras & cual);
}

void CalculaEscalon(BordeSector& borde) {
  constexpr float kDesde = 35, kHasta = 50;  // what a person can climb onto
  borde.opciones &= ~BordeSector::kEncaramable;
  if (!borde.gemelo) return;
  BordeSector& gemelo = *borde.gemelo;
  const Sector &sector = *borde.sector, &vecino = *borde.vecino;
  const auto [inicio, fin] = DesnivelesDe(borde);
  borde.escalon = std::max(std::abs(inicio), std::abs(fin));
  const auto tierraFirme = [](const Sector& s) { return s.Es(Sector::kTransitable) && !s.EsAgua(); };
  if (tierraFirme(sector) && tierraFirme(vecino) && inicio * fin >= 0 && borde.escalon >= kDesde &&
      borde.escalon <= kHasta && !((borde.opciones | gemelo.opciones) & BordeSector::kNoEncaramable))
    borde.opciones |= BordeSector::kEncaramable;
  if (sector.Es(Sector::kDoble)) {
    gemelo.escalon = borde.escalon;
    Iguala(gemelo.opciones, borde.opciones, BordeSector::kEncaramable);
  }
  if (inicio < 0 || fin < 0) borde.opciones |= BordeSector::kBajada;
}

void BuscaGemelo(BordeSector& borde) {
  Sector &sector = *borde.sector, &vecino = *borde.vecino;
  const auto gemelo = std::ranges::find_if(vecino.bordes, [&](const BordeSector& otro) {
    return otro.inicio == borde.fin && otro.fin == borde.inicio;
  });
  if (gemelo == vecino.bordes.end()) return;
  borde.gemelo = &*gemelo;
  gemelo->gemelo = &borde;
  if (sector.Es(Sector::kDoble) && !vecino.Es(Sector::kDoble)) gemelo->vecino = &sector;
  const uint32_t escalable = (borde.opciones | gemelo->opciones) & BordeSector::kEscalable;
  borde.opciones |= escalable;
  gemelo->opciones |= escalable;
}

float Largo(const BordeSector& borde) { return Longitud(borde.direccion); }

// The drop from this edge to the other side, at the end where it is smaller.
float Caida(const BordeSector& borde) {
  return std::min(borde.alturaInicio - borde.gemelo->alturaFin, borde.alturaFin - borde.gemelo->alturaInicio);
}

bool AdmiteEscala(const BordeSector& borde) {
  const Sector &arriba = *borde.sector, &abajo = *borde.gemelo->sector;
  return !(borde.opciones & BordeSector::kNoDesplegable) && Largo(borde) >= 20 &&
         borde.gemelo->alturaFin < borde.alturaInicio && arriba.Es(Sector::kTransitable | Sector::kValla) &&
         abajo.Es(Sector::kTransitable) && Caida(borde) >= (abajo.suelo == TipoSuelo::Agua ? 40 : 60);
}

bool AdmiteGancho(const BordeSector& borde) {
  const Sector &arriba = *borde.sector, &abajo = *borde.gemelo->sector;
  return !(borde.opciones & BordeSector::kNoColgable) && Largo(borde) >= 12 &&
         arriba.Es(Sector::kTransitable | Sector::kValla) && !arriba.EsAgua() &&
         abajo.Es(Sector::kTransitable) && !abajo.EsAgua() && Caida(borde) > 60;
}

// Both are convex: they share no area when some edge of one has the whole other on its outer side.
bool Solapan(const Sector& a, const Sector& b) {
  const auto separa = [](const Sector& uno, const Sector& otro) {
    return std::ranges::any_of(uno.bordes, [&](const BordeSector& borde) {
      return std::ranges::all_of(otro.bordes, [&](const BordeSector& v) {
        return ProductoCruz(borde.direccion, *v.inicio - *borde.inicio) <= 0;
      });
    });
  };
  return !separa(a, b) && !separa(b, a);
}

// Marks the sectors that meet this one at an edge or a corner: they lie beside it, not under it.
void MarcaAlrededor(const Sector& sector, MarcaBusqueda marca) {
  for (const BordeSector& borde : sector.bordes)
    if (borde.vecino) borde.vecino->marca = marca;
  for (const BordeSector& borde : sector.bordes)
    for (const BordeSector* b = borde.gemelo; b;) {
      b = b->sector->BordeContiguo(*b, b->fin)->gemelo;
      if (!b || !b->sector->Visita(marca)) break;
    }
}

// What lies under an upper sector: the ground below its centre with all that joins it there, and lower
// floors.
std::vector<Sector*> SectoresCubiertos(Escenario& escenario, Sector& techo) {
  std::vector<Sector*> cubiertos;
  const MarcaBusqueda marca = NuevaMarcaBusqueda();
  MarcaAlrededor(techo, marca);
  if (Sector* suelo = escenario.GetSectorEnPuntoSinDoble(EnPlanta(techo.centro))) {
    suelo->marca = marca;
    cubiertos.push_back(suelo);
  }
  for (size_t i = 0; i < cubiertos.size(); ++i)
    for (const BordeSector& borde : cubiertos[i]->bordes) {
      Sector* vecino = borde.vecino;
      if (!vecino || vecino->Es(Sector::kDoble) || !vecino->Visita(marca)) continue;
      if (Solapan(*vecino, techo)) cubiertos.push_back(vecino);
    }
  for (Sector& otro : escenario.SectoresDobles())
    if (&otro != &techo && otro.marca != marca && otro.centro.z < techo.centro.z && Solapan(otro, techo))
      cubiertos.push_back(&otro);
  return cubiertos;
}

}  // namespace

void EnlazaSectores(Escenario& escenario) {
  for (Sector& sector : escenario.Sectores())
    for (BordeSector& borde : sector.bordes)
      if (borde.vecino) {
        BuscaGemelo(borde);
        CalculaEscalon(borde);
      }
  for (Sector& sector : escenario.Sectores())
    for (BordeSector& borde : sector.bordes)
      if (borde.gemelo && AdmiteEscala(borde)) borde.opciones |= BordeSector::kEscalaDesplegable;
  for (Sector& sector : escenario.SectoresNormales())
    for (BordeSector& borde : sector.bordes)
      if (borde.gemelo && AdmiteGancho(borde)) borde.opciones |= BordeSector::kGanchoColgable;
  for (Sector& techo : escenario.SectoresDobles())
    for (Sector* cubierto : SectoresCubiertos(escenario, techo)) cubierto->opciones |= Sector::kCubierto;
}
