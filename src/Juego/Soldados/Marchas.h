// The paces of enemy soldiers, and the ways that are open to them.
#pragma once

#include "Juego/Criaturas/GestorMovimiento.h"

constexpr Marcha MarchaSoldado(float velocidad, bool corre, Postura postura = Postura::Normal) {
  return {{.movilidad = Movilidad::Aleman,
           .flags = FL_USA_TRANSFERS | FL_USA_ESCALAS | FL_USA_ENCARAMARSE | FL_USA_PUERTAS_INTERIORES,
           .velocidad = velocidad,
           .corre = corre,
           .opcionMotor = false},
          postura};
}

inline constexpr Marcha kAlPaso = MarchaSoldado(3, false), kALaCarrera = MarchaSoldado(5.5f, true),
                        kARastras = MarchaSoldado(3, false, Postura::Agachado);
