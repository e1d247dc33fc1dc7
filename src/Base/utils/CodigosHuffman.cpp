/*
 * Turns symbol frequencies into code lengths, and lengths into the codes themselves.
 * CalculaLongitudes builds a Huffman tree over the sorted leaves, counts how many codes have each
 * length, mends the counts to respect the limit and deals them out again. CalculaCodigos needs
 * just the lengths.
 */
#include "Base/utils/CodigosHuffman.h"

#include <algorithm>
#include <array>

#include "Base/utils/Deflate.h"

using namespace deflate;

void CalculaLongitudes(std::span<const uint32_t> frecuencias, unsigned limite,
                       std::span<uint8_t> longitudes) {
  struct Hoja {
    uint32_t frecuencia, simbolo;
  };
  std::array<Hoja, kSimbolos> hojas;
  size_t n = 0;
  for (uint32_t i = 0; i < frecuencias.size(); ++i)
    if (frecuencias[i]) hojas[n++] = {frecuencias[i], i};
  // Symbols that don't occur fill up to two leaves, since the tree below needs at least one joined
  // node.
  for (uint32_t i = 0; n < 2; ++i)
    if (!frecuencias[i]) hojas[n++] = {1, i};
  std::sort(hojas.begin(), hojas.begin() + n, [](const Hoja& a, const Hoja& b) {
    return a.frecuencia != b.frecuencia ? a.frecuencia < b.frecuencia : a.simbolo < b.simbolo;
  });

  // Join the two lightest nodes again and again. Leaves and joined nodes both come in order of weight.
  std::array<uint32_t, kSimbolos> peso, padreNodo, padreHoja;
  size_t hoja = 0, nodo = 0;
  for (size_t nuevo = 0; nuevo < n - 1; ++nuevo) {
    peso[nuevo] = 0;
    for (int hijo = 0; hijo < 2; ++hijo) {
      if (hoja < n && (nodo == nuevo || hojas[hoja].frecuencia <= peso[nodo])) {
        peso[nuevo] += hojas[hoja].frecuencia;
        padreHoja[hoja++] = static_cast<uint32_t>(nuevo);
      } else {
        peso[nuevo] += peso[nodo];
        padreNodo[nodo++] = static_cast<uint32_t>(nuevo);
      }
    }
  }

  // How many codes of each length; those beyond the limit are cut to it.
  std::array<uint32_t, kSimbolos> hondura;
  std::array<uint32_t, kMaxLongitud + 1> cuantos{};
  hondura[n - 2] = 0;
  // A parent has a higher index than its child, so going down from the root at n - 2 finds its
  // depth already set.
  for (size_t i = n - 2; i-- > 0;) hondura[i] = hondura[padreNodo[i]] + 1;
  for (size_t i = 0; i < n; ++i) ++cuantos[std::min(hondura[padreHoja[i]] + 1, limite)];

  // The cut codes take more room than there is: lengthen others, the longest first, until all fit.
  uint32_t ocupado = 0;
  for (unsigned l = 1; l <= limite; ++l) ocupado += cuantos[l] << (limite - l);
  // Each round frees one unit: a code of length l becomes two of l + 1, and one of them serves a
  // symbol taken from the limit. With limit 3, lengths 1, 2, 3, 3, 3 take 4 + 2 + 3 = 9 of 8 units
  // and become 1, 3, 3, 3, 3.
  for (; ocupado > 1u << limite; --ocupado) {
    unsigned l = limite - 1;
    while (!cuantos[l]) --l;
    --cuantos[l];
    cuantos[l + 1] += 2;
    --cuantos[limite];
  }

  std::fill(longitudes.begin(), longitudes.end(), 0);
  // The leaves are sorted by rising frequency, so the rarest get the longest codes.
  for (unsigned l = limite, i = 0; l > 0; --l)
    for (uint32_t j = 0; j < cuantos[l]; ++j) longitudes[hojas[i++].simbolo] = static_cast<uint8_t>(l);
}

void CalculaCodigos(std::span<const uint8_t> longitudes, std::span<uint16_t> codigos) {
  std::array<uint32_t, kMaxLongitud + 2> siguiente{};
  for (const uint8_t l : longitudes) ++siguiente[l + 1];
  siguiente[1] = 0;
  // Lengths 1, 2, 2 give first codes 0 and (0 + 1) << 1 = 2, hence 0, 10 and 11 before the bits
  // are turned round.
  for (unsigned l = 1; l <= kMaxLongitud; ++l) siguiente[l + 1] = (siguiente[l] + siguiente[l + 1]) << 1;
  for (size_t i = 0; i < longitudes.size(); ++i)
    if (longitudes[i])
      codigos[i] = static_cast<uint16_t>(InvierteBits(siguiente[longitudes[i]]++, longitudes[i]));
}
