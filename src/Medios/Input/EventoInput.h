// What a person did, as the screens get it: a key, a character, the pointer, a mouse button, a pad button.
#pragma once

#include <cstdint>

// The numbers stand in recordings of input. A bit tells the source: 0x100 keyboard, 0x200 mouse, 0x400 pad.
enum class TipoInput : int16_t {
  CapturaPerdida = 1,  // the system took the captured pointer away
  PunteroFuera = 2,    // the pointer left the window
  TeclaPulsada = 257,
  TeclaSoltada = 258,
  Caracter = 259,
  PunteroMovido = 513,
  IzquierdoPulsado = 514,
  CentralPulsado = 515,
  DerechoPulsado = 516,
  IzquierdoSoltado = 517,
  DerechoSoltado = 518,
  CentralSoltado = 519,
  IzquierdoDoble = 520,  // in place of the second press
  CentralDoble = 521,
  DerechoDoble = 522,
  Rueda = 523,
  MandoPulsado = 1025,
  MandoSoltado = 1026
};

constexpr bool EsDeTeclado(TipoInput t) { return static_cast<int>(t) & 0x100; }
constexpr bool EsDeRaton(TipoInput t) { return static_cast<int>(t) & 0x200; }
constexpr bool EsDeMando(TipoInput t) { return static_cast<int>(t) & 0x400; }

// Modifier keys held at the moment of an event; more than one may be.
constexpr uint8_t kConShift = 1, kConControl = 2, kConAlt = 4;

struct EventoInput {
  TipoInput tipo;
  int codigo = 0;         // virtual key, character, or pad code
  bool repetida = false;  // the key was down already
  int x = 0, y = 0;       // the pointer, in game pixels
  int rueda = 0;          // 120 a notch, negative towards the person
  uint8_t modificadores = 0;
};

// The virtual keys that the program itself looks at.
namespace tecla {
constexpr int kTab = 0x09, kEnter = 0x0D, kShift = 0x10, kControl = 0x11, kAlt = 0x12, kEsc = 0x1B,
              kEspacio = 0x20, kRePag = 0x21, kAvPag = 0x22, kFin = 0x23, kInicio = 0x24, kIzquierda = 0x25,
              kArriba = 0x26, kDerecha = 0x27, kAbajo = 0x28, kMultiplica = 0x6A, kImprimePantalla = 0x2C,
              kSuma = 0x6B, kResta = 0x6D, kDivide = 0x6F, kF10 = 0x79, kF11 = 0x7A;
}
