// The world's cache of model files: each is loaded once in a mission, however its name is spelt.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "Medios/EngineGrafico/Animacion/GEAnimador3d.h"

class GestorDatosAnimacion3d {
 public:
  // The folder the names are relative to, for example "DATA\ANIMS\ABI\".
  explicit GestorDatosAnimacion3d(std::string_view carpeta, bool reduceClaves = false);

  // Never null: a file that can't be used gives a model without parts and animations, and isn't tried again.
  std::shared_ptr<GEDatosAnimacion3d> BuscaOCarga(std::string_view fichero, bool conNormales = false);
  std::unique_ptr<GEAnimador3d> CreaAnimador(std::string_view fichero);

 private:
  std::string carpeta;
  bool reduceClaves;
  std::map<std::string, std::shared_ptr<GEDatosAnimacion3d>> datos;  // by names in upper case
};
