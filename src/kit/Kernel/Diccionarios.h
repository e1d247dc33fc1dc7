// Translates the game's texts by dictionaries: a line with the text, and behind it one with "=>" and the
// translation. Control characters are written (:0x0A:), and a line that begins with ";" is a comment.
#pragma once

#include <deque>

#include "kit/Kernel/PakArchive.h"

namespace kit {

constexpr std::string_view kFlecha = "=>";

// Takes a line off the front of a text, of 999 bytes at most, and answers it without its trailing blanks.
std::string_view TomaLinea(std::string_view& texto, std::string_view final);

// With its "=>" and its escapes; the text is compared without case.
std::optional<std::string> BuscaTraduccion(std::string_view diccionario, std::string_view escapado);
std::string Unescape(std::string_view texto);

class Diccionarios {
 public:
  static constexpr std::string_view kPrincipal = "VrelBrev2.dic";

  explicit Diccionarios(PakArchive& f) : ficheros(f) {}

  // With its "=>". The last fifty answers are remembered by their text alone, whichever dictionary gave them.
  std::optional<std::string> TranslateText(std::string_view texto, std::string_view diccionario = kPrincipal);
  // A text that has a double-byte character is its own translation.
  std::optional<std::string> TranslateOrMark(std::string_view texto,
                                             std::string_view diccionario = kPrincipal);

 private:
  std::string_view LoadDictionary(std::string_view nombre);  // empty when it is missing or there is no room

  struct Cargado {
    std::string nombre;
    std::string_view texto;
  };
  struct Recuerdo {
    std::string texto;
    std::optional<std::string> traduccion;
  };

  PakArchive& ficheros;
  std::vector<Cargado> cargados;
  size_t bytesCargados = 0;
  std::deque<Recuerdo> recuerdos;
};

}  // namespace kit
