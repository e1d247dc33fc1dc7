// The kinds of ground that walkers, crawlers and swimmers keep to. The shore is open to all of them.
#pragma once

#include "Cuerpo/Peaton/EstadosPeaton.h"
#include "Mundo/Suelo/Sector.h"

inline bool SectorTransitable(const Sector& s) { return s.Es(Sector::kTransitable); }
inline bool SectorNadable(const Sector& s) { return SectorTransitable(s) && s.EsMojado(); }
inline bool SectorSeco(const Sector& s) { return SectorTransitable(s) && !s.EsAgua(); }
inline bool SectorSecoSinAlambrada(const Sector& s) { return SectorSeco(s) && !s.Es(Sector::kAlambrada); }
inline bool SectorSecoSinAgachar(const Sector& s) { return SectorSeco(s) && !s.Es(Sector::kSoloAgachado); }
inline bool SectorPisable(const Sector& s) { return SectorSecoSinAlambrada(s) && SectorSecoSinAgachar(s); }

constexpr auto FiltroDe(TipoMovilidad tipo) {
  constexpr std::array kFiltros{SectorPisable, SectorNadable, SectorSecoSinAlambrada,
                                SectorSeco,    SectorNadable, SectorSecoSinAgachar};
  return kFiltros[static_cast<size_t>(tipo)];
}
