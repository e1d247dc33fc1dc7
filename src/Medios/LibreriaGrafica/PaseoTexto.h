// Walks a text piece by piece: characters, colour codes and line feeds. Measuring and drawing share it.
#pragma once

#include <cstdint>
#include <string_view>

class Fuente;

class PaseoTexto {
 public:
  // Without a font every byte is a character of its own, in the case it has.
  explicit PaseoTexto(std::string_view t, const Fuente* f = nullptr) : entero(t), texto(t), fuente(f) {}

  enum class Pieza { Caracter, Linea, Color };
  // False at the end, which also a code cut short is.
  bool Siguiente();

  Pieza pieza = Pieza::Caracter;
  unsigned codigo = 0;  // the character; lead byte x 256 + trail byte for one of two bytes
  uint16_t color = 0;   // 5-6-5, from the last colour code

 private:
  std::string_view entero, texto;  // and what is left of it
  const Fuente* fuente;
};
