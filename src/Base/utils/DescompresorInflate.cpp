#include "Base/utils/DescompresorInflate.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cstring>

#include "Base/Plataforma/Memoria.h"
#include "Base/utils/Crc32.h"
#include "Base/utils/Deflate.h"

using namespace deflate;

namespace {

// No saved game comes near it; a damaged file must not fill the memory.
constexpr size_t kMaxDescomprimido = size_t{1} << 30;

// What a code stands for: a value in the high half, these marks, the bits of the code itself (bits 8 to 11)
// and all it takes from the stream, with the bits that follow it (bits 0 to 4).
using Entrada = uint32_t;
constexpr Entrada kLiteral = 1 << 12, kFin = 1 << 13, kSubtabla = 1 << 14, kInvalida = 1 << 15;

constexpr auto kEntradasSimbolos = [] {
  std::array<Entrada, kSimbolos> e{};
  for (Entrada i = 0; i < kFinBloque; ++i) e[i] = i << 16 | kLiteral;
  e[kFinBloque] = kFin;
  for (size_t i = kPrimeraRepeticion; i < e.size(); ++i)
    e[i] = Entrada{kTramosRepeticion[i - kPrimeraRepeticion].desde} << 16 |
           kTramosRepeticion[i - kPrimeraRepeticion].bits;
  return e;
}();
constexpr auto kEntradasDistancias = [] {
  std::array<Entrada, kDistancias> e{};
  for (size_t i = 0; i < e.size(); ++i)
    e[i] = Entrada{kTramosDistancia[i].desde} << 16 | kTramosDistancia[i].bits;
  return e;
}();
constexpr auto kEntradasLongitudes = [] {
  std::array<Entrada, kLongitudes> e{};
  for (Entrada i = 0; i < e.size(); ++i) e[i] = i << 16;
  return e;
}();

// Bits from the lowest to the highest of each byte. Reads on into kMargen bytes of zeros behind the end, for
// which Acabado must be asked before every second Rellena.
class Bits {
 public:
  static constexpr size_t kMargen = 24;

  explicit Bits(std::span<const uint8_t> bytes) : p(bytes.data()), fin(p + bytes.size()) {}

  // More was taken than there was.
  bool Acabado() const { return p > fin + 8; }
  // At least 56 bits are at hand afterwards.
  void Rellena() {
    uint64_t palabra;
    std::memcpy(&palabra, p, sizeof palabra);
    bits |= palabra << quedan;
    p += (63 - quedan) >> 3;
    quedan |= 56;
  }
  uint64_t Mira() const { return bits; }
  void Gasta(unsigned n) {
    bits >>= n;
    quedan -= n;
  }
  uint32_t Toma(unsigned n) {
    const uint32_t valor = static_cast<uint32_t>(bits & ((1u << n) - 1));
    Gasta(n);
    return valor;
  }
  // Takes a code and the bits that follow it.
  uint32_t TomaCodigo(Entrada e) {
    const unsigned todos = e & 31, codigo = e >> 8 & 15;
    const uint32_t valor = (e >> 16) + static_cast<uint32_t>((bits & ((uint64_t{1} << todos) - 1)) >> codigo);
    Gasta(todos);
    return valor;
  }
  bool Pasado() const { return p - quedan / 8 > fin; }

 private:
  const uint8_t *p, *fin;
  uint64_t bits = 0;
  unsigned quedan = 0;
};

// Finds a code by the stream's next bits: kBits of them lead to it, or to a second table for longer codes.
template <unsigned kBits, size_t kCodigos>
class Tabla {
 public:
  // False for lengths that no set of codes can have, and for those that leave codes unused; only a single
  // code may leave one.
  bool Construye(std::span<const uint8_t> longitudes, std::span<const Entrada> entradas) {
    std::array<uint16_t, kMaxLongitud + 2> hasta{};
    for (const uint8_t l : longitudes) ++hasta[l + 1];
    hasta[1] = 0;
    int libres = 1;
    unsigned maxima = 0;
    for (unsigned l = 1; l <= kMaxLongitud; ++l) {
      const int cuantos = hasta[l + 1];
      libres = 2 * libres - cuantos;
      if (libres < 0) return false;
      if (cuantos) maxima = l;
      hasta[l + 1] = static_cast<uint16_t>(hasta[l] + cuantos);
    }
    if (maxima == 0 || (libres > 0 && maxima > 1)) return false;
    if (libres > 0) tabla.fill(kInvalida);

    std::array<uint16_t, kCodigos> orden;
    const size_t cuantos = hasta[kMaxLongitud + 1];
    for (size_t i = 0; i < longitudes.size(); ++i)
      if (longitudes[i]) orden[hasta[longitudes[i]]++] = static_cast<uint16_t>(i);

    const unsigned bitsSubtabla = maxima > kBits ? maxima - kBits : 0;
    mascaraSubtabla = (1u << bitsSubtabla) - 1;
    size_t subtabla = 0, libre = kPrimeros;
    uint32_t codigo = 0, comienzo = ~0u;
    unsigned anterior = 0;
    for (size_t i = 0; i < cuantos; ++i) {
      const unsigned l = longitudes[orden[i]];
      codigo <<= l - anterior;
      anterior = l;
      const uint32_t bits = InvierteBits(codigo++, l);
      const Entrada e = entradas[orden[i]] + (l << 8) + l;
      if (l <= kBits) {
        for (size_t j = bits; j < kPrimeros; j += size_t{1} << l) tabla[j] = e;
        continue;
      }
      if (comienzo != bits % kPrimeros) {
        comienzo = bits % kPrimeros;
        subtabla = libre;
        libre += mascaraSubtabla + 1;
        tabla[comienzo] = static_cast<Entrada>(subtabla) << 16 | kSubtabla;
      }
      for (size_t j = bits >> kBits; j <= mascaraSubtabla; j += size_t{1} << (l - kBits))
        tabla[subtabla + j] = e;
    }
    return true;
  }

  Entrada Busca(uint64_t bits) const { return Segunda(Primera(bits), bits); }
  Entrada Primera(uint64_t bits) const { return tabla[bits % kPrimeros]; }
  Entrada Segunda(Entrada e, uint64_t bits) const {
    return e & kSubtabla ? tabla[(e >> 16) + (bits >> kBits & mascaraSubtabla)] : e;
  }

 private:
  static constexpr size_t kPrimeros = size_t{1} << kBits;
  // Every second table holds two codes or more.
  std::array<Entrada, kPrimeros + (kCodigos / 2 << (kMaxLongitud - kBits))> tabla;
  uint32_t mascaraSubtabla = 0;
};

// Copies in steps of 8 bytes, up to 7 past the end.
void Repite(uint8_t* a, size_t distancia, size_t n) {
  uint8_t* const fin = a + n;
  if (distancia < 8) {
    for (int i = 0; i < 8; ++i) a[i] = (a - distancia)[i];
    a += 8;
    distancia *= (7 + distancia) / distancia;
  }
  for (; a < fin; a += 8) std::memcpy(a, a - distancia, 8);
}

class Descifrador {
 public:
  explicit Descifrador(std::span<const uint8_t> comprimidos) : bits(comprimidos) {
    Crece(std::clamp<size_t>(comprimidos.size() * 4, 4096, kMaxDescomprimido));
  }

  // All blocks up to the last one; false when the data are damaged.
  bool Descifra() {
    for (bool ultimo = false; !ultimo;) {
      if (bits.Acabado()) return false;
      bits.Rellena();
      ultimo = bits.Toma(1);
      constexpr uint32_t kConCodigosPropios = 2;
      if (bits.Toma(2) != kConCodigosPropios || !LeeCodigos() || !LeeDatos()) return false;
    }
    return !bits.Pasado();
  }

  std::unique_ptr<uint8_t[]> datos;
  size_t escritos = 0;

 private:
  bool LeeCodigos() {
    const size_t cuantosSimbolos = bits.Toma(5) + 257, cuantasDistancias = bits.Toma(5) + 1;
    const size_t cuantasLongitudes = bits.Toma(4) + 4;
    if (cuantosSimbolos > kSimbolos || cuantasDistancias > kDistancias) return false;

    std::array<uint8_t, kLongitudes> deLongitudes{};
    for (size_t i = 0; i < cuantasLongitudes; ++i) {
      if (i % 16 == 0) bits.Rellena();
      deLongitudes[kOrdenLongitudes[i]] = static_cast<uint8_t>(bits.Toma(3));
    }
    if (!longitudes.Construye(deLongitudes, kEntradasLongitudes)) return false;

    std::array<uint8_t, kSimbolos + kDistancias> todas;
    const size_t cuantas = cuantosSimbolos + cuantasDistancias;
    for (size_t i = 0; i < cuantas;) {
      if (bits.Acabado()) return false;
      bits.Rellena();
      const Entrada e = longitudes.Busca(bits.Mira());
      if (e & kInvalida) return false;
      const uint32_t que = bits.TomaCodigo(e);
      if (que < kRepiteAnterior) {
        todas[i++] = static_cast<uint8_t>(que);
        continue;
      }
      const size_t veces = que == kRepiteAnterior ? 3 + bits.Toma(2)
                           : que == kCeros        ? 3 + bits.Toma(3)
                                                  : 11 + bits.Toma(7);
      if (veces > cuantas - i || (que == kRepiteAnterior && i == 0)) return false;
      std::fill_n(todas.begin() + i, veces, que == kRepiteAnterior ? todas[i - 1] : 0);
      i += veces;
    }
    const std::span<const uint8_t> codigos(todas);
    return simbolos.Construye(codigos.first(cuantosSimbolos), kEntradasSimbolos) &&
           distancias.Construye(codigos.subspan(cuantosSimbolos, cuantasDistancias), kEntradasDistancias);
  }

  // One turn writes up to kLiterales literals, then one more or a repetition, which is copied up to 7 bytes
  // too far.
  static constexpr int kLiterales = 3;
  static constexpr size_t kHueco = kLiterales + 1 + kMaxRepeticion + 7;

  bool LeeDatos() {
    Bits b = bits;  // a copy that the compiler can keep in registers
    uint8_t *principio = datos.get(), *p = principio + escritos, *lleno = principio + capacidad - kHueco;
    for (;;) {
      if (b.Acabado()) return false;
      if (p > lleno) {
        escritos = static_cast<size_t>(p - principio);
        if (!Crece(capacidad * 2)) return false;
        principio = datos.get(), p = principio + escritos, lleno = principio + capacidad - kHueco;
      }
      b.Rellena();
      Entrada e = simbolos.Primera(b.Mira());
      for (int i = 0; i < kLiterales && e & kLiteral; ++i) {
        *p++ = static_cast<uint8_t>(e >> 16);
        b.Gasta(e & 31);
        e = simbolos.Primera(b.Mira());
      }
      if (e & kLiteral) continue;
      if (e & (kSubtabla | kFin | kInvalida)) {
        e = simbolos.Segunda(e, b.Mira());
        if (e & kLiteral) {
          *p++ = static_cast<uint8_t>(e >> 16);
          b.Gasta(e & 31);
          continue;
        }
        if (e & (kFin | kInvalida)) {
          b.Gasta(e & 31);
          bits = b;
          escritos = static_cast<size_t>(p - principio);
          return e & kFin;
        }
      }
      b.Rellena();
      const size_t cuantos = b.TomaCodigo(e);
      e = distancias.Busca(b.Mira());
      const size_t distancia = b.TomaCodigo(e);
      if (e & kInvalida || distancia > static_cast<size_t>(p - principio)) return false;
      Repite(p, distancia, cuantos);
      p += cuantos;
    }
  }

  bool Crece(size_t nueva) {
    if (nueva > kMaxDescomprimido) return false;
    auto otros = plataforma::NuevoBloque(nueva);
    if (escritos) std::memcpy(otros.get(), datos.get(), escritos);
    datos = std::move(otros);
    capacidad = nueva;
    return true;
  }

  Bits bits;
  size_t capacidad = 0;
  Tabla<7, kLongitudes> longitudes;
  Tabla<11, kSimbolos> simbolos;
  Tabla<8, kDistancias> distancias;
};

}  // namespace

bool DescompresorInflate::Abre(Fichero& fichero) {
  Cierra();
  uint32_t crc;
  if (fichero.Lee(&crc, sizeof crc) != sizeof crc) return false;
  const int64_t quedan = fichero.Longitud() - fichero.Posicion();
  if (quedan < 0) return false;
  const size_t n = static_cast<size_t>(quedan);
  const auto comprimidos = plataforma::NuevoBloque(n + Bits::kMargen);
  if (fichero.Lee(comprimidos.get(), n) != n) return false;
  std::fill_n(comprimidos.get() + n, Bits::kMargen, 0);

  const auto descifrador = std::make_unique<Descifrador>(std::span(comprimidos.get(), n));
  if (!descifrador->Descifra() || ActualizaCrc(0, {descifrador->datos.get(), descifrador->escritos}) != crc)
    return false;
  datos = std::move(descifrador->datos);
  longitud = descifrador->escritos;
  return true;
}

size_t DescompresorInflate::Lee(void* destino, size_t n) {
  const size_t leidos = std::min(n, longitud - posicion);
  auto* p = static_cast<uint8_t*>(destino);
  std::copy_n(datos.get() + posicion, leidos, p);
  std::fill_n(p + leidos, n - leidos, 0);
  posicion += leidos;
  return leidos;
}
