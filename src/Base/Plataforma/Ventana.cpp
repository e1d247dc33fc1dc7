#include "Base/Plataforma/Ventana.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <cstdlib>
#include <deque>
#include <string_view>
#include <utility>

#include "Base/Plataforma/Interior.h"
#include "Base/Plataforma/Pantalla.h"
#include "Base/Plataforma/Reloj.h"
#include "Base/Plataforma/Texto.h"
#include "Base/utils/Informe.h"

namespace plataforma {

namespace {

SDL_Window* ventana = nullptr;
std::deque<Aviso> cola;

// What is held down, as of the events taken so far. SDL's own tables know nothing of injected events.
struct Estado {
  std::array<bool, 256> teclas{};
  std::array<bool, 3> botones{};
  bool foco = false, dentro = false, captura = false;
  int x = 0, y = 0;
};
Estado estado;

std::array<uint8_t, SDL_NUM_SCANCODES> pulsadas{};  // each physical key's code while it is down
bool repetida = false;                              // the last key pressed, for the characters that follow it
bool relativo = false;
Movimiento movimiento;

void Anade(Suceso tipo, int a = 0, int b = 0, int c = 0) { cola.push_back({tipo, a, b, c}); }

void Anota(const Aviso& aviso) {
  switch (aviso.tipo) {
    case Suceso::Tecla:
    case Suceso::SueltaTecla: estado.teclas[aviso.a & 0xFF] = aviso.tipo == Suceso::Tecla; break;
    case Suceso::Boton:
    case Suceso::SueltaBoton:
      if (aviso.c >= 0 && aviso.c < 3) estado.botones[aviso.c] = aviso.tipo == Suceso::Boton;
      [[fallthrough]];
    case Suceso::Mueve:
      estado.dentro = true;
      estado.x = aviso.a;
      estado.y = aviso.b;
      break;
    case Suceso::Fuera: estado.dentro = false; break;
    case Suceso::Foco: estado.foco = true; break;
    case Suceso::SinFoco:
      estado.foco = false;
      estado.teclas = {};
      estado.botones = {};
      break;
    default: break;
  }
}

void RecibeTecla(const SDL_KeyboardEvent& e) {
  const int codigo = CodigoTecla(e.keysym);
  if (codigo == 0) return;
  uint8_t& fisica = pulsadas[e.keysym.scancode % pulsadas.size()];
  if (e.type == SDL_KEYUP) {
    // Two keys of one code, such as both Shifts, are up when the last one is.
    const uint8_t suelta = std::exchange(fisica, 0);
    if (suelta && std::find(pulsadas.begin(), pulsadas.end(), suelta) == pulsadas.end())
      Anade(Suceso::SueltaTecla, suelta);
    return;
  }
  repetida = std::find(pulsadas.begin(), pulsadas.end(), codigo) != pulsadas.end();
  fisica = static_cast<uint8_t>(codigo);
  Anade(Suceso::Tecla, codigo, repetida);

  // SDL reports no text for these.
  const bool control = (e.keysym.mod & KMOD_CTRL) && !(e.keysym.mod & (KMOD_ALT | KMOD_MODE));
  if (codigo == 0x08 || codigo == 0x09 || codigo == 0x0D || codigo == 0x1B)
    Anade(Suceso::Caracter, codigo, repetida);
  if (control && codigo >= 'A' && codigo <= 'Z') Anade(Suceso::Caracter, codigo - 'A' + 1, repetida);
}

void RecibeTexto(const char* utf8) {
  std::string texto = DeUtf8(utf8);
  // Letters that the game can't write are left out. An input method gives whole words.
  if (std::string_view(utf8).find('?') == std::string_view::npos) std::erase(texto, '?');
  for (size_t i = 0; i < texto.size(); ++i) {
    const auto byte = static_cast<uint8_t>(texto[i]);
    if (LargoCaracter(std::string_view(texto).substr(i)) == 2)
      Anade(Suceso::CaracterDoble, byte << 8 | static_cast<uint8_t>(texto[++i]));
    else
      Anade(Suceso::Caracter, byte, repetida);
  }
}

void RecibePuntero(Suceso tipo, int x, int y, int c = 0) {
  int ancho, alto;
  SDL_GetWindowSize(ventana, &ancho, &alto);
  if (tipo == Suceso::Mueve && !estado.captura && (x < 0 || y < 0 || x >= ancho || y >= alto))
    return Anade(Suceso::Fuera);
  AJuego(x, y, !estado.captura);  // the black bars count as the picture's edge
  Anade(tipo, x, y, c);
}

// From a full screen it doesn't get to another monitor, where it scrolls nothing and a click takes the focus
// away.
void CercaPuntero() {
  constexpr SDL_Rect kTodo = {0, 0, 1 << 15, 1 << 15};  // SDL cuts it to the window
  const bool completa = SDL_GetWindowFlags(ventana) & SDL_WINDOW_FULLSCREEN;
  SDL_SetWindowMouseRect(ventana, completa ? &kTodo : nullptr);
}

// The window has come to lie otherwise under a pointer that nobody moves.
void BuscaPuntero() {
  if (!HayPantalla() || relativo) return;
  CercaPuntero();
  int x, y, izquierda, arriba;
  SDL_GetGlobalMouseState(&x, &y);
  SDL_GetWindowPosition(ventana, &izquierda, &arriba);
  RecibePuntero(Suceso::Mueve, x - izquierda, y - arriba);
}

void RecibeVentana(const SDL_WindowEvent& e) {
  switch (e.event) {
    case SDL_WINDOWEVENT_EXPOSED: return Repinta();
    case SDL_WINDOWEVENT_SIZE_CHANGED: Repinta(); [[fallthrough]];
    case SDL_WINDOWEVENT_MOVED: return BuscaPuntero();
    case SDL_WINDOWEVENT_LEAVE: return Anade(Suceso::Fuera);
    case SDL_WINDOWEVENT_FOCUS_GAINED: Anade(Suceso::Foco); return BuscaPuntero();
    case SDL_WINDOWEVENT_FOCUS_LOST:
      pulsadas = {};
      if (std::exchange(estado.captura, false)) Anade(Suceso::SinCaptura);
      return Anade(Suceso::SinFoco);
    case SDL_WINDOWEVENT_MINIMIZED: return Anade(Suceso::Minimizada);
    case SDL_WINDOWEVENT_RESTORED: return Anade(Suceso::Restaurada);
    case SDL_WINDOWEVENT_MAXIMIZED: return Anade(Suceso::Maximizada);
    case SDL_WINDOWEVENT_CLOSE: return Anade(Suceso::Cierre);
  }
}

}  // namespace

void Recibe(const SDL_Event& e) {
  if (TomanDialogos(e)) return;
  switch (e.type) {
    case SDL_KEYDOWN:
    case SDL_KEYUP: return RecibeTecla(e.key);
    case SDL_TEXTINPUT: return RecibeTexto(e.text.text);
    case SDL_MOUSEMOTION:
      if (!relativo) return RecibePuntero(Suceso::Mueve, e.motion.x, e.motion.y);
      movimiento.dx += e.motion.xrel;
      movimiento.dy += e.motion.yrel;
      return;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: {
      const int boton = e.button.button == SDL_BUTTON_LEFT ? 0 : e.button.button == SDL_BUTTON_RIGHT ? 1 : 2;
      if (e.button.button > SDL_BUTTON_RIGHT) return;
      return RecibePuntero(e.type == SDL_MOUSEBUTTONDOWN ? Suceso::Boton : Suceso::SueltaBoton, e.button.x,
                           e.button.y, boton);
    }
    case SDL_MOUSEWHEEL:
      movimiento.dz += e.wheel.y * 120;
      if (e.wheel.y != 0) Anade(Suceso::Rueda, estado.x, estado.y, e.wheel.y * 120);
      return;
    case SDL_WINDOWEVENT: return RecibeVentana(e.window);
    case SDL_DISPLAYEVENT: return Anade(Suceso::EscritorioCambiado);
    // The system asks the program to end.
    case SDL_QUIT: return Anade(Suceso::Cierre, 1);
  }
}

void AnotaPuntero(int x, int y) {
  estado.x = x;
  estado.y = y;
}

SDL_Window* VentanaSdl() { return ventana; }

bool IniciaVideo() {
  if (SDL_WasInit(SDL_INIT_VIDEO)) return true;
  SDL_SetHint(SDL_HINT_APP_NAME, "Brevantos 2");
  SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0");
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
  SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
  for (const char* sistema : {std::getenv("WAYLAND_DISPLAY") ? "x11,wayland" : "x11", "dummy"}) {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, sistema);
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) continue;
    // It ends a round of polling while later events wait behind it.
    SDL_EventState(SDL_POLLSENTINEL, SDL_DISABLE);
    return true;
  }
  Informa(Gravedad::Error, "The window system doesn't start: %s", SDL_GetError());
  return false;
}

bool HayPantalla() { return IniciaVideo() && std::string_view(SDL_GetCurrentVideoDriver()) != "dummy"; }

bool CreaVentana(const char* titulo) {
  if (ventana || !IniciaVideo()) return false;
  ventana = SDL_CreateWindow(titulo, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, 640, 480,
                             SDL_WINDOW_HIDDEN | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  if (!ventana || !AbrePantalla(ventana)) {
    Informa(Gravedad::Error, "The window can't be opened: %s", SDL_GetError());
    DestruyeVentana();
    return false;
  }
  cola.clear();
  estado = {};
  estado.foco = !HayPantalla();  // nobody would ever give it
  pulsadas = {};
  SDL_ShowCursor(SDL_DISABLE);
  return true;
}

void OcultaVentana() {
  if (ventana) SDL_HideWindow(ventana);
}

void DestruyeVentana() {
  CierraPantalla();
  if (ventana) SDL_DestroyWindow(ventana);
  ventana = nullptr;
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool Siguiente(Aviso& aviso) {
  for (SDL_Event e; cola.empty() && SDL_WasInit(SDL_INIT_VIDEO) && SDL_PollEvent(&e);) Recibe(e);
  if (cola.empty()) return false;
  aviso = cola.front();
  cola.pop_front();
  Anota(aviso);
  return true;
}

bool EsperaSuceso(int64_t hasta) {
  if (!cola.empty()) return true;
  const int64_t ms = (hasta - Cuenta()) * 1000 / kFrecuencia - 1;
  if (ms > 0 && SDL_WaitEventTimeout(nullptr, static_cast<int>(ms))) return true;
  EsperaHasta(hasta);
  return false;
}

void Inyecta(const Aviso& aviso) { cola.push_back(aviso); }

void TomaTexto(bool si) {
  if (SDL_GetKeyboardFocus() != ventana || si == (SDL_IsTextInputActive() == SDL_TRUE)) return;
  if (si)
    SDL_StartTextInput();
  else
    SDL_StopTextInput();
}

bool TeclaAbajo(int vk) { return estado.teclas[vk & 0xFF]; }
bool BotonAbajo(int boton) { return estado.botones[boton]; }
bool TieneFoco() { return estado.foco; }

bool Puntero(int& x, int& y) {
  x = estado.x;
  y = estado.y;
  return estado.dentro || estado.captura;
}

void PonPuntero(int x, int y) {
  AnotaPuntero(x, y);
  if (!estado.foco) return;  // whoever works in another window keeps his
  AVentana(x, y);
  SDL_SetWindowMouseRect(ventana, nullptr);  // which it can't be put into
  SDL_WarpMouseInWindow(ventana, x, y);
  CercaPuntero();
}

void Captura(bool si) {
  estado.captura = si;
  SDL_CaptureMouse(si ? SDL_TRUE : SDL_FALSE);
}

void AlFrente() {
  SDL_RestoreWindow(ventana);
  SDL_RaiseWindow(ventana);
}

void RatonRelativo(bool si) {
  relativo = si;
  movimiento = {};
  SDL_SetRelativeMouseMode(si ? SDL_TRUE : SDL_FALSE);
}

Movimiento TomaMovimiento() { return std::exchange(movimiento, {}); }

}  // namespace plataforma
