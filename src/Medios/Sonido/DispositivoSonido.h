// The program's sound device. While it is closed it makes no buffers, and the game goes on in silence.
#pragma once

#include <memory>

#include "Base/Plataforma/Mezclador.h"

struct MuestraSonido;

// One voice of the mixer, in the game's units: volume 0 to 1, pan -1 to 1, frequency as a factor.
class BufferSonido {
 public:
  BufferSonido(std::unique_ptr<plataforma::BufferPcm> p, int hz, bool bucle, size_t inicioBucle);

  void SetVolumen(float volumen);
  float GetVolumen() const;
  void SetPan(float pan);
  void SetFrecuencia(float factor);  // ignored unless it comes to between 100 and 100000 Hz

  void Reanuda() { pcm->Toca(bucle, inicioBucle); }
  void Pausa() { pcm->Para(); }
  bool Suena() const { return pcm->Suena(); }  // neither paused nor at its end
  size_t GetPosicion() const { return pcm->Cursor(); }
  void SetPosicion(size_t bytes) { pcm->PonCursor(bytes); }
  void Escribe(size_t en, std::span<const std::byte> bytes) { pcm->Escribe(en, bytes); }

 private:
  std::unique_ptr<plataforma::BufferPcm> pcm;
  int hz;
  bool bucle;
  size_t inicioBucle;
};

class DispositivoSonido {
 public:
  static constexpr int kHz = 22050;

  DispositivoSonido() = default;
  explicit DispositivoSonido(plataforma::Mezclador& m) : mezclador(&m) {}  // open, on a mixer of the caller's
  ~DispositivoSonido() { Cierra(); }
  DispositivoSonido(const DispositivoSonido&) = delete;
  DispositivoSonido& operator=(const DispositivoSonido&) = delete;

  bool Abre();  // the sound card
  void Cierra();

  // They wait for Reanuda. Null while it is closed.
  std::unique_ptr<BufferSonido> CreaBufferEstatico(const MuestraSonido& muestra, bool bucle);
  std::unique_ptr<BufferSonido> CreaBufferStream(const plataforma::FormatoPcm& formato, size_t bytes);

  void SetVolumen(float volumen);  // of everything
  float GetVolumen() const;

  bool callado = false;  // no sound is started: the machine's speed is being measured

 private:
  plataforma::Mezclador* mezclador = nullptr;
  bool tarjeta = false;
};

extern DispositivoSonido* dispositivoSonido;
