#include "Base/Plataforma/Mando.h"

#include <SDL.h>
#include <fcntl.h>
#include <linux/input.h>
#include <sys/ioctl.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cstddef>

namespace plataforma {

namespace {

SDL_Joystick* mando = nullptr;
SDL_GameController* conocido = nullptr;
std::array<int, 8> ejes;  // SDL's number of each axis, or -1

// SDL numbers the axes that a pad has without gaps, so their meaning must be asked from the system.
void NumeraEjes() {
  for (size_t i = 0; i < ejes.size(); ++i) ejes[i] = static_cast<int>(i);
  const char* ruta = SDL_JoystickPath(mando);
  const int dispositivo = ruta ? open(ruta, O_RDONLY | O_CLOEXEC) : -1;
  if (dispositivo < 0) return;
  std::array<uint8_t, ABS_CNT / 8 + 1> hay{};
  if (ioctl(dispositivo, EVIOCGBIT(EV_ABS, hay.size()), hay.data()) > 0) {
    ejes.fill(-1);
    int numero = 0;
    size_t deslizador = ABS_RZ + 1;
    for (int codigo = 0; codigo < ABS_CNT; ++codigo) {
      if ((codigo >= ABS_HAT0X && codigo <= ABS_HAT3Y) || !(hay[codigo / 8] >> codigo % 8 & 1)) continue;
      if (codigo <= ABS_RZ)
        ejes[codigo] = numero;
      else if (deslizador < ejes.size())
        ejes[deslizador++] = numero;
      ++numero;
    }
  }
  close(dispositivo);
}

bool Actualiza() {
  if (!SDL_WasInit(SDL_INIT_GAMECONTROLLER)) {
    SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");
    if (SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) != 0) return false;
  }
  SDL_JoystickUpdate();
  return true;
}

bool Abre() {
  if (!Actualiza()) return false;
  if (mando && SDL_JoystickGetAttached(mando)) return true;
  if (mando) SDL_JoystickClose(mando);
  mando = SDL_NumJoysticks() > 0 ? SDL_JoystickOpen(0) : nullptr;
  if (!mando) return false;
  NumeraEjes();
  SDL_JoystickUpdate();
  return true;
}

// It needn't be the first: some keyboards and mice, too, say that they are pads.
bool AbreConocido() {
  if (!Actualiza()) return false;
  if (conocido && SDL_GameControllerGetAttached(conocido)) return true;
  if (conocido) SDL_GameControllerClose(conocido);
  conocido = nullptr;
  for (int i = 0; !conocido && i < SDL_NumJoysticks(); ++i)
    if (SDL_IsGameController(i)) conocido = SDL_GameControllerOpen(i);
  if (conocido) SDL_JoystickUpdate();
  return conocido != nullptr;
}

uint32_t Centesimas(uint8_t hat) {
  switch (hat) {
    case SDL_HAT_UP: return 0;
    case SDL_HAT_RIGHTUP: return 4500;
    case SDL_HAT_RIGHT: return 9000;
    case SDL_HAT_RIGHTDOWN: return 13500;
    case SDL_HAT_DOWN: return 18000;
    case SDL_HAT_LEFTDOWN: return 22500;
    case SDL_HAT_LEFT: return 27000;
    case SDL_HAT_LEFTUP: return 31500;
    default: return 0xFFFFFFFF;
  }
}

}  // namespace

bool LeeMando(Mando& m) {
  if (!Abre()) return false;
  for (size_t i = 0; i < ejes.size(); ++i)
    m.eje[i] =
        32768 +
        (ejes[i] >= 0 && ejes[i] < SDL_JoystickNumAxes(mando) ? SDL_JoystickGetAxis(mando, ejes[i]) : 0);
  for (int i = 0; i < 4; ++i)
    m.hat[i] = Centesimas(i < SDL_JoystickNumHats(mando) ? SDL_JoystickGetHat(mando, i) : SDL_HAT_CENTERED);
  for (int i = 0; i < 32; ++i)
    m.boton[i] = i < SDL_JoystickNumButtons(mando) ? SDL_JoystickGetButton(mando, i) : 0;
  return true;
}

bool LeeMandoConocido(Mando& m) {
  if (!AbreConocido()) return false;
  constexpr SDL_GameControllerButton kBotones[] = {SDL_CONTROLLER_BUTTON_A,
                                                   SDL_CONTROLLER_BUTTON_B,
                                                   SDL_CONTROLLER_BUTTON_X,
                                                   SDL_CONTROLLER_BUTTON_Y,
                                                   SDL_CONTROLLER_BUTTON_DPAD_UP,
                                                   SDL_CONTROLLER_BUTTON_DPAD_DOWN,
                                                   SDL_CONTROLLER_BUTTON_DPAD_LEFT,
                                                   SDL_CONTROLLER_BUTTON_DPAD_RIGHT,
                                                   SDL_CONTROLLER_BUTTON_START,
                                                   SDL_CONTROLLER_BUTTON_LEFTSHOULDER,
                                                   SDL_CONTROLLER_BUTTON_RIGHTSHOULDER};
  m = {};
  for (size_t i = 0; i < std::size(kBotones); ++i)
    m.boton[i] = SDL_GameControllerGetButton(conocido, kBotones[i]);
  for (int i = SDL_CONTROLLER_AXIS_LEFTX; i <= SDL_CONTROLLER_AXIS_RIGHTY; ++i)
    m.eje[i] = 32768 + SDL_GameControllerGetAxis(conocido, static_cast<SDL_GameControllerAxis>(i));
  return true;
}

bool IdMando(uint16_t& fabricante, uint16_t& producto) {
  if (!Abre()) return false;
  fabricante = SDL_JoystickGetVendor(mando);
  producto = SDL_JoystickGetProduct(mando);
  return true;
}

}  // namespace plataforma
