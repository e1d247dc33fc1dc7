// A campaign of five missions: A1 branches off A, and the tutorial T stands behind the main line A, B, C.
#pragma once

#include "Base/utils/TablaCadenas.h"
#include "Mundo/Perfiles/ListaMisiones.h"
#include "comun/Entorno.h"

class EntornoMisiones : public Entorno {
 protected:
  EntornoMisiones() {
    tablaCadenas = &cadenas;
    cadenas.Lee("MIS1 The first one\nDEFA Player");
    Pon("DATA/MISIONES/MISIONES.DAT", R"((
      [ .MIS TU01 .HTIT MIS1 .ALIADOS ( BREVANE CANELO ) .CLAVE_NORMAL sesamo ]
      [ .MIS TU01A .DIR TU01 .DEPENDE_DE TU01 ]
      [ .HTIT MIS2 ]
      [ .MIS TU02 .CLAVE_FACIL AB .ROLLING demo.rol ]
      [ .MIS EXTRA .DIR LEJOS .TIPO_MISION CHICHINABO ]
      [ .MIS IS .TIPO_MISION TUTORIAL ] ))");
    misiones.Carga(false);
  }
  ~EntornoMisiones() override { tablaCadenas = nullptr; }

  TablaCadenas cadenas;
  ListaMisiones misiones;
};

inline const NombreMision kA = {"TU01", "TU01"}, kA1 = {"TU01A", "TU01"}, kB = {"TU02", "TU02"},
                          kC = {"EXTRA", "LEJOS"}, kT = {"IS", "IS"};
