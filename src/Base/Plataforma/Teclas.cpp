// Keys under the virtual-key codes that key maps and input recordings hold.
#include <array>
#include <utility>

#include "Base/Plataforma/Interior.h"

namespace plataforma {

namespace {

constexpr std::pair<SDL_Keycode, int> kPorSimbolo[] = {
    {SDLK_BACKSPACE, 0x08},
    {SDLK_TAB, 0x09},
    {SDLK_RETURN, 0x0D},
    {SDLK_KP_ENTER, 0x0D},
    {SDLK_LSHIFT, 0x10},
    {SDLK_RSHIFT, 0x10},
    {SDLK_LCTRL, 0x11},
    {SDLK_RCTRL, 0x11},
    {SDLK_LALT, 0x12},
    {SDLK_RALT, 0x12},
    {SDLK_MODE, 0x12},
    {SDLK_PAUSE, 0x13},
    {SDLK_CAPSLOCK, 0x14},
    {SDLK_ESCAPE, 0x1B},
    {SDLK_SPACE, 0x20},
    {SDLK_PAGEUP, 0x21},
    {SDLK_PAGEDOWN, 0x22},
    {SDLK_END, 0x23},
    {SDLK_HOME, 0x24},
    {SDLK_LEFT, 0x25},
    {SDLK_UP, 0x26},
    {SDLK_RIGHT, 0x27},
    {SDLK_DOWN, 0x28},
    {SDLK_PRINTSCREEN, 0x2C},
    {SDLK_INSERT, 0x2D},
    {SDLK_DELETE, 0x2E},
    {SDLK_KP_MULTIPLY, 0x6A},
    {SDLK_KP_PLUS, 0x6B},
    {SDLK_KP_MINUS, 0x6D},
    {SDLK_KP_PERIOD, 0x6E},
    {SDLK_KP_DIVIDE, 0x6F},
    {SDLK_NUMLOCKCLEAR, 0x90},
    {SDLK_SCROLLLOCK, 0x91},
    // Signs have the code of the key that bears them on an American keyboard, or on a Spanish one.
    {';', 0xBA},
    {'=', 0xBB},
    {'+', 0xBB},
    {',', 0xBC},
    {'-', 0xBD},
    {'.', 0xBE},
    {'/', 0xBF},
    {0xE7 /* ç */, 0xBF},
    {'`', 0xC0},
    {0xF1 /* ñ */, 0xC0},
    {'[', 0xDB},
    {'\\', 0xDC},
    {0xBA /* º */, 0xDC},
    {']', 0xDD},
    {0xA1 /* ¡ */, 0xDD},
    {'\'', 0xDE},
    {'<', 0xE2}};

// The keypad's digits are arrows and the like while Num Lock is off.
constexpr std::array<int, 10> kTecladoSinNumeros = {0x2D, 0x23, 0x28, 0x22, 0x25,
                                                    0x0C, 0x27, 0x24, 0x26, 0x21};

}  // namespace

int CodigoTecla(const SDL_Keysym& tecla) {
  const SDL_Keycode simbolo = tecla.sym;
  const SDL_Scancode sitio = tecla.scancode;
  if (simbolo >= 'a' && simbolo <= 'z') return simbolo - 'a' + 'A';
  if (simbolo >= '0' && simbolo <= '9') return simbolo;
  if (simbolo >= SDLK_F1 && simbolo <= SDLK_F12) return simbolo - SDLK_F1 + 0x70;
  if (simbolo == SDLK_KP_0 || (simbolo >= SDLK_KP_1 && simbolo <= SDLK_KP_9)) {
    const int cifra = simbolo == SDLK_KP_0 ? 0 : simbolo - SDLK_KP_1 + 1;
    return tecla.mod & KMOD_NUM ? 0x60 + cifra : kTecladoSinNumeros[cifra];
  }
  // The digit row bears signs on some keyboards, and other alphabets have no Latin letters: those go by their
  // place.
  if (sitio >= SDL_SCANCODE_1 && sitio <= SDL_SCANCODE_9) return sitio - SDL_SCANCODE_1 + '1';
  if (sitio == SDL_SCANCODE_0) return '0';
  for (const auto& [s, codigo] : kPorSimbolo)
    if (s == simbolo) return codigo;
  if (sitio >= SDL_SCANCODE_A && sitio <= SDL_SCANCODE_Z) return sitio - SDL_SCANCODE_A + 'A';
  return 0;
}

}  // namespace plataforma
