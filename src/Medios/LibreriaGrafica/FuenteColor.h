// A font whose glyphs are small pictures with colours of their own.
#pragma once

#include <vector>

#include "Medios/LibreriaGrafica/FuenteSimple.h"
#include "Medios/LibreriaGrafica/GraficoRLE.h"
#include "Medios/LibreriaGrafica/PaletaGrafica.h"

class FuenteColor final : public FuenteSimple {
 public:
  // The text's colour doesn't count. modo is that of pictures; 0x10 in it draws the brighter colours.
  void PintaCaracter(const AreaDibujo& area, int x, int y, unsigned codigo, uint16_t color,
                     unsigned modo) const override;
  void CuelgaDeY() override;

 private:
  bool LeeDatos(std::span<const uint8_t> bloque) override;

  std::vector<GraficoRLE> graficos;  // one a glyph
  PaletaGrafica paleta;              // row 0 plain, row 1 brighter
};
