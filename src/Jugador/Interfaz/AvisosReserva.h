// Warns the player while one of his people who runs out of air, grip or warmth can still be saved.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "Base/utils/ListaCircular.h"

class Bicho;

class AvisosReserva {
 public:
  void Actualiza(const std::vector<Bicho*>& gente);  // once a frame
  std::string Texto(const Bicho& bicho) const;       // empty while nothing is amiss

 private:
  static constexpr int kReservas = 3;
  struct Ficha {
    Ref<Bicho> quien;
    std::array<float, kReservas> antes{};
    int escasa = -1;  // which reserve runs out; -1: none
  };
  std::vector<Ficha> fichas;
};
