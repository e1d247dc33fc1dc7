// What the two kinds of font with one byte a character share: the file's head and the glyph records.
#pragma once

#include <array>
#include <vector>

#include "Medios/LibreriaGrafica/Fuente.h"

class FuenteSimple : public Fuente {
 public:
  FuenteSimple() { mapa.fill(kSinGlifo); }

  bool Lee(std::span<const uint8_t> bytes) final;
  Glifo GetGlifo(unsigned codigo) const final;
  void CuelgaDeY() override;

 protected:
  struct Registro : Glifo {
    bool presente = false;  // it has an image, not only a width
    uint32_t sitio = 0;     // of the image in the data block
  };

  // Takes the images from the file's data block; those that leave it become absent.
  virtual bool LeeDatos(std::span<const uint8_t> bloque) = 0;

  // The character's index in glifos when it has an image, else -1.
  int IndiceVisible(unsigned codigo) const;

  std::vector<Registro> glifos;

 private:
  static constexpr uint8_t kSinGlifo = 255;
  bool LeeFichero(std::span<const uint8_t> bytes);

  std::array<uint8_t, 256> mapa;  // character to glyph
};
