// How texts are written, from DATA\FONTS\FONT.CFG: in one byte a character, or in two for oriental languages.
#pragma once

#include <cstddef>
#include <cstdint>
#include <string_view>

class ConfiguracionFuentes {
 public:
  void Inicia();  // without a file: one byte a character

  bool idiomaOriental = false;
  uint8_t espacioIdeograficoAlto = 0, espacioIdeograficoBajo = 0;  // the blank of two bytes
};

extern ConfiguracionFuentes* configuracionFuentes;

size_t LargoBlanco(std::string_view texto);  // the bytes of the blank with which it begins; 0 for none
