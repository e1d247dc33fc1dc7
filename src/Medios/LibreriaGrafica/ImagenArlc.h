// A layered picture of the menus: a background, and over it elements that are shown a frame at a time.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Base/utils/Tipos.h"
#include "Medios/LibreriaGrafica/GraficoPixels.h"
#include "Medios/LibreriaGrafica/GraficoRLE16.h"

class AreaDibujo;

// What an element shows when its frame lies outside its sprites.
enum class ModoFotograma { Tope, IdaYVuelta, Bucle };

struct ElementoArlc {
  std::string nombre;
  float x = 0, y = 0;  // in the picture
  float fotograma = 1;
  ModoFotograma modo = ModoFotograma::Tope;
  std::vector<GraficoRLE16> sprites;

  int IndiceFotograma() const;  // -1 without sprites
};

class ImagenArlc {
 public:
  // From the game's files or else from the installation medium. False, and an empty picture, when it is
  // missing or damaged; damage is reported.
  bool CargaPorNombre(std::string_view nombre);
  bool Carga(std::span<const uint8_t> bytes, std::string_view nombre);  // the name only serves the report
  void Libera() { *this = {}; }

  bool Cargada() const { return !fondo.Vacio(); }
  ElementoArlc* BuscaElemento(std::string_view nombre);  // whatever its case; null: none
  std::vector<ElementoArlc>& Elementos() { return elementos; }

  void Pinta(const AreaDibujo& area, Punto2 posicion) const;

 private:
  const char* Lee(std::span<const uint8_t> bytes);  // what is wrong, or null

  GraficoPixels fondo;
  std::vector<ElementoArlc> elementos;
};
