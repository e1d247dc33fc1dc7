// A mission's lesson: its steps, and the briefing that plays beside them.
#pragma once

#include "Jugador/Briefing/GuionBriefing.h"
#include "Jugador/Briefing/GuionTutorial.h"

struct Leccion {
  // Null, and reported, when the steps or the briefing don't read. A lesson mustn't outlive the running
  // mission.
  static std::unique_ptr<Leccion> Carga(std::string_view nombre);

  std::unique_ptr<GuionTutorial> tutorial;
  GuionBriefing briefing;
};
