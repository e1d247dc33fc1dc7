// The body that goes with each posture, and the animations that lead from one to another.
#pragma once

#include "Mundo/Bicho/CodigosBicho.h"
#include "Mundo/Bicho/NombresAnimacion.h"

struct FilaPostura {
  static constexpr float kDePie = 50;  // as a height: the creature's own

  float alturaForma = 0, alturaRecorte = 0;
  bool zonaCharco = false;      // is selected by a flat zone, not by a cylinder
  bool formaAlEmpezar = false;  // has this body as soon as the change begins
  bool usaDoble = false;        // is also seen from the other side of its window
  float distanciaAvance = 0;    // the radius of the circle that others step around
  float ajusteAltura = 0;       // how far ahead of the creature the centre of that circle lies
  int32_t codigoEspecial = 0;   // not 0: the change to it has to be played out
};

namespace TablaTransicionesPostura {

IdAnimacion Transicion(EstadoFisico actual, EstadoFisico nueva);  // kSinAnimacion: the change takes no time

// All zeros for a posture or an index that has no row.
const FilaPostura& FilaDePostura(EstadoFisico postura);
const FilaPostura& FilaDeIndice(int32_t indice);

}  // namespace TablaTransicionesPostura
