/*
 * Tries the input as each of three kinds of font, and draws and measures one text with those that
 * load.
 */
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/FuenteColor.h"
#include "Medios/LibreriaGrafica/FuenteDoble.h"
#include "Medios/LibreriaGrafica/FuenteMono.h"
#include "Medios/LibreriaGrafica/Superficie.h"

template <class F>
static void Prueba(std::span<const uint8_t> fichero) {
  F fuente;
  if (!fuente.Lee(fichero)) return;
  constexpr std::string_view kTexto = "AB\nab\t905\xA4\xA2 \xFF\t9";
  Superficie superficie(40, 30);
  // Starting at -2 makes the text cross the left edge, and its bytes above 0x7F ask for glyphs
  // beyond ASCII.
  AreaDibujo(superficie).TextoFuente(fuente, -2, 8, 0xFFFF, kTexto);
  fuente.MideTexto(0, 0, kTexto);
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  Prueba<FuenteMono>({datos, cuantos});
  Prueba<FuenteColor>({datos, cuantos});
  Prueba<FuenteDoble>({datos, cuantos});
  return 0;
}
