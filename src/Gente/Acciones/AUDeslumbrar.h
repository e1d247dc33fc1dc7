// A character dazzles a guard with a mirror, from where he stands.
#pragma once

#include "Gente/Acciones/AccionesObjetos.h"

class AUDeslumbrar final : public AccionConObjeto {
 public:
  AUDeslumbrar();

 private:
  void Empieza() override;
  void HazEfecto(Bicho& objetivo) override;
};
