// The sample's person, for tests that need a model that moves.
#pragma once

#include <fstream>
#include <iterator>
#include <memory>
#include <string>
#include <vector>

#include "Medios/EngineGrafico/Animacion/GEDatosAnimacion3d.h"
#include "comun/Carpetas.h"

// Null when the sample doesn't read.
inline std::shared_ptr<GEDatosAnimacion3d> Persona(const std::string& quien = "PERSONA") {
  std::ifstream f(CarpetaMuestra() + "DATA/ANIMS/ABI/" + quien + ".ABI", std::ios::binary);
  const std::vector<uint8_t> bytes{std::istreambuf_iterator<char>(f), {}};
  auto datos = std::make_shared<GEDatosAnimacion3d>();
  return datos->Lee(bytes, quien) ? datos : nullptr;
}
