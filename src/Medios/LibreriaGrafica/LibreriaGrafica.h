// A graphics library: named pictures and the named palettes that colour them, from a ".GRL" file.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Medios/LibreriaGrafica/Grafico.h"
#include "Medios/LibreriaGrafica/PaletaGrafica.h"

// Its pictures and palettes live until it is loaded anew or ends. Names are compared without case, on their
// first 32 characters; of equal names the first counts.
class LibreriaGrafica {
 public:
  // False, and an empty library, when the file is missing or damaged; damage is reported.
  bool Carga(std::string_view fichero);
  // The name only serves the report.
  bool CargaBytes(std::span<const uint8_t> bytes, std::string_view fichero);
  // A library of one picture, from a JPEG file: 5-6-5 colours, or with a file of 256 colours (3 bytes each)
  // their indexes. A palette file that is missing counts as black.
  bool CargaImagen(std::string_view fichero, std::string_view nombre, std::string_view ficheroPaleta = {});
  void Libera() { *this = {}; }

  int NumGraficos() const { return static_cast<int>(graficos.size()); }
  Grafico* GetGrafico(int indice) const { return graficos[indice].get(); }
  Grafico* GraficoSiHay(int i) const { return i >= 0 && i < NumGraficos() ? GetGrafico(i) : nullptr; }
  int IndiceGrafico(std::string_view nombre) const { return Indice(nombresGraficos, nombre); }  // -1: none
  Grafico* BuscaGrafico(std::string_view nombre) const;                                         // null: none

  int NumPaletas() const { return static_cast<int>(paletas.size()); }
  PaletaGrafica& GetPaleta(int indice) { return paletas[indice]; }
  int IndicePaleta(std::string_view nombre) const { return Indice(nombresPaletas, nombre); }
  PaletaGrafica* BuscaPaleta(std::string_view nombre);

  // The first row of every palette gets its plain colours.
  void CalculaPaletas();

 private:
  static int Indice(const std::vector<std::string>& nombres, std::string_view nombre);
  const char* LeeTablas(std::span<const uint8_t> bytes);  // what is wrong, or null

  std::vector<std::string> nombresGraficos, nombresPaletas;
  std::vector<std::unique_ptr<Grafico>> graficos;
  std::vector<PaletaGrafica> paletas;
};
