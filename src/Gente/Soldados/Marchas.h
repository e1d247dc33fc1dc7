// The paces of enemy soldiers, and the ways that are open to them.
#pragma once

#include "Gente/Criaturas/Caminantes.h"
#include "Gente/Criaturas/GestorMovimiento.h"

constexpr Marcha MarchaSoldado(float velocidad, bool corre, Postura postura = Postura::Normal) {
  return {{.movilidad = kSoldadoAPie.movilidad,
           .flags = kSoldadoAPie.flags,
           .velocidad = velocidad,
           .corre = corre,
           .opcionMotor = false},
          postura};
}

inline constexpr Marcha kAlPaso = MarchaSoldado(3, false), kALaCarrera = MarchaSoldado(5.5f, true),
                        kARastras = MarchaSoldado(3, false, Postura::Agachado);
