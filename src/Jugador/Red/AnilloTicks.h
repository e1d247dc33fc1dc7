// The messages of a network game that wait for their tick.
#pragma once

#include <algorithm>
#include <optional>
#include <vector>

#include "Base/utils/SumaXor8.h"
#include "Jugador/Red/MensajeRed.h"

struct CasillaTick {
  std::vector<std::optional<MensajeRed>> ordenes;  // by player index
  std::vector<MensajeRed> mensajes{};              // the others, as they came
  std::optional<SumaXor8> crc{};                   // the first that came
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

  uint32_t TickActual() const { return tickActual; }  // the next to run
  CasillaTick& Actual() { return *Casilla(tickActual); }
  CasillaTick* Casilla(uint32_t tick);  // null for one that has run or lies too far ahead
  void AvanzaTick();

  // False, and it is dropped, when it has no slot or no place is left there for it.
  bool GuardaOrdenes(const MensajeRed& m, size_t jugador);
  bool Guarda(const MensajeRed& m);
  bool Coincide(const MensajeRed& crc);  // false when another machine had another sum for that tick

 private:
  std::vector<CasillaTick> casillas;
  size_t casillaActual = 0;
  uint32_t tickActual = 0;
};
