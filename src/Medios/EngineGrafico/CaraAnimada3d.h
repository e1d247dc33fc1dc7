// A talking head: a model of its own, drawn from the front into a picture.
#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "Medios/EngineGrafico/Animacion/GEAnimador3d.h"

class Grafico;

class CaraAnimada3d {
 public:
  static constexpr size_t kMaxAspectos = 5;

  // The model of that name, and how it may be dressed if a ".FAC" file says so. One that can't be used is
  // reported and has no animations.
  explicit CaraAnimada3d(std::string_view modelo);

  GEAnimador3d& Animador() { return animador; }
  const TablaAnimaciones3d& Animaciones() const { return animador.Datos().animaciones; }
  bool PonAspecto(int i);  // false out of range; one that the file doesn't describe is the model's own

  // Moves on by a frame first. The hot spot is the model's origin.
  std::shared_ptr<const Grafico> Renderiza(float escala);

 private:
  void LeeAspectos(std::string_view fichero);

  GEAnimador3d animador;
  std::vector<std::vector<int>> aspectos;  // by material, the one to take instead
  size_t aspecto = 0;
};
