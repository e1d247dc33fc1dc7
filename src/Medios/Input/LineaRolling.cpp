#include "Medios/Input/LineaRolling.h"

#include "Base/utils/Numeros.h"

LineaRolling::LineaRolling(std::string_view texto) {
  constexpr std::string_view kBlancos = " \t";
  for (size_t i = texto.find_first_not_of(kBlancos); i != texto.npos;) {
    const size_t fin = texto.find_first_of(kBlancos, i);
    palabras.push_back(texto.substr(i, fin - i));
    i = texto.find_first_not_of(kBlancos, fin);
  }
}

int LineaRolling::Numero(size_t i) const { return EnteroDeTexto(Palabra(i)); }

std::string LineaRolling::Texto(std::string_view clave, std::initializer_list<int> numeros,
                                std::string_view fin) {
  std::string texto(clave);
  for (const int numero : numeros) texto.append(texto.empty() ? "" : " ").append(std::to_string(numero));
  return texto.append(fin);
}
