// A film that plays by itself: its sound goes to the mixer, its pictures wait to be taken. It is read and
// decoded on a thread of its own.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

namespace plataforma {

class Mezclador;

class Video {
 public:
  // Plays from now on. Without a mixer, or without sound in the file, the clock times it. Null when there is
  // no film to be seen, which is reported.
  static std::unique_ptr<Video> Abre(const std::string& ruta, bool bucle, Mezclador* sonido);
  ~Video();

  int Ancho() const;
  int Alto() const;
  int64_t Duracion() const;  // in microseconds; 0 when the file doesn't say

  // None of these waits for the film.
  const uint16_t* Cuadro();  // the picture due now: 5-6-5, row by row, good until the next call
  bool Fin() const;          // all was shown and heard; never in a loop
  void Pausa(bool si);
  void Rebobina();

 private:
  struct Interior;
  explicit Video(std::unique_ptr<Interior> i);
  std::unique_ptr<Interior> yo;
};

}  // namespace plataforma
