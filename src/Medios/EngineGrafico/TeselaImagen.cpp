#include "Medios/EngineGrafico/TeselaImagen.h"

#include <algorithm>
#include <cstring>

#include "Medios/LibreriaGrafica/Pixel565.h"
#include "Medios/LibreriaGrafica/TransformacionColor.h"

namespace {

constexpr size_t kBytesPresencia = 8, kBytesBloque = 56;

Rgb ColorYuv(int y, int cb, int cr) {
  const auto canal = [](int v) { return static_cast<uint8_t>(std::clamp(v >> 8, 0, 255)); };
  return {canal(256 * y + 358 * cr - 45875), canal(256 * y - 183 * cr - 87 * cb + 34667),
          canal(256 * y + 454 * cb - 58129)};
}

void DescomprimeBloque(const uint8_t* bytes, const uint16_t* colores, uint16_t* pixeles, size_t paso) {
  std::array<uint32_t, kBytesBloque / 4> palabras;
  std::memcpy(palabras.data(), bytes, kBytesBloque);

  // The hues are numbers of 10 bits in a row, which begin at the highest bit of the second word.
  std::array<const uint16_t*, 16> tonos;
  uint64_t bits = 0;
  int quedan = 0;
  size_t palabra = 1;
  for (size_t grupo = 0; grupo < tonos.size(); ++grupo) {
    if (quedan < 10) {
      bits = bits << 32 | palabras[palabra++];
      quedan += 32;
    }
    quedan -= 10;
    const size_t cuarto = grupo / 8 * 2 + grupo % 4 / 2;
    const size_t banco = palabras[0] >> (12 - 4 * cuarto) & 15;
    tonos[grupo] =
        colores + banco * ColoresTeselas::kPorBanco + (bits >> quedan & 1023) * ColoresTeselas::kPorTono;
  }

  for (size_t y = 0; y < 8; ++y, pixeles += paso)
    for (size_t x = 0; x < 8; ++x)
      pixeles[x] = tonos[y / 2 * 4 + x / 2][palabras[6 + y] >> (28 - 4 * x) & 15];
}

}  // namespace

ColoresTeselas::ColoresTeselas(std::span<const uint8_t, kBytesFichero> yuv, const TransformacionColor* luz) {
  colores.reserve(kColores);
  if (luz) iluminados.reserve(kColores);
  const auto cbs = yuv.subspan<256, 32>(), crs = yuv.subspan<288, 32>();
  for (size_t banco = 0; banco < 16; ++banco)
    for (const uint8_t cb : cbs)
      for (const uint8_t cr : crs)
        for (const uint8_t y : yuv.subspan(banco * 16, 16)) {
          const Rgb color = ColorYuv(y, cb, cr);
          colores.push_back(Color565(color));
          if (luz) iluminados.push_back(Color565(luz->Aplica(color, 1)));
        }
}

bool EstaVacia(const TeselaCodificada& tesela) {
  return std::all_of(tesela.begin(), tesela.begin() + kBytesPresencia,
                     [](uint8_t fila) { return fila == 0; });
}

void Descomprime(const TeselaCodificada& tesela, std::span<const uint16_t, ColoresTeselas::kColores> colores,
                 uint16_t* pixeles, size_t paso) {
  const uint8_t* bloque = tesela.data() + kBytesPresencia;
  for (size_t y = 0; y < kLadoTesela; y += 8)
    for (size_t x = 0; x < kLadoTesela; x += 8, bloque += kBytesBloque)
      DescomprimeBloque(bloque, colores.data(), pixeles + y * paso + x, paso);
}
