// Targa pictures: uncompressed, or 256 colours in runs.
#include <algorithm>

#include "Base/utils/LectorBytes.h"
#include "Medios/LibreriaGrafica/Imagen.h"

namespace {

// 15 and 16 bits are read alike, five bits a channel with red highest and the top bit ignored:
// 0x7C00 gives {248, 0, 0}. Longer colours lie as blue, green, red, and a fourth byte is dropped.
Rgb LeeColor(LectorBytes& lector, int bits) {
  if (bits <= 16) {
    const uint16_t v = lector.U16();
    const auto canal = [v](int desde) { return static_cast<uint8_t>((v >> desde & 31) << 3); };
    return {canal(10), canal(5), canal(0)};
  }
  const uint8_t b = lector.U8(), g = lector.U8(), r = lector.U8();
  if (bits == 32) lector.U8();
  return {r, g, b};
}

// A packet is a count and one byte to repeat, or a count and that many bytes.
bool LeePaquetes(LectorBytes& lector, std::span<uint8_t> pixeles) {
  // Control 0x83 repeats the next byte four times, 0x03 copies the next four. A packet that
  // reaches past the picture is cut to what still fits.
  while (!pixeles.empty()) {
    const int control = lector.U8();
    const size_t n = (control & 0x7F) + 1u, caben = std::min(n, pixeles.size());
    if (control & 0x80) {
      std::fill_n(pixeles.begin(), caben, lector.U8());
    } else {
      // Takes the whole packet even when less fits, and copies no more than was really there.
      const auto bytes = lector.Toma(n);
      std::copy_n(bytes.begin(), std::min(caben, bytes.size()), pixeles.begin());
    }
    if (lector.Fallo()) return false;
    pixeles = pixeles.subspan(caben);
  }
  return true;
}

}  // namespace

std::optional<Imagen> LeeTarga(std::span<const uint8_t> fichero) {
  // The length is given so that the closing zero counts as the eighteenth character.
  constexpr std::string_view kFirma("TRUEVISION-XFILE.\0", 18);
  if (fichero.size() < 18 + 26 || !std::equal(kFirma.begin(), kFirma.end(), fichero.end() - 18,
                                              [](char a, uint8_t b) { return uint8_t(a) == b; }))
    return std::nullopt;

  LectorBytes lector(fichero);
  const int largoNombre = lector.U8();
  const bool conColores = lector.U8() == 1;
  const int tipo = lector.U8();
  const unsigned primero = lector.U16(), colores = lector.U16();
  const int bitsColor = lector.U8();
  lector.Toma(4);  // position
  const int ancho = lector.U16(), alto = lector.U16(), bits = lector.U8();
  const bool desdeArriba = lector.U8() & 0x20;
  const bool enTramos = tipo == 9 && bits == 8;
  Imagen imagen;
  // The depth is rounded up to whole bytes, so 15 bits are kept as 16. Pixels of 8 bits or fewer
  // are indexes and need a colour table.
  if (!(tipo == 1 || tipo == 2 || enTramos) || bits == 0 || bits > 32 || (bits <= 8 && !conColores) ||
      !imagen.Crea(ancho, alto, (bits + 7) / 8 * 8))
    return std::nullopt;

  // The name lies between the header and the colours.
  lector.Toma(largoNombre);
  if (conColores) {
    if (bitsColor != 15 && bitsColor != 16 && bitsColor != 24 && bitsColor != 32) return std::nullopt;
    // Entries past 255 are read but not kept, since the pixels follow the last of them.
    for (unsigned i = primero; i < primero + colores; ++i) {
      const Rgb color = LeeColor(lector, bitsColor);
      if (i < 256) imagen.paleta[i] = color;
    }
  }
  if (enTramos) {
    if (!LeePaquetes(lector, imagen.pixeles)) return std::nullopt;
  } else {
    const auto bytes = lector.Toma(imagen.pixeles.size());
    std::copy(bytes.begin(), bytes.end(), imagen.pixeles.begin());
  }
  if (lector.Fallo()) return std::nullopt;
  // Rows are stored from the bottom up unless the flag is set. With five rows, 0 and 4 are
  // swapped, then 1 and 3, and the middle one stays.
  if (!desdeArriba) {
    const size_t fila = imagen.pixeles.size() / alto;
    for (int y = 0; y < alto / 2; ++y)
      std::swap_ranges(imagen.Fila(y), imagen.Fila(y) + fila, imagen.Fila(alto - 1 - y));
  }
  return imagen;
}
