// A window that the game waits for: a message box, a file chooser.
#pragma once

#include "Base/Plataforma/VentanaImgui.h"

namespace plataforma {

class VentanaModal {
 public:
  explicit VentanaModal(const char* titulo) : ventana(titulo) {}

  explicit operator bool() const { return static_cast<bool>(ventana); }
  float Escala() const { return ventana.Escala(); }
  bool Pulsada(SDL_Scancode tecla) const { return ventana.Pulsada(tecla); }

  // Waits a moment for what happens; then widgets follow. False, and none do: the person closed the window,
  // or the system asks the program to end.
  bool Empieza();
  void Pinta(float ancho, float alto);  // the size with which it comes up

 private:
  // Meanwhile the mouse is free.
  class Interrupcion {
   public:
    Interrupcion();
    ~Interrupcion();

   private:
    SDL_bool relativo;
    int cursor;
  };

  Interrupcion interrupcion;
  VentanaImgui ventana;
  bool mostrada = false;
};

}  // namespace plataforma
