// Windows bitmaps: uncompressed at any depth, and run-length ones of 16 and 256 colours.
#include <algorithm>
#include <cstdlib>

#include "Base/utils/LectorBytes.h"
#include "Medios/LibreriaGrafica/Imagen.h"

namespace {

enum Compresion : uint32_t { kSinComprimir = 0, kRle8 = 1, kRle4 = 2 };

// Where the file's next row goes: most files begin with the lowest one.
struct OrdenFilas {
  int alto;
  bool desdeArriba;
  // Of 5 rows stored from the bottom up, the file's row 0 goes to row 4.
  int operator()(int fila) const { return desdeArriba ? fila : alto - 1 - fila; }
};

bool LeeFilas(LectorBytes& lector, Imagen& imagen, int bits, OrdenFilas orden) {
  // Rows fill up to a multiple of 4 bytes: 5 pixels of 24 bits are 15 bytes, stored as 16.
  const size_t bytes = (static_cast<size_t>(imagen.ancho) * bits + 31) / 32 * 4;
  // The added 1 lets the last row be incomplete here; whether its pixels are all there is tested
  // in the loop.
  if (lector.Restan() / bytes + 1 < static_cast<size_t>(imagen.alto)) return false;
  for (int i = 0; i < imagen.alto; ++i) {
    // The last row's padding may be missing.
    const auto fila = lector.Toma(std::min(bytes, lector.Restan()));
    uint8_t* destino = imagen.Fila(orden(i));
    if (bits >= 8) {
      const size_t utiles = static_cast<size_t>(imagen.ancho) * (imagen.bits / 8);
      if (fila.size() < utiles) return false;
      std::copy_n(fila.begin(), utiles, destino);
    } else {
      if (fila.size() * 8 < static_cast<size_t>(imagen.ancho) * bits) return false;
      // The leftmost pixel sits in the highest bits. With 1 bit, pixel 10 is in byte 1, shifted
      // down by 8 - 1 - 2 = 5.
      for (int x = 0; x < imagen.ancho; ++x)
        destino[x] = fila[x * bits / 8] >> (8 - bits - x * bits % 8) & ((1 << bits) - 1);
    }
  }
  return true;
}

// Pairs of count and value; a count of 0 leads in a mark or a stretch of single pixels. Nothing leaves its
// row.
bool LeeTramos(LectorBytes& lector, Imagen& imagen, bool cuatroBits, OrdenFilas orden) {
  int x = 0, y = 0;
  const auto pon = [&](uint8_t pixel) {
    // Pixels past the width are dropped and x stays there, so a run that is too long never reaches
    // the next row.
    if (x < imagen.ancho) imagen.Fila(orden(y))[x++] = pixel;
  };
  // The i-th pixel that a byte stands for.
  const auto parte = [&](uint8_t v, int i) -> uint8_t { return !cuatroBits ? v : i % 2 ? v & 15 : v >> 4; };
  while (y < imagen.alto) {
    const int n = lector.U8();
    const uint8_t v = lector.U8();
    if (lector.Fallo()) return false;
    if (n > 0) {
      // With four bits the two halves of the value take turns: count 5 and value 0x3A give 3, 10,
      // 3, 10, 3.
      for (int i = 0; i < n; ++i) pon(parte(v, i));
    } else if (v == 0) {
      x = 0;
      ++y;
    } else if (v == 1) {
      // An early end is no damage: what wasn't painted keeps the 0 from Crea.
      return true;
    } else if (v == 2) {
      x = std::min(x + lector.U8(), imagen.ancho);
      // y may now lie below the picture; the loop's condition then ends it before another pixel is
      // set.
      y += lector.U8();
    } else {
      const auto bytes = lector.Toma(cuatroBits ? (v + 1u) / 2 : v);
      if (lector.Fallo()) return false;
      for (int i = 0; i < v; ++i) pon(parte(bytes[cuatroBits ? i / 2 : i], i));
      // Stretches are padded to an even number of bytes: 5 pixels of four bits take 3 bytes and
      // one more.
      lector.Toma(bytes.size() % 2);
    }
  }
  return true;
}

}  // namespace

std::optional<Imagen> LeeBMP(std::span<const uint8_t> fichero) {
  LectorBytes lector(fichero);
  if (lector.Texto(2) != "BM") return std::nullopt;
  lector.Ve(10);
  const uint32_t sitioPixeles = lector.U32(), tamCabecera = lector.U32();
  const int32_t ancho = lector.I32(), alto = lector.I32();
  lector.U16();  // planes
  const int bits = lector.U16();
  const uint32_t compresion = lector.U32();
  lector.Toma(12);  // size and resolution
  const uint32_t usados = lector.U32();
  Imagen imagen;
  // A negative height means rows from the top down. INT32_MIN is refused because std::abs can't
  // give its positive value.
  if (lector.Fallo() || tamCabecera < 40 || alto == INT32_MIN) return std::nullopt;
  const bool conocida = compresion == kSinComprimir
                            ? bits == 1 || bits == 4 || bits == 8 || bits == 16 || bits == 24 || bits == 32
                            : (compresion == kRle8 && bits == 8) || (compresion == kRle4 && bits == 4);
  // Pixels of 1 and 4 bits are unpacked to a byte each, so the picture has at least 8 bits.
  if (!conocida || !imagen.Crea(ancho, std::abs(alto), std::max(bits, 8))) return std::nullopt;

  if (bits <= 8) {
    // The palette follows the file header of 14 bytes and the information header, whose size
    // varies.
    lector.Ve(14 + size_t{tamCabecera});
    // A count of 0 means all colours of the depth, 16 for four bits. The limit of 256 is the size
    // of paleta.
    for (uint32_t i = 0; i < std::min(usados ? usados : 1u << bits, 256u); ++i) {
      const uint32_t bgr = lector.U32();
      imagen.paleta[i] = {static_cast<uint8_t>(bgr >> 16), static_cast<uint8_t>(bgr >> 8),
                          static_cast<uint8_t>(bgr)};
    }
  }
  lector.Ve(sitioPixeles);
  const OrdenFilas orden{imagen.alto, alto < 0};
  const bool entera = !lector.Fallo() &&
                      (compresion == kSinComprimir ? LeeFilas(lector, imagen, bits, orden)
                                                   : LeeTramos(lector, imagen, compresion == kRle4, orden));
  return entera ? std::optional(std::move(imagen)) : std::nullopt;
}
