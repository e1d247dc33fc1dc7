// Shows the game's 16-bit picture in the window, scaled to whatever size that has.
#pragma once

#include <cstdint>

#include "utils/Tipos.h"

namespace plataforma {

// The size in game pixels; the user's window and desktop keep theirs.
bool PonModo(int ancho, int alto, bool completa);
Rect AreaUtil();

// 5-6-5 pixels, paso bytes a row. Does not wait for the screen's refresh.
void Presenta(const uint16_t* pixeles, int paso);

}  // namespace plataforma
