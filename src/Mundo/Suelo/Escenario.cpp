#include "Mundo/Suelo/Escenario.h"

#include <algorithm>

#include "Base/utils/Distancia.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/Poligono.h"
#include "Mundo/Suelo/RejillaEscenario.h"
#include "Mundo/Suelo/RejillaSectores.h"

Escenario::Escenario() = default;
Escenario::~Escenario() = default;

bool Escenario::Prepara(Suelo nuevo) {
  suelo = std::move(nuevo);
  if (suelo.normales == 0 || suelo.normales > suelo.sectores.size()) return false;
  constexpr float kLejos = 1e8f;
  limites = {kLejos, kLejos, -kLejos, -kLejos};
  alturaMinima = kLejos;
  alturaMaxima = -kLejos;
  for (Sector& sector : suelo.sectores) {
    sector.escenario = this;
    sector.numero = static_cast<int32_t>(&sector - suelo.sectores.data());
    if (sector.bordes.empty()) continue;
    limites = {std::min(limites.minX, sector.limites.minX), std::min(limites.minY, sector.limites.minY),
               std::max(limites.maxX, sector.limites.maxX), std::max(limites.maxY, sector.limites.maxY)};
    for (const BordeSector& borde : sector.bordes) {
      alturaMinima = std::min(alturaMinima, borde.alturaInicio);
      alturaMaxima = std::max(alturaMaxima, borde.alturaInicio);
    }
  }
  constexpr float kMaxLado = 32768;  // a damaged file must not take all memory
  for (const float lado : {limites.maxX - limites.minX, limites.maxY - limites.minY})
    if (!(lado >= 0 && lado <= kMaxLado)) return false;

  const Cuadricula cuadricula(limites);
  rejilla = std::make_unique<RejillaEscenario>(cuadricula);
  rejillaContactos = std::make_unique<RejillaEscenario>(cuadricula);
  std::vector<RejillaSectores::Ficha> fichas;
  RejillaSectores::Reparte(cuadricula, SectoresDobles(), fichas);
  RejillaSectores::Reparte(cuadricula, SectoresNormales(), fichas);
  rejillaSectores = std::make_unique<RejillaSectores>(cuadricula, fichas);
  return true;
}

Sector* Escenario::GetSector(int i) {
  return i >= 0 && static_cast<size_t>(i) < suelo.sectores.size() ? &suelo.sectores[static_cast<size_t>(i)]
                                                                  : nullptr;
}

// --- The sector at a point ---

Sector* Escenario::GetSectorEnPunto(Punto2 p) const {
  return EnMapa(p) ? rejillaSectores->Primero(p, [](const Sector&) { return true; }) : nullptr;
}

Sector* Escenario::GetSectorEnPuntoSinDoble(Punto2 p) const {
  return EnMapa(p) ? rejillaSectores->Primero(p, [](const Sector& s) { return !s.Es(Sector::kDoble); })
                   : nullptr;
}

Sector* Escenario::GetSectorEnPuntoFiltro(Punto2 p, const std::function<bool(const Sector&)>& filtro) const {
  return EnMapa(p) ? rejillaSectores->Primero(p, filtro) : nullptr;
}

Sector* Escenario::GetSectorBajoPunto(const Vector3& p) const {
  return EnMapa(EnPlanta(p)) ? rejillaSectores->SectorBajoPunto(p) : nullptr;
}

Sector* Escenario::GetSectorSobrePunto(const Vector3& p) const {
  return EnMapa(EnPlanta(p)) ? rejillaSectores->SectorSobrePunto(p) : nullptr;
}

// --- From a known sector ---

// Goes on to the neighbour whose centre lies nearest to the point, and comes back to the others when that way
// leads nowhere.
Sector* Escenario::GetSectorDesdeSector(Sector& sector, Punto2 p) const {
  if (sector.ContienePunto(p)) return &sector;
  struct Camino {
    float distancia;
    Sector* sector;
  };
  std::vector<Camino> pendientes;
  const MarcaBusqueda marca = NuevaMarcaBusqueda();
  Sector* actual = &sector;
  for (;;) {
    actual->marca = marca;
    const auto desde = static_cast<std::ptrdiff_t>(pendientes.size());
    for (const BordeSector& borde : actual->bordes)
      if (borde.vecino && borde.vecino->marca != marca)
        pendientes.push_back({LongitudCuadrada(EnPlanta(borde.vecino->centro) - p), borde.vecino});
    // The nearest last, and of equal ones the first edge's.
    std::reverse(pendientes.begin() + desde, pendientes.end());
    std::stable_sort(pendientes.begin() + desde, pendientes.end(),
                     [](const Camino& a, const Camino& b) { return a.distancia > b.distancia; });
    do {
      if (pendientes.empty()) return GetSectorEnPunto(p);
      actual = pendientes.back().sector;
      pendientes.pop_back();
    } while (actual->marca == marca);
    if (actual->ContienePunto(p)) return actual;
  }
}

Sector* Escenario::GetSectorAlFinalDeSegmento(Punto2 a, Punto2 b, Sector* sector) const {
  const MarcaBusqueda marca = NuevaMarcaBusqueda();
  while (sector && !sector->ContienePunto(b)) {
    // Along an edge or through a corner the way could turn in a circle.
    if (!sector->Visita(marca)) return nullptr;
    const Sector::Salida salida = sector->SalidaRayo(a, b - a);
    if (!salida.borde) return nullptr;
    Sector* vecino = salida.borde->vecino;
    // At the end already: b lies on the edge.
    if (salida.t >= 1) return vecino && vecino->ContienePunto(b) ? vecino : sector;
    sector = vecino;
  }
  return sector;
}

Sector* Escenario::GetSectorDestino(Punto2 a, Punto2 b, Sector* sector) const {
  Sector* final = GetSectorAlFinalDeSegmento(a, b, sector);
  return final ? final : GetSectorEnPunto(b);
}

Sector* Escenario::GetSectorDestino3D(Punto2 a, const Vector3& b, Sector* sector) const {
  Sector* final = GetSectorAlFinalDeSegmento(a, EnPlanta(b), sector);
  return final ? final : GetSectorBajoPunto(b);
}

PosicionMundo Escenario::PrimerSectorTransitableEnRayo(Punto2 p, Punto2 direccion, Sector& sector) const {
  if (sector.Es(Sector::kTransitable)) return {sector.EnSuelo(p), &sector};
  const MarcaBusqueda marca = NuevaMarcaBusqueda();
  Sector* actual = &sector;
  float t = 0;
  do {
    if (!actual->Visita(marca)) return {};
    const Sector::Salida salida = actual->SalidaRayo(p, direccion);
    if (!salida.borde || !salida.borde->vecino) return {};
    actual = salida.borde->vecino;
    t = salida.t;
  } while (!actual->Es(Sector::kTransitable));
  const Punto2 cruce = p + direccion * t, hacia = EnPlanta(actual->centro) - cruce;
  const float distancia = Longitud(hacia);
  return {actual->EnSuelo(cruce + mates::Unitario(hacia) * (distancia >= 0.2f ? 0.2f : distancia / 2)),
          actual};
}

// --- Zones ---

int Escenario::IndiceZona(std::string_view zona) const {
  const auto cual =
      std::ranges::find(suelo.zonas, zona, [](const ZonaEscenario& z) { return z.nombre.Vista(); });
  return cual == suelo.zonas.end() ? -1 : static_cast<int>(cual - suelo.zonas.begin());
}

bool Escenario::AnadeZona(std::string_view zona) {
  if (suelo.zonas.size() >= kMaxZonas) return false;
  suelo.zonas.push_back({Nombre32(zona)});
  return true;
}

void Escenario::AnadeZonaPorPoligono(int zona, std::span<const Punto2> poligono) {
  if (zona < 0 || zona >= kMaxZonas) return;
  for (Sector& sector : suelo.sectores)
    if (poligono::Solapan(sector.Vertices(), poligono)) sector.zonas.set(static_cast<size_t>(zona));
}

void Escenario::AnadeTodosLosSectoresAZona(int zona) {
  if (zona < 0 || zona >= kMaxZonas) return;
  for (Sector& sector : suelo.sectores) sector.zonas.set(static_cast<size_t>(zona));
}
