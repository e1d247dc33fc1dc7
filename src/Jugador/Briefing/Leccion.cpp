#include "Jugador/Briefing/Leccion.h"

std::unique_ptr<Leccion> Leccion::Carga(std::string_view nombre) {
  auto leccion = std::make_unique<Leccion>();
  leccion->tutorial = GuionTutorial::Carga(nombre);
  if (!leccion->tutorial || !leccion->briefing.Carga(leccion->tutorial->NombreBriefing())) return nullptr;
  return leccion;
}
