#include "Jugador/Aplicacion/FuentesAplicacion.h"

#include <string>

void FuentesAplicacion::Carga(bool idiomaOriental) {
  *this = {};
  fuente8 = Anade("FONT_8.FNM");
  fuente6 = Anade("FONT_6.FNM");
  if (idiomaOriental) {
    fuente26 = fuente26b = fuenteColor19 = Anade("FONT.BFT");
    Fuente* pequena = Anade("FONT.BFT");
    pequena->PonTamano(16);
    fuente14 = fuenteLibreta = fuenteColor12 = fuenteChat = pequena;
  } else {
    fuente14 = Anade("FONT_14.FNM");
    fuente26 = fuente26b = Anade("FONT_26.FNM");
    fuenteLibreta = Anade("FONT_8_LIBRETA.FNM");
    fuenteColor12 = Anade("FONT_12_COLOR.FNC");
    fuenteColor19 = Anade("FONT_19_COLOR.FNC");
    fuenteChat = Anade("FONT_CHAT.FNM");
  }
  for (const auto& fuente : fuentes) fuente->CuelgaDeY();  // as menus and panels reckon with
}

Fuente* FuentesAplicacion::Anade(std::string_view fichero) {
  return fuentes.emplace_back(Fuente::Crea("DATA\\FONTS\\" + std::string(fichero))).get();
}
