#include "utils/Numeros.h"

#include <charconv>
#include <limits>

namespace {

constexpr bool EsDigito(char c) { return c >= '0' && c <= '9'; }

// Removes leading blanks and the sign; true for a minus.
bool QuitaSigno(std::string_view& texto) {
  const size_t primero = texto.find_first_not_of(" \t\n\v\f\r");
  texto.remove_prefix(primero == texto.npos ? texto.size() : primero);
  const bool menos = texto.starts_with('-');
  if (menos || texto.starts_with('+')) texto.remove_prefix(1);
  return menos;
}

}  // namespace

double RealDeTexto(std::string_view texto) {
  const bool menos = QuitaSigno(texto);
  // from_chars would also read "inf", "nan" and a second sign.
  if (texto.empty() || !(EsDigito(texto[0]) || texto[0] == '.')) return 0;
  double valor = 0;
  const auto [fin, error] = std::from_chars(texto.data(), texto.data() + texto.size(), valor);
  if (error == std::errc::result_out_of_range) {
    const bool diminuto = std::string_view(texto.data(), fin).find('-') != texto.npos;
    valor = diminuto ? 0 : std::numeric_limits<double>::infinity();
  }
  return menos ? -valor : valor;
}

int32_t EnteroDeTexto(std::string_view texto) {
  const bool menos = QuitaSigno(texto);
  uint32_t valor = 0;
  for (const char c : texto) {
    if (!EsDigito(c)) break;
    valor = valor * 10 + static_cast<uint32_t>(c - '0');
  }
  return static_cast<int32_t>(menos ? 0 - valor : valor);
}
