// Tells when a word has been typed, one character after the other.
#pragma once

#include <string>
#include <string_view>

class ComprobadorSecuenciaTeclas {
 public:
  explicit ComprobadorSecuenciaTeclas(std::string_view s) : secuencia(s) {}

  // True for the character that completes the word. A wrong one starts it anew.
  bool Tecla(char c) {
    if (secuencia.empty()) return false;
    if (c != secuencia[acertadas]) acertadas = 0;
    if (c == secuencia[acertadas]) ++acertadas;
    if (acertadas < secuencia.size()) return false;
    acertadas = 0;
    return true;
  }

 private:
  std::string secuencia;
  size_t acertadas = 0;
};
