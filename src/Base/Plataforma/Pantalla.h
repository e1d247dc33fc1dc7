// Shows the game's 16-bit picture in the window, scaled to whatever size that has.
#pragma once

#include <cstddef>
#include <cstdint>

namespace plataforma {

// The size of the picture. The window opens with the first mode; from then on its size is the user's.
bool PonModo(int ancho, int alto, bool completa);

// 5-6-5 pixels, paso of them from row to row. Does not wait for the screen's refresh.
void Presenta(const uint16_t* pixeles, int paso);

// A game pixel as the place that it has in the window now.
void AVentana(int& x, int& y);

// Moves the window so that it starts inside the desktop's work area.
void AjustaVentana();

// n pixels of 5-6-5 as opaque ones of 8 bits a channel.
void Amplia565(uint32_t* destino, const uint16_t* fuente, size_t n);

}  // namespace plataforma
