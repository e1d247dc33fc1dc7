// The splashes, sparks and smoke that a mission puts at fixed places. They are only seen.
#pragma once

#include <list>

#include "Cuerpo/Animadores/EfectoParticulas.h"

class GestorParticulas {
 public:
  // The section PARTICULAS, also after a load. With an entry that doesn't read there are none; that is
  // reported.
  void Lee(const ElementoNotacion* lista);
  void Actualiza();  // once a tick

 private:
  bool LeeEfecto(const ElementoNotacion& e);

  std::list<EfectoParticulas> efectos;
};
