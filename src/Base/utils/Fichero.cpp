#include "Base/utils/Fichero.h"

bool Fichero::LeeLinea(std::string& linea) {
  linea.clear();
  char c;
  if (Lee(&c, 1) == 0) return false;
  do {
    if (c == '\n') return true;
    if (c == '\r') {
      if (Lee(&c, 1) == 1 && c != '\n') Busca(-1, Desde::Posicion);
      return true;
    }
    linea += c;
  } while (Lee(&c, 1) == 1);
  return true;
}

void Fichero::EscribeLinea(std::string_view texto) {
  Escribe(texto.data(), texto.size());
  Escribe("\r\n", 2);
}
