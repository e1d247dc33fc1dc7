// Shows the player the ground that one creature sees, in a colour for each distance zone.
#pragma once

#include "Cuerpo/Sentidos/AreaConoVision.h"

class Bicho;
class GEFondo3D;

class PintorConoVision {
 public:
  void Actualiza(Bicho* vigilado);  // once a tick; nothing is drawn of null, or of one who doesn't look

 private:
  AreaConoVision area;
};

// The background of that sector's scenario, if any viewer shows it; else null.
GEFondo3D* FondoEnPantalla(const Sector* sector);
