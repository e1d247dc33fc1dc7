// A yard that can be seen: one level square of ground from (0, 0) to (1000, 1000), and its picture from two
// sides.
#pragma once

#include <string>

#include "../../sample/herramientas/EscritorCAM.h"
#include "../../sample/herramientas/EscritorIBM.h"
#include "../../sample/herramientas/EscritorSEC.h"

constexpr int kAnchoPatio = 1280, kAltoPatio = 960;

inline std::string SueloPatio() {
  EscritorSEC suelo("YARD", {"ALL"});
  suelo.Anade({.puntos = {{0, 0}, {1000, 0}, {1000, 1000}, {0, 1000}}, .zonas = {0}});
  return suelo.Bytes();
}

// Camera 0 looks from the south, 1 from the north; the last one is the extra one.
inline const std::string& CamarasPatio() {
  static const std::string bytes = [] {
    EscritorCAM e(0, {{}, {90, 130, 60}, {120, 160, 80}});
    EscritorCAM::Camara c{{140, 800}, 0, 40, kAnchoPatio, kAltoPatio, {}, {}, {}};
    for (int y = 0; y < kAltoPatio; ++y)
      for (int x = 0; x < kAnchoPatio; ++x)
        c.indices.push_back(static_cast<uint8_t>(1 + (x / 32 + y / 32) % 2));
    e.camaras = {c, c, c};
    e.camaras[1].origen = {1140, 157};
    e.camaras[1].giro = 180;
    return e.Bytes();
  }();
  return bytes;
}

// The same as a mesh, for a 3D scenario.
inline std::string MallaPatio() {
  EscritorIBM e;
  EscritorIBM::Material& m = e.materiales.emplace_back();
  m.ancho = m.alto = 8;
  m.colores.fill({90, 130, 60});
  m.texeles.assign(64, 0);
  EscritorIBM::Cara suelo{{}, 0};
  for (const Vector3& p : {Vector3{0, 0, 0}, {1000, 0, 0}, {1000, 1000, 0}, {0, 1000, 0}})
    suelo.esquinas.push_back({p});
  e.grupos.push_back({"SUELO", {suelo}});
  return e.Bytes();
}

// Its entry in a mission's ESCENARIOS, and where the mission begins to look.
constexpr const char* kEscenarioPatio =
    "[ .NOMBRE YARD .SECTORES YARD.SEC .TIPO 2D .FICHERO YARD.CAM .CAMARADEFECTO 0 .XYZDEFECTO ( 500 500 0 ) "
    "]";
constexpr const char* kEscenarioPatio3D =
    "[ .NOMBRE ROOM .SECTORES YARD.SEC .TIPO 3D .FICHERO YARD.IBM .POSGIRO ( 500 500 0 ) .CAMARAS ( 90 0 ) ]";
constexpr const char* kVisoresPatio = ".VISORES [ .ESC YARD .XYZ ( 500 500 0 ) ]";
