// The walls and fences that the player can point at.
#pragma once

#include <optional>

#include "Juego/Area.h"

class Bicho;
struct BordeSector;

// The step along an edge of the ground.
class Muro : public Area {
 public:
  bool Inicia(BordeSector& borde);  // false where the two floors cross

  // Where one stands at its foot and on top of it, to climb it at a point of the screen.
  struct Lados {
    PosicionMundo cerca, lejos;
  };
  std::optional<Lados> PuntosAmbosLados(Punto2 pantalla, const ProyeccionVista& vista) const;
};

class MuroEncaramable final : public Muro {
 public:
  MuroEncaramable() {
    tipo = kMuroEncaramable;
    opciones = kEncaramable;
  }
};

class MuroEscalable final : public Muro {
 public:
  MuroEscalable() { tipo = kMuroEscalable; }
};

class Valla final : public Area {
 public:
  Valla() {
    tipo = kValla;
    opciones = kSaltable;
  }
  bool Inicia(Bicho& valla);  // false for an entity that is none
  Bicho* GetValla() const;    // null once it has gone
};
