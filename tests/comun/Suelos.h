// Scenarios for tests, from their polygons and through the reader of sector files.
#pragma once

#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

#include "../../sample/herramientas/EscritorSEC.h"
#include "Mundo/Suelo/CargadorEscenarios.h"
#include "Mundo/Suelo/Escenario.h"

inline std::unique_ptr<Escenario> LeeSEC(const std::string& bytes) {
  return LeeEscenario({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}, "test");
}

inline std::unique_ptr<Escenario> HazEscenario(std::string_view nombre,
                                               std::vector<EscritorSEC::Suelo> suelos,
                                               std::vector<std::string> zonas = {}) {
  EscritorSEC escritor(nombre, std::move(zonas));
  for (EscritorSEC::Suelo& suelo : suelos) escritor.Anade(std::move(suelo));
  auto escenario = LeeSEC(escritor.Bytes());
  if (!escenario) throw std::invalid_argument("the test's ground doesn't load");
  return escenario;
}

// A rectangle of ground, level at the height given.
inline EscritorSEC::Suelo Losa(float x0, float y0, float x1, float y1, float altura = 0) {
  return {.puntos = {{x0, y0}, {x1, y0}, {x1, y1}, {x0, y1}}, .c = altura};
}
