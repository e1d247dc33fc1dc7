#include "kit/Kernel/GlifoFnt.h"

#include "Base/utils/LectorBytes.h"
#include "kit/Kit.h"

namespace kit {

namespace {

constexpr size_t kCabecera = 32, kPaleta = 256 * 4, kRegistro = 6, kPorFila = 94;
constexpr size_t kIndiceEntero = 81 * kPorFila * kRegistro;
constexpr uint8_t kConCabecera = 0x20;
enum Codificacion : uint8_t { kCobertura = 1, kTramos, kBits };

// The rows AA to AF, and those from F8 on, have no characters.
std::optional<size_t> NumeroRegistro(uint16_t codigo) {
  const size_t fila = codigo & 0xFF, columna = codigo >> 8;
  if (!EsMitad(static_cast<char>(fila)) || !EsMitad(static_cast<char>(columna))) return std::nullopt;
  if ((fila > 0xA9 && fila < 0xB0) || fila > 0xF7) return std::nullopt;
  return (fila - (fila < 0xB0 ? 0xA1 : 0xA7)) * kPorFila + columna - 0xA1;
}

void LeeCobertura(std::span<const uint8_t> datos, std::vector<uint8_t>& pixeles) {
  for (const uint8_t b : datos)
    if (b & 0x40)
      pixeles.resize(pixeles.size() + (b & 0x3F));
    else
      pixeles.push_back(static_cast<uint8_t>(b * 4));
}

void LeeTramos(LectorBytes datos, std::vector<uint8_t>& pixeles) {
  while (datos.Restan() > 0) {
    const size_t veces = datos.U8();
    const uint8_t b = datos.U8();
    if (veces > 0) pixeles.resize(pixeles.size() + veces, b);
    for (size_t i = 0; veces == 0 && i < b; ++i) pixeles.push_back(datos.U8());
  }
}

void LeeBits(LectorBytes& lector, GlifoFnt& g) {
  for (int y = 0; y < g.alto; ++y) {
    const auto fila = lector.Toma(static_cast<size_t>(g.ancho - 1) / 8 + 1);
    for (size_t x = 0; x < static_cast<size_t>(g.ancho) && !fila.empty(); ++x)
      g.pixeles.push_back(fila[x / 8] & 0x80 >> x % 8 ? 255 : 0);
  }
}

}  // namespace

std::optional<GlifoFnt> ReadFntGlyph(std::span<const uint8_t> fichero, uint16_t codigo) {
  const auto registro = NumeroRegistro(codigo);
  if (!registro || fichero.size() < kCabecera) return std::nullopt;
  LectorBytes lector(fichero);
  const bool conCabecera = fichero[0] == kConCabecera;
  lector.Ve(conCabecera ? kCabecera : 0);
  const auto paleta = lector.Toma(conCabecera && fichero[1] ? kPaleta : 0);
  const size_t indice = lector.Posicion();
  lector.Ve(conCabecera ? 2 : kIndiceEntero + 2);
  const uint8_t codificacion = lector.U8();
  lector.Ve(indice + *registro * kRegistro + 2);
  lector.Ve(indice + kIndiceEntero + lector.U32());

  const size_t cuenta = lector.U16();
  GlifoFnt glifo;
  glifo.ancho = lector.U8();
  glifo.alto = lector.U8();
  switch (codificacion) {
    case kCobertura: LeeCobertura(lector.Toma(cuenta), glifo.pixeles); break;
    case kTramos:
      LeeTramos(LectorBytes(lector.Toma(cuenta)), glifo.pixeles);
      glifo.paleta = paleta;
      break;
    case kBits:
      if (glifo.ancho > 0) LeeBits(lector, glifo);
      break;
    default: return std::nullopt;
  }
  if (lector.Fallo()) return std::nullopt;
  glifo.pixeles.resize(static_cast<size_t>(glifo.ancho * glifo.alto));
  return glifo;
}

}  // namespace kit
