// A font whose glyphs take the text's colour: each of their pixels is nothing, half or full.
#pragma once

#include <vector>

#include "Medios/LibreriaGrafica/FuenteSimple.h"

class FuenteMono final : public FuenteSimple {
 public:
  // modo 1 draws, 3 blends half, 5 adds, any other subtracts.
  void PintaCaracter(const AreaDibujo& area, int x, int y, unsigned codigo, uint16_t color,
                     unsigned modo) const override;

 private:
  bool LeeDatos(std::span<const uint8_t> bloque) override;

  std::vector<uint8_t> pixeles;  // 0 nothing, 1 half, 2 full
};
