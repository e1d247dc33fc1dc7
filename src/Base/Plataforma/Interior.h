// What the sources of the window, the screen and the boxes share. Nobody outside this folder includes it.
#pragma once

#include <SDL.h>

namespace plataforma {

bool IniciaVideo();  // starts SDL's video once, without a display if there is none
SDL_Window* VentanaSdl();
void Recibe(const SDL_Event& e);         // what SDL reports about the main window and the dialogs'
bool TomanDialogos(const SDL_Event& e);  // false: not an event of the dialogs' window
void SitioEnDialogo(int& x, int& y);     // a place on the front sheet, as one in that window
void AnotaPuntero(int x, int y);         // it stands still, but over another pixel of the game

bool AbrePantalla(SDL_Window* ventana);
void CierraPantalla();
void Repinta();                             // shows the last picture again
void AJuego(int& x, int& y, bool recorta);  // window coordinates to game pixels, or to the nearest one

int CodigoTecla(const SDL_Keysym& tecla);  // the virtual-key code, 0 for a key that has none

}  // namespace plataforma
