// One ".ABI" file in memory: a skeletal model and all its animations. Every player of the model shares it.
#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

#include "Medios/EngineGrafico/Animacion/Animacion3d.h"
#include "Medios/EngineGrafico/GEModelo3d.h"

class GEDatosAnimacion3d {
 public:
  GEDatosAnimacion3d() = default;
  GEDatosAnimacion3d(const GEDatosAnimacion3d&) = delete;  // the animations point into it
  GEDatosAnimacion3d& operator=(const GEDatosAnimacion3d&) = delete;

  // In place of what was there. False, reported and left empty, when the file is missing or damaged.
  // reduceClaves saves memory with older files.
  bool Carga(std::string_view fichero, bool reduceClaves = false);
  bool Lee(std::span<const uint8_t> bytes, std::string_view nombre, bool reduceClaves = false);
  void Libera();

  bool Cargado() const { return cargado; }

  GEModelo3d modelo;
  TablaAnimaciones3d animaciones;

 private:
  std::vector<CanalAnimacion3d> canales;
  bool cargado = false;
};
