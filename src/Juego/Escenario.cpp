/*
 * Takes over a loaded floor, links its sectors to it and measures its extent, then answers which
 * sector lies under or over a point. Prepara must succeed first. The searches walk the double
 * sectors before the normal ones, and that order settles ties.
 */
#include "Juego/Escenario.h"

#include <algorithm>

bool Escenario::Prepara(Suelo nuevo) {
  // Checked before the move, so a refused floor leaves the current one as it was.
  if (!nuevo.normales || nuevo.normales > nuevo.sectores.size() || nuevo.puntos.empty()) return false;
  suelo = std::move(nuevo);
  // The limits start inside out, so that the sectors' own values replace them.
  minX = minY = alturaMinima = 1e8f;
  maxX = maxY = alturaMaxima = -10000;
  int numero = 0;
  for (Sector& sector : suelo.sectores) {
    sector.escenario = this;
    sector.numero = numero++;
    minX = std::min(minX, sector.minX);
    minY = std::min(minY, sector.minY);
    maxX = std::max(maxX, sector.maxX);
    maxY = std::max(maxY, sector.maxY);
    for (const BordeSector& borde : sector.bordes) {
      alturaMinima = std::min(alturaMinima, borde.alturaInicio);
      alturaMaxima = std::max(alturaMaxima, borde.alturaInicio);
    }
  }
  marca = marcaB = marcaBordes = 1;
  return true;
}

Sector* Escenario::GetSector(int i) {
  return i >= 0 && static_cast<size_t>(i) < suelo.sectores.size() ? &suelo.sectores[static_cast<size_t>(i)]
                                                                  : nullptr;
}

Sector* Escenario::GetSectorBajoPunto(const Vector3& p) {
  constexpr float kTolerancia = 0.1f;  // a floor this much above p still counts as below
  Sector* mejor = nullptr;
  float caida = 1e8f;
  for (const auto grupo : {SectoresDobles(), SectoresNormales()})
    for (Sector& sector : grupo) {
      if (!sector.ContienePunto({p.x, p.y})) continue;
      const float d = p.z - sector.GetAltura({p.x, p.y});
      // With p.z at 10, a floor at 10.05 still counts as below, while one at 10.2 is skipped.
      if (d <= -kTolerancia || d >= caida) continue;
      mejor = &sector;
      caida = d;
      // A floor this close ends the search, so a double sector at the feet wins over a normal one.
      if (caida <= kTolerancia) return mejor;
    }
  return mejor;
}

Sector* Escenario::GetSectorSobrePunto(const Vector3& p) {
  Sector* mejor = nullptr;
  float altura = 0;
  for (const auto grupo : {SectoresDobles(), SectoresNormales()})
    for (Sector& sector : grupo) {
      if (!sector.ContienePunto({p.x, p.y})) continue;
      const float z = sector.GetAltura({p.x, p.y});
      // Strictly above, and the lowest such: from a height of 10, floors at 10, 12 and 15 give the
      // one at 12.
      if (z <= p.z || (mejor && z >= altura)) continue;
      mejor = &sector;
      altura = z;
    }
  return mejor;
}
