// The routines that a library from outside may take the place of, as the localisation kit does. The game
// knows no more of that than this: they are called like any others, and begin with some idle bytes.
#pragma once

#include <cstddef>
#include <cstdint>
#include <string_view>

#include "Base/utils/Tipos.h"

class AreaDibujo;
class Fichero;
class Fuente;
class GraficoRLE;
class Superficie;

#define BYTES_ENGANCHE 16
// On the definition. Weak, so that no caller is compiled with any knowledge of its body.
#define ENGANCHE [[gnu::weak, gnu::noinline, gnu::patchable_function_entry(BYTES_ENGANCHE)]]

namespace enganche {

Fichero* AbreWav(std::string_view nombre);  // null when it is missing
void CierraWav(Fichero* fichero);

bool PasaFrame(Superficie& trasera, Superficie& frontal);  // false: it was the same already

char LeeCaracter(std::string_view texto, size_t i);  // for a font of single bytes, to measure or draw it
size_t FinDePalabra(std::string_view texto);         // the first place where a line may break

// The character just read; and under that, the glyph of a font of one colour or the picture of one of
// several.
void PintaCaracter(const AreaDibujo& area, const Fuente& fuente, int x, int y, unsigned codigo,
                   uint16_t color, unsigned modo);
void PintaGlifo(const AreaDibujo& area, const Rect& sitio, const uint8_t* niveles, uint16_t color,
                unsigned modo);
void PintaLetra(const AreaDibujo& area, int x, int y, const GraficoRLE& letra, unsigned modo);

}  // namespace enganche
