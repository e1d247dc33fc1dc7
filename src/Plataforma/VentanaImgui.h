// A small window of its own for the widgets of Dear ImGui.
#pragma once

#include <SDL.h>

namespace plataforma {

class VentanaImgui {
 public:
  explicit VentanaImgui(const char* titulo);
  ~VentanaImgui();
  VentanaImgui(const VentanaImgui&) = delete;
  VentanaImgui& operator=(const VentanaImgui&) = delete;

  explicit operator bool() const { return pintor != nullptr; }
  float Escala() const { return escala; }  // of the widgets, on a dense screen

  void Muestra(int ancho, int alto);  // widget area; centred
  bool Toma(const SDL_Event& e);      // false: not this window's event
  void Empieza();                     // widgets follow, in a panel as large as the window
  void Pinta();

 private:
  SDL_Window* ventana = nullptr;
  SDL_Renderer* pintor = nullptr;
  SDL_Texture* letras = nullptr;
  float escala = 1;
};

}  // namespace plataforma
