// Warns the player while one of his people can still be saved who runs out of air, grip or warmth, or whose
// vehicle is being shot to pieces.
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
  static constexpr int kReservas = 4, kVehiculo = 3;
  struct Ficha {
    Ref<Bicho> quien;
    std::array<float, kReservas> antes{};
    int escasa = -1;    // which reserve runs out; -1: none
    int sinGolpes = 0;  // frames since his vehicle was hit
  };
  std::vector<Ficha> fichas;
};
