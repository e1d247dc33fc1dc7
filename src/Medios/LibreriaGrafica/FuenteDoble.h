// A font of double-byte characters for oriental languages. All such fonts share the glyphs of the first one
// read.
#pragma once

#include <memory>

#include "Medios/LibreriaGrafica/Fuente.h"

class FuenteDoble final : public Fuente {
 public:
  // Takes over the glyphs of a font that is already there; false when there is none.
  bool TomaComunes();

  bool Lee(std::span<const uint8_t> bytes) override;
  bool EsByteInicial(uint8_t c) const override;
  Glifo GetGlifo(unsigned codigo) const override;
  void PintaCaracter(const AreaDibujo& area, int x, int y, unsigned codigo, uint16_t color,
                     unsigned modo) const override;
  void CuelgaDeY() override { baseComun = 0; }

 private:
  struct Tablas;
  bool AMitad() const { return altoLinea < 32; }

  std::shared_ptr<const Tablas> tablas;
  static std::weak_ptr<const Tablas> comunes;
};
