// Warns the player while one of his people can still be saved who runs out of air, grip or warmth, whose
// vehicle is being shot to pieces, or who is being beaten.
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
  bool HayHeridos() const;                           // somebody was hurt in the last few seconds

 private:
  static constexpr int kReservas = 5, kVehiculo = 3, kVida = 4;
  struct Ficha {
    Ref<Bicho> quien;
    std::array<float, kReservas> antes{};
    int escasa = -1;                       // which reserve runs out; -1: none
    std::array<int, kReservas> bajando{};  // frames for which it still counts as sinking
    Ref<Bicho> vehiculo{};
    std::string dicho{};  // the notice about it
  };
  std::vector<Ficha> fichas;
};
