// The rain's splashes on the ground. They are only where somebody looks, so the world knows nothing of them.
#pragma once

#include <list>

#include "Cuerpo/Animadores/SpriteEscena.h"

class CamaraVisor;

class Salpicaduras {
 public:
  // Once a tick of the world: all grow older, then each viewer that is seen gets new ones.
  void Envejece();
  void Anade(const CamaraVisor& camara);

 private:
  struct Gota {
    SpriteEscena sprite;
    int ticks = 0;
  };

  std::list<Gota> gotas;
  bool sinAnimacion = false;  // the splashes have no animation, and that has been reported
};
