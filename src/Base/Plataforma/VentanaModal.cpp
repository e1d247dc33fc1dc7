#include "Base/Plataforma/VentanaModal.h"

#include <utility>

#include "Base/Plataforma/Interior.h"

namespace plataforma {

namespace {

// What happens to the main window meanwhile still counts, but nothing that is typed or clicked there.
void RecibePorDetras(const SDL_Event& e) {
  if (e.type != SDL_KEYDOWN && e.type != SDL_TEXTINPUT && e.type != SDL_MOUSEBUTTONDOWN &&
      e.type != SDL_MOUSEWHEEL)
    Recibe(e);
}

bool PideAcabar(const SDL_Event& e) {
  return e.type == SDL_QUIT || (e.type == SDL_WINDOWEVENT && e.window.event == SDL_WINDOWEVENT_CLOSE);
}

}  // namespace

VentanaModal::Interrupcion::Interrupcion()
    : relativo(SDL_GetRelativeMouseMode()), cursor(SDL_ShowCursor(SDL_ENABLE)) {
  SDL_SetRelativeMouseMode(SDL_FALSE);
}

VentanaModal::Interrupcion::~Interrupcion() {
  SDL_ShowCursor(cursor);
  SDL_SetRelativeMouseMode(relativo);
}

bool VentanaModal::Empieza() {
  SDL_Event e;
  for (bool hay = SDL_WaitEventTimeout(&e, mostrada ? 50 : 0); hay; hay = SDL_PollEvent(&e)) {
    if (!ventana.Toma(e)) RecibePorDetras(e);
    if (PideAcabar(e)) return false;
  }
  ventana.Empieza();
  return true;
}

void VentanaModal::Pinta(float ancho, float alto) {
  ventana.Pinta();
  if (!std::exchange(mostrada, true)) ventana.Muestra(static_cast<int>(ancho), static_cast<int>(alto));
}

}  // namespace plataforma
