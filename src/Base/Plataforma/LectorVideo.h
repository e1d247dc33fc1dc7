// Takes a film file apart into pictures and sound, in the file's order.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace plataforma {

// Times are microseconds from the film's start.
struct CuadroVideo {
  int64_t instante = 0, dura = 0;
  std::vector<uint16_t> pixeles;  // 5-6-5, row by row
};
struct SonidoVideo {
  std::optional<int64_t> instante;  // none: right after what came before
  std::vector<int16_t> muestras;    // stereo
};

class LectorVideo {
 public:
  enum class Trozo { Cuadro, Sonido, Fin };

  LectorVideo();
  ~LectorVideo();

  // Sound comes at this rate; 0: none is wanted. False, with the reason, when there is no film to be read.
  bool Abre(const std::string& ruta, int hzSonido, std::string& motivo);
  int Ancho() const;
  int Alto() const;
  bool TieneSonido() const;
  int64_t Duracion() const;  // as the file says; 0 when it doesn't

  // Damaged stretches are left out. What comes is in one of these two until the next call.
  Trozo Siguiente();
  CuadroVideo cuadro;
  SonidoVideo sonido;

  bool Rebobina();

 private:
  struct Interior;
  std::unique_ptr<Interior> yo;
};

}  // namespace plataforma
