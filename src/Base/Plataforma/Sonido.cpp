#include "Base/Plataforma/Sonido.h"

#include <SDL.h>

#include <optional>

#include "Base/utils/Informe.h"

namespace plataforma {

namespace {

// Instants that the card asks for at a time: what is heard lags behind by about as much.
constexpr Uint16 kTrozo = 512;

std::optional<Mezclador> mezclador;
SDL_AudioDeviceID aparato = 0;

void Llena(void*, Uint8* bytes, int n) {
  mezclador->Mezcla({reinterpret_cast<int16_t*>(bytes), static_cast<size_t>(n) / sizeof(int16_t)});
}

bool AbreAparato(int hz) {
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
  SDL_AudioSpec formato{};
  formato.freq = hz;
  formato.format = AUDIO_S16SYS;
  formato.channels = 2;
  formato.samples = kTrozo;
  formato.callback = Llena;
  aparato = SDL_OpenAudioDevice(nullptr, 0, &formato, nullptr, 0);
  if (aparato == 0) SDL_QuitSubSystem(SDL_INIT_AUDIO);
  return aparato != 0;
}

}  // namespace

bool AbreSonido(int hz) {
  CierraSonido();
  mezclador.emplace(hz);
  if (!AbreAparato(hz)) {
    Informa(Gravedad::Aviso, "No sound: %s", SDL_GetError());
    SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
    const bool abierto = AbreAparato(hz);
    SDL_ResetHint(SDL_HINT_AUDIODRIVER);
    if (!abierto) {
      mezclador.reset();
      return false;
    }
  }
  SDL_PauseAudioDevice(aparato, 0);
  return true;
}

void CierraSonido() {
  if (!mezclador) return;
  SDL_CloseAudioDevice(aparato);
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
  mezclador.reset();
}

Mezclador* Sonido() { return mezclador ? &*mezclador : nullptr; }

}  // namespace plataforma
