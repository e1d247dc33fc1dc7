// Turns the state of the game pad into events: each code pressed or let go once.
#pragma once

#include <array>
#include <memory>

// What a pad-driven interface reads: 11 buttons with fixed meanings, and two analogue values.
struct EstadoMando {
  static constexpr int kMenu = 8;  // the button that opens the menu, and shuts it
  // 0 to 3 the face, 4 up, 5 down, 6 left, 7 right, 8 start, 9 and 10 two more.
  std::array<bool, 11> boton{};
  int x = 0, y = 0;  // -127 to 128, y downwards
  bool operator==(const EstadoMando&) const = default;
};

class TraductorMando {
 public:
  virtual ~TraductorMando() = default;

  virtual void Actualiza() = 0;  // once a frame
  virtual bool CodigoPulsado(int /*codigo*/) const { return false; }
  virtual const EstadoMando* Estado() const { return nullptr; }  // null without a pad too
};

// For an interface driven by the pad alone, or for the key map.
std::unique_ptr<TraductorMando> CreaTraductorMando(bool interfazConsola);

extern TraductorMando* traductorMando;

// The player has the pad alone: the interface is driven by it, and it is there. Not while input is recorded
// or played: the same has to happen with any pad.
bool SoloMando();
