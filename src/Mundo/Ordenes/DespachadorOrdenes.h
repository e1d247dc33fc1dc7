// The way of every order to the one who carries it out.
#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <utility>
#include <vector>

class Bicho;
struct Orden;

// Whoever plays alone is obeyed at once. In a network game an order first goes to every machine, this one
// included, and all of them deliver it at the same tick.
class DespachadorOrdenes {
 public:
  DespachadorOrdenes();  // as a mission starts, which stays what it is: a network game or not

  void Emite(Bicho& actor, const Orden& orden);
  bool EnRed() const { return enRed; }

  struct Lote {
    uint32_t ordenes = 0;
    std::vector<uint8_t> bytes;  // one order after another
  };
  // What was ordered since the last time, for the message of a tick.
  Lote VaciaCola() { return std::exchange(cola, {}); }

  // Delivers the orders of one player's message at their tick. Those that nobody can carry out are left out,
  // by the same rule on every machine, and so are those to anybody who isn't his.
  void Ejecuta(std::span<const uint8_t> bytes, uint32_t ordenes,
               const std::function<bool(const Bicho&)>& esSuyo = {});

 private:
  const bool enRed;
  // It has been reported that orders can't be read: a peer that means harm sends such orders each tick.
  bool avisada = false;
  Lote cola;
};
