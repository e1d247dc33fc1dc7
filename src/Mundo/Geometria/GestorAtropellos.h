// Finds once a tick who touches whom and tells both, and warns walkers out of the way of vehicles.
#pragma once

#include <memory>
#include <span>
#include <vector>

class Bicho;
struct ZonaDeteccion;

// It keeps nothing from one tick to the next but the room of its lists.
class GestorAtropellos {
 public:
  void Actualiza(std::span<const std::unique_ptr<ZonaDeteccion>> zonas);

 private:
  void Clasifica();

  std::vector<Bicho*> peatones, movidos, quietos, pistas;
};
