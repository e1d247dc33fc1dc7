#include "Mundo/Geometria/PosicionEscenario.h"

#include <cstdio>

#include "Base/utils/ElementoNotacion.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

static std::optional<PosicionMundo> Ausente(bool obligatoria) {
  return obligatoria ? std::nullopt : std::optional(PosicionMundo());
}

std::optional<PosicionMundo> LeePosicionEscenario(const ElementoNotacion* pos, bool obligatoria) {
  if (!pos) return Ausente(obligatoria);
  const Escenario* escenario = mundo->BuscaEscenarioPorNombre(pos->GetNombre32("ESC"));
  return escenario ? LeePosicionEnEscenario(pos->GetHijo("XYZ"), *escenario, true) : std::nullopt;
}

std::optional<PosicionMundo> LeePosicionEnEscenario(const ElementoNotacion* xyz, const Escenario& escenario,
                                                    bool obligatoria) {
  if (!xyz) return Ausente(obligatoria);
  const Vector3 punto = xyz->ComoVector3();
  Sector* sector = xyz->NumHijos() == 3 ? escenario.GetSectorBajoPunto(punto) : nullptr;
  return sector ? std::optional(PosicionMundo{punto, sector}) : std::nullopt;
}

std::string TextoPosicionEscenario(const PosicionMundo& posicion) {
  const auto& [p, sector] = posicion;
  char punto[160];
  std::snprintf(punto, sizeof punto, "( %5.1f %5.1f %5.1f ", p.x, p.y, p.z);
  if (!sector) return std::string(punto) + "NULL";
  return punto + std::string(sector->escenario->nombre) + " ) Nsec: " + std::to_string(sector->numero) + " ";
}
