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
  const char* const desde = actual;
  int abiertos = 0;
  if (*desde == '(' || *desde == '[') {
    const Token abre = Toma(), cierra = abre == Token::AbreLista ? Token::CierraLista : Token::CierraRegistro;
    Token t = Token::Miembro;
    for (abiertos = 1; abiertos > 0 && t != Token::Fin; abiertos += (t == abre) - (t == cierra))
      if ((t = Toma()) == Token::SinComillas) ++actual;  // whoever reads the argument tells
  } else {
    if (*desde == '"') TomaEntreComillas();
    actual += std::strcspn(actual, " \t\r\n");
  }
  token = desde;
  crudo = std::string_view(desde, static_cast<size_t>(actual - desde));
  return abiertos == 0;
}

int LectorNotacion::Linea(const char* donde) const {
  return 1 + static_cast<int>(std::count(principio, donde, '\n'));
}
