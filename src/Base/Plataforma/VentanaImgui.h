// A small window of its own for the widgets of Dear ImGui.
#pragma once

#include <SDL.h>

#include <cstdint>
#include <vector>

struct ImGuiContext;

namespace plataforma {

class VentanaImgui {
 public:
  enum class Trato { Modal, Encima };  // the main window waits for it; it stays over the main window
  explicit VentanaImgui(const char* titulo, Trato trato = Trato::Modal);
  ~VentanaImgui();
  VentanaImgui(const VentanaImgui&) = delete;
  VentanaImgui& operator=(const VentanaImgui&) = delete;

  explicit operator bool() const { return pintor != nullptr; }
  bool TieneRaton() const { return raton.x >= 0; }
  bool Pulsada(SDL_Scancode tecla) const;  // since the last frame; held, it counts once
  float Escala() const { return escala; }  // of the widgets, on a dense screen

  void Muestra(int ancho, int alto);  // widget area, as much as the screen has room for; centred
  bool Toma(const SDL_Event& e);      // false: not this window's event
  void Empieza();                     // widgets follow, in a panel as large as the window
  void Pinta();

 private:
  void AnotaRaton(const SDL_Event& e);

  SDL_Window* ventana = nullptr;
  SDL_Renderer* pintor = nullptr;
  SDL_Texture* letras = nullptr;
  ImGuiContext* contexto = nullptr;
  float escala = 1;

  struct Raton {
    int x = -1, y = -1;
    uint32_t abajo = 0, pulsados = 0;  // bits by button: held, and pressed since the last frame
  };
  Raton raton;
  std::vector<SDL_Scancode> pulsadas;
  std::vector<SDL_Event> soltadas;  // keys, which are down for one frame at least
  uint64_t anterior = 0;            // the time of the last frame
};

}  // namespace plataforma
