// The messages of a network game that wait for their tick.
#pragma once

#include <algorithm>
#include <optional>
#include <vector>

#include "Base/utils/SumaXor8.h"
#include "Jugador/Red/MensajeRed.h"

struct CasillaTick {
  std::vector<std::optional<MensajeRed>> ordenes;  // by player index
  std::vector<MensajeRed> mensajes{};              // messages that are no orders, as they came
  std::optional<SumaXor8> crc{};                   // the first checksum that came for this tick
  bool reanudada = false;                          // a pause at this tick is over

  bool Completa() const {
    return std::ranges::all_of(ordenes, [](const auto& m) { return m.has_value(); });
  }
};

// What is sent in one tick is meant for so many ticks later, and no machine gets further ahead of another
// than that: twice as many slots are enough.
class AnilloTicks {
 public:
  AnilloTicks(uint32_t ticksColchon, size_t numJugadores);

  uint32_t TickActual() const { return tickActual; }  // the next tick to run
  CasillaTick& Actual() { return *Casilla(tickActual); }
  CasillaTick* Casilla(uint32_t tick);  // null for a tick that has run or lies too far ahead
  void AvanzaTick();

  // False, and the message is dropped, when its tick has no slot or the slot has no room left.
  bool GuardaOrdenes(const MensajeRed& m, size_t jugador);
  bool Guarda(const MensajeRed& m);
  bool Coincide(const MensajeRed& crc);  // false when another machine had another sum for that tick

 private:
  std::vector<CasillaTick> casillas;
  size_t casillaActual = 0;
  uint32_t tickActual = 0;
};
