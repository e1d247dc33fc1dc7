// Which mission: DATA\MISIONES\carpeta\nombre.MIS.
#pragma once

#include <string>

#include "Base/utils/Tipos.h"

struct NombreMision {
  std::string nombre, carpeta;
  bool operator==(const NombreMision& otra) const {  // whatever the letter case
    return IgualSinCaja(nombre, otra.nombre) && IgualSinCaja(carpeta, otra.carpeta);
  }
};
