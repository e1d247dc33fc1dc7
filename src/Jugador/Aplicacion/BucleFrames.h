// The frame loop, and what any part of the program may ask of it.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

void PideSalir();    // the program ends after the frame that follows this one
void PideCaptura();  // the next frame drawn is kept in OUTPUT\CAPTURAS

// From now on every frame is kept as PREFIXRDssnnnn.BMP, with a new series number ss and counting nnnn. The
// prefix is the beginning of a real path.
void IniciaGrabacionFrames(std::string_view prefijo);
void ParaGrabacionFrames();

// During long work that doesn't return to the loop: keeps the window alive.
void BombeaMensajes();

class BucleFrames {
 public:
  struct Opciones {
    bool logicaSuspendida = false;  // the window lives, the game stands still
    // The program ends after so many frames and keeps the last one as a picture; 0: it goes on until asked to
    // end.
    int frames = 0;
  };
  explicit BucleFrames(const Opciones& o);

  // One frame, up to the time at which the next one begins. False after the last one.
  bool Frame();

 private:
  bool SeHaIdo();

  Opciones opciones;
  int frame = 0;
  int ausente = 0;  // frames since the player went
  bool hayMando = false;
  int64_t dormido;  // what the machine had slept by the last frame
};
