// How what is drawn is put over the old pixels.
#pragma once

#include <cstdint>

// Fills, lines and single-colour text know kSolido, kResta, kMitad and kSuma.
enum ModoMezcla : uint32_t {
  kReflejado = 0,   // as kSolido, right to left: the routine behind kEspejado, which is what callers ask for
  kSolido = 1,      // in their place, but half of both where a picture is half transparent
  kResta = 2,       // taken off them
  kMitad = 3,       // half of both
  kMitadJusta = 4,  // the same, but some pictures round it otherwise
  kSuma = 5,        // added to them
  kANivel = 6       // as much of both as OpcionesGrafico::nivel says
};

// Added to a mode: the picture's columns are taken from its mirrored side.
constexpr unsigned kEspejado = 0x100;
