// How the game plays music and speech, by the name of their file in the sound folder. Where no sound has been
// set up, as in a mission without a program around it, nothing starts. 0 is no stream.
#pragma once

#include <cstdint>
#include <string_view>

uint32_t LanzaSonidoStream(std::string_view nombre, float volumen);
uint32_t LanzaStreamEnBucle(std::string_view nombre, float volumen);
void ParaSonidoStream(uint32_t id);
void PausaSonidoStream(uint32_t id, bool pausa);
void SetVolumenSonidoStream(uint32_t id, float volumen);
bool StreamSonando(uint32_t id);                  // also while it is paused
int64_t DuracionStream(std::string_view nombre);  // in microseconds; 0 for one that can't be played

// --- Streams and short sounds alike ---

void ActualizaSonido();  // once a frame, and during long work
void ParaTodosLosSonidos();

// For as long as it lives all that sounded is silent, and then goes on where it was.
class SilencioSonido {
 public:
  SilencioSonido();
  ~SilencioSonido();
  SilencioSonido(const SilencioSonido&) = delete;
  SilencioSonido& operator=(const SilencioSonido&) = delete;
};
