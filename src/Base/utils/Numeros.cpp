#include "Base/utils/Numeros.h"

#include <charconv>
#include <iterator>
#include <limits>

namespace {

constexpr bool EsDigito(char c) { return c >= '0' && c <= '9'; }

// Digits with or without a point, few enough that one division of exact numbers rounds as the full conversion
// would.
bool RealCorto(std::string_view texto, double& valor) {
  constexpr size_t kCifrasExactas = 15;
  static constexpr double kPotencias[] = {1e0, 1e1, 1e2,  1e3,  1e4,  1e5,  1e6,  1e7,
                                          1e8, 1e9, 1e10, 1e11, 1e12, 1e13, 1e14, 1e15};
  if (texto.size() > kCifrasExactas) return false;
  const char *p = texto.data(), *const fin = p + texto.size();
  int64_t cifras = 0;
  const auto tomaCifras = [&] {
    const char* const desde = p;
    for (; p != fin && EsDigito(*p); ++p) cifras = cifras * 10 + (*p - '0');
    return p - desde;
  };
  tomaCifras();
  if (p != fin && *p == '.') ++p;
  const ptrdiff_t decimales = tomaCifras();
  valor = static_cast<double>(cifras) / kPotencias[decimales];
  return p == fin;
}

// Removes leading blanks and the sign; true for a minus.
bool QuitaSigno(std::string_view& texto) {
  while (!texto.empty() && (texto[0] == ' ' || (texto[0] >= '\t' && texto[0] <= '\r')))
    texto.remove_prefix(1);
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
  if (RealCorto(texto, valor)) return menos ? -valor : valor;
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

std::string TextoDeReal(float valor, int decimales) {
  char cifras[64];
  return {cifras, std::to_chars(cifras, std::end(cifras), valor, std::chars_format::fixed, decimales).ptr};
}

std::string TextoId4(uint32_t id) {
  std::string texto;
  for (int i = 24; i >= 0; i -= 8) texto += static_cast<char>(id >> i);
  return texto;
}
