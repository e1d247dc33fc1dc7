// A stretch of water in a camera's picture: a textured mesh whose texture waves and flows.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "Base/utils/LectorBytes.h"
#include "Base/utils/Tipos.h"
#include "Medios/LibreriaGrafica/PlanoFondo.h"

class MallaAgua {
 public:
  // From a water file. None when its parts don't fit together; the reader then stands behind it all the same,
  // unless the file ends in it.
  static std::optional<MallaAgua> Lee(LectorBytes& lector);

  // Puts the texture where it lies at a moment, counted in ticks.
  void Mueve(uint32_t momento);

  std::string nombre;
  size_t paleta = 0;  // of the water file's
  Punto2 velocidad;   // texels a tick
  PlanoFondo plano;   // its texels and colours are the water table's

 private:
  struct Vertice {
    float y = 0, u = 0, v = 0;
    Angulo faseU = 0, faseV = 0;    // of its waves, at the beginning
    Angulo mueveU = 0, mueveV = 0;  // a tick
  };
  // A triangle whose left side begins at a and, if it bends, bends at b; else c counts for the slope only.
  struct Cara {
    uint32_t a = 0, b = 0, c = 0;
    Punto2 ab, ac;     // from a to b and to c, in picture pixels
    float altoBc = 0;  // from b down to c
  };

  bool PonFilas(LectorBytes filas, LectorBytes tramos);

  std::vector<Vertice> vertices;
  std::vector<Cara> caras;
  std::optional<uint32_t> movida;
};
