#include "Base/utils/LectorNotacion.h"

#include <algorithm>
#include <cstring>

void LectorNotacion::SaltaComentario() {
  if (*actual == '#') {
    actual += std::strcspn(actual, "\r\n");
    return;
  }
  int abiertos = 0;
  do {
    if (actual[0] == '/' && actual[1] == '*') {
      ++abiertos;
      actual += 2;
    } else if (actual[0] == '*' && actual[1] == '/') {
      --abiertos;
      actual += 2;
    } else if (*actual) {
      ++actual;
    }
  } while (abiertos > 0 && *actual);
}

Token LectorNotacion::TomaEntreComillas() {
  const size_t largo = std::strcspn(actual + 1, "\"\r\n");
  if (actual[1 + largo] != '"') return Token::SinComillas;
  palabra = std::string_view(actual + 1, std::min(largo, kLetrasPorPalabra));
  actual += largo + 2;
  return Token::Valor;
}

bool LectorNotacion::TomaCrudo(std::string_view& crudo) {
  SaltaBlancos();
  token = actual;
  const char abre = *actual;
  if (abre == '(' || abre == '[') {
    const char cierra = abre == '(' ? ')' : ']';
    int abiertos = 0;
    do {
      if (!*actual) return false;
      abiertos += (*actual == abre) - (*actual == cierra);
      ++actual;
    } while (abiertos > 0);
  } else {
    actual += std::strcspn(actual, " \t\r\n");
  }
  crudo = std::string_view(token, static_cast<size_t>(actual - token));
  return true;
}

int LectorNotacion::Linea(const char* donde) const {
  return 1 + static_cast<int>(std::count(principio, donde, '\n'));
}
