// One line of text that shows for a few seconds at the foot of the screen what the program is loading.
#pragma once

#include <string>
#include <string_view>

class LineaTraza {
 public:
  void Pon(std::string_view texto);
  void Limpia() { frames = 0; }
  void Actualiza() { frames -= frames > 0; }  // once a frame

  // Empty when there is nothing to show.
  std::string_view Texto() const { return frames > 0 ? std::string_view(texto) : std::string_view(); }

 private:
  std::string texto;
  int frames = 0;
};

extern LineaTraza* lineaTraza;
