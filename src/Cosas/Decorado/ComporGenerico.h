// An object that only wants to be found and used: a loose thing without logic of its own.
#pragma once

#include "Mundo/Bicho/Comportamiento.h"

class ComporGenerico final : public Comportamiento {
 public:
  bool AsignarDueno(Bicho& bicho) override;
};
