// The water of a scenario, from its ".H2O" file: the meshes of every camera, their textures and colours.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "Medios/EngineGrafico/MallaAgua.h"
#include "Medios/LibreriaGrafica/PaletaGrafica.h"

class TransformacionColor;

class TablaAgua {
 public:
  // None, and reported, when the file is missing or its tables are damaged. Damaged meshes are left out.
  static std::optional<TablaAgua> Carga(std::string_view fichero);
  static std::optional<TablaAgua> LeeBytes(std::span<const uint8_t> bytes, std::string_view fichero);

  std::span<MallaAgua> Mallas(int camara);  // none for a camera that the file doesn't know

  // Names are compared on their first 8 characters.
  void PonVelocidad(int camara, std::string_view nombre, Punto2 velocidad);
  // The second row of every palette: the colours at night, in sepia...
  void PonLuz(const TransformacionColor& luz);

  // Makes a camera's water ready to be drawn at a moment, in plain or lit colours or in 256 given ones.
  void Prepara(int camara, uint32_t momento, bool conLuz, const uint16_t* colores = nullptr);

 private:
  static constexpr size_t kTexeles = 256 * 256;

  std::vector<uint8_t> texturas;  // one for each palette
  std::vector<PaletaGrafica> paletas;
  std::vector<std::vector<MallaAgua>> camaras;
};
