// A body in the world that is no entity: the leaf of a door, a cloud of smoke.
#pragma once

#include <cstdint>
#include <memory>

#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/PosicionMundo.h"

// Its maker owns and saves it, and tells the world of it with GeometriaMundo::AnadeVolumenEspecial.
struct VolumenEspecial {
  enum Opcion : uint32_t {
    kEmpuja = 0x1,     // pushes whoever it touches
    kOclusor = 0x2,    // blocks the line of sight
    kObstaculo = 0x4,  // walkers go around it
  };

  void Serializa(FlujoMemoria& flujo);

  uint32_t opciones = 0;
  PosicionMundo lugar;
  PosicionMundo referencia;  // a point on the ground nearby, for a body whose own point isn't on the ground
  Angulo angulo = 0;
  std::unique_ptr<FormaSimple> forma;
};
