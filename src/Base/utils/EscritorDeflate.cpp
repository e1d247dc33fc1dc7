#include "Base/utils/EscritorDeflate.h"

#include <algorithm>
#include <bit>
#include <cstring>

#include "Base/utils/CodigosHuffman.h"

using namespace deflate;

namespace {

constexpr auto kTramoDeLongitud = [] {
  std::array<uint8_t, kMaxRepeticion + 1> t{};
  for (size_t i = 0; i < kTramosRepeticion.size(); ++i)
    for (size_t l = kTramosRepeticion[i].desde; l < t.size(); ++l) t[l] = static_cast<uint8_t>(i);
  return t;
}();

size_t TramoDeDistancia(uint32_t distancia) {
  const uint32_t d = distancia - 1;
  if (d < 4) return d;
  const unsigned alto = static_cast<unsigned>(std::bit_width(d)) - 1;
  return 2 * alto + (d >> (alto - 1) & 1);
}

template <size_t kCodigos>
struct Codigos {
  std::array<uint8_t, kCodigos> longitudes;
  std::array<uint16_t, kCodigos> bits;
  size_t usados;

  Codigos(const std::array<uint32_t, kCodigos>& frecuencias, unsigned limite) {
    CalculaLongitudes(frecuencias, limite, longitudes);
    CalculaCodigos(longitudes, bits);
    usados = kCodigos;
    while (!longitudes[usados - 1]) --usados;
  }
};

}  // namespace

void EscritorDeflate::Pon(Repeticion r) {
  ++frecuencias[kPrimeraRepeticion + kTramoDeLongitud[r.longitud]];
  ++frecuenciasDistancias[TramoDeDistancia(r.distancia)];
  Anade(r.longitud << 16 | r.distancia);
}

bool EscritorDeflate::Termina() {
  EscribeBloque(true);
  EscribeBits(0, 7);
  Vacia();
  return !fallo;
}

void EscritorDeflate::EscribeBloque(bool ultimo) {
  // No symbol takes more than 6 bytes, nor does the head of a block take more than 500.
  const size_t hueco = escritos + simbolos.size() * 6 + 512;
  if (salida.size() < hueco) salida.resize(hueco);

  frecuencias[kFinBloque] = 1;
  const Codigos<kSimbolos> codigos(frecuencias, kMaxLongitud);
  const Codigos<kDistancias> distancias(frecuenciasDistancias, kMaxLongitud);
  const size_t cuantosSimbolos = std::max(codigos.usados, kPrimeraRepeticion);
  constexpr uint64_t kConCodigosPropios = 2;
  EscribeBits(ultimo, 1);
  EscribeBits(kConCodigosPropios, 2);
  EscribeBits(cuantosSimbolos - kPrimeraRepeticion, 5);
  EscribeBits(distancias.usados - 1, 5);
  std::array<uint8_t, kSimbolos + kDistancias> longitudes;
  const auto fin = std::copy_n(codigos.longitudes.begin(), cuantosSimbolos, longitudes.begin());
  EscribeLongitudes({longitudes.begin(), std::copy_n(distancias.longitudes.begin(), distancias.usados, fin)});

  for (const Simbolo simbolo : simbolos) {
    if (simbolo < kFinBloque) {
      EscribeBits(codigos.bits[simbolo], codigos.longitudes[simbolo]);
      continue;
    }
    const uint32_t longitud = simbolo >> 16, distancia = simbolo & 0xFFFF;
    const size_t l = kTramoDeLongitud[longitud], d = TramoDeDistancia(distancia);
    uint64_t valor = 0;
    unsigned cuantos = 0;
    const auto junta = [&](uint64_t trozo, unsigned n) {
      valor |= trozo << cuantos;
      cuantos += n;
    };
    junta(codigos.bits[kPrimeraRepeticion + l], codigos.longitudes[kPrimeraRepeticion + l]);
    junta(longitud - kTramosRepeticion[l].desde, kTramosRepeticion[l].bits);
    junta(distancias.bits[d], distancias.longitudes[d]);
    junta(distancia - kTramosDistancia[d].desde, kTramosDistancia[d].bits);
    EscribeBits(valor, cuantos);
  }
  EscribeBits(codigos.bits[kFinBloque], codigos.longitudes[kFinBloque]);

  simbolos.clear();
  frecuencias.fill(0);
  frecuenciasDistancias.fill(0);
  if (escritos > 65'536) Vacia();
}

// Runs of equal lengths are shortened, and the result has codes of its own.
void EscritorDeflate::EscribeLongitudes(std::span<const uint8_t> longitudes) {
  struct Paso {
    uint8_t simbolo, valor, bits;
  };
  std::array<Paso, kSimbolos + kDistancias> pasos;
  std::array<uint32_t, kLongitudes> frecuencias{};
  size_t n = 0;
  const auto anade = [&](size_t simbolo, size_t valor, uint8_t bits) {
    pasos[n++] = {static_cast<uint8_t>(simbolo), static_cast<uint8_t>(valor), bits};
    ++frecuencias[simbolo];
  };
  for (auto p = longitudes.begin(); p != longitudes.end();) {
    const uint8_t longitud = *p;
    const auto otra = std::find_if(p, longitudes.end(), [=](uint8_t l) { return l != longitud; });
    size_t quedan = static_cast<size_t>(otra - p);
    p = otra;
    if (longitud != 0) {
      anade(longitud, 0, 0);
      --quedan;
    }
    while (quedan >= 3) {
      const size_t veces = std::min<size_t>(quedan, longitud == 0 ? 138 : 6);
      if (longitud != 0)
        anade(kRepiteAnterior, veces - 3, 2);
      else if (veces <= 10)
        anade(kCeros, veces - 3, 3);
      else
        anade(kMuchosCeros, veces - 11, 7);
      quedan -= veces;
    }
    for (; quedan > 0; --quedan) anade(longitud, 0, 0);
  }

  const Codigos<kLongitudes> codigos(frecuencias, 7);
  size_t enviadas = kLongitudes;
  while (enviadas > 4 && !codigos.longitudes[kOrdenLongitudes[enviadas - 1]]) --enviadas;
  EscribeBits(enviadas - 4, 4);
  for (size_t i = 0; i < enviadas; ++i) EscribeBits(codigos.longitudes[kOrdenLongitudes[i]], 3);
  for (const Paso& paso : std::span(pasos).first(n)) {
    EscribeBits(codigos.bits[paso.simbolo], codigos.longitudes[paso.simbolo]);
    EscribeBits(paso.valor, paso.bits);
  }
}

// At most 56 bits.
void EscritorDeflate::EscribeBits(uint64_t valor, unsigned cuantos) {
  bits |= valor << cuantosBits;
  cuantosBits += cuantos;
  std::memcpy(salida.data() + escritos, &bits, sizeof bits);
  escritos += cuantosBits / 8;
  bits >>= cuantosBits & ~7u;
  cuantosBits &= 7;
}

void EscritorDeflate::Vacia() {
  if (fichero.Escribe(salida.data(), escritos) != escritos) fallo = true;
  escritos = 0;
}
