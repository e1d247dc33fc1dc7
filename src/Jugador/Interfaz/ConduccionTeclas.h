// The keys that drive: while one of the selected drives by them, or the only one dives, they are his and no
// longer the view's.
#pragma once

#include <cstdint>
#include <vector>

class Bicho;
class GestorVisores;
class SubInterfaz;

class ConduccionTeclas {
 public:
  // Once a frame; panel belongs to those who have the player's orders.
  void Actualiza(const std::vector<Bicho*>& seleccion, SubInterfaz* panel, GestorVisores& visores);
  bool Conduce() const { return conduciendo; }

 private:
  bool conduciendo = false;
  int32_t tickTeclas = -1;  // the last tick for which keys were sent
};
