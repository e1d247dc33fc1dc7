// The localisation kit's files: the input as a dictionary, as subtitles and their fonts, and as glyphs.
#include <cstdlib>

#include "kit/Kernel/Diccionarios.h"
#include "kit/Kernel/GlifoFnt.h"
#include "kit/Kernel/Subtitulos.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  const std::span bytes(datos, cuantos);
  if (const auto traduccion = kit::BuscaTraduccion(kit::ComoTexto(bytes), "AB")) kit::Unescape(*traduccion);

  kit::Subtitulos subtitulos(bytes, bytes);
  std::vector<uint16_t> frame(100 * 80);
  if (subtitulos.Start(kit::ComoTexto(bytes), "A.wav", 0)) subtitulos.Draw(frame, 100, 50);

  // Behind an index whose records all name it; its first byte is the encoding.
  if (bytes.empty()) return 0;
  std::vector<uint8_t> conIndice(32 + 45684);
  conIndice[0] = 0x20;
  conIndice[2] = bytes[0];
  conIndice.insert(conIndice.end(), bytes.begin() + 1, bytes.end());
  for (const auto fichero : {bytes, std::span<const uint8_t>(conIndice)})
    if (const auto g = kit::ReadFntGlyph(fichero, 0xA1A1); g && std::ssize(g->pixeles) != g->ancho * g->alto)
      std::abort();
  return 0;
}
