// The walls, fences and facades that the player can point at.
#pragma once

#include <optional>

#include "Mundo/Suelo/Area.h"

class Bicho;
class DatosFachada;
class ElementoNotacion;
struct BordeSector;
struct ElementoFachada;

// The step along an edge of the ground.
class Muro : public Area {
 public:
  bool Inicia(BordeSector& borde);  // false where the two floors cross

  // Where one stands at the step's foot and on top of it, to climb it at a point of the screen.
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
};

// A wall that the mission lets the squad knock on.
class ParedGolpeable final : public Area {
 public:
  ParedGolpeable() {
    tipo = kParedGolpeable;
    opciones = kGolpeable;
  }
  bool Lee(const ElementoNotacion& definicion);  // false without a height
  void Serializa(FlujoMemoria& flujo) override;

  Angulo angulo = 0;  // the heading of whoever faces the wall
};
bool LeeParedesGolpeables(const ElementoNotacion& lista);  // into the world

// A band along a line of the world. Nothing hides it.
class Linea final : public Area {
 public:
  void Inicia(int32_t escenario, const Vector3& desde, const Vector3& hasta);  // active from then on
  bool ContienePuntoEnVista(const ProyeccionVista& vista, PuntoEntero2 punto) const override;
  void Serializa(FlujoMemoria& flujo) override;

  bool activa = false;

 private:
  Vector3 desde, hasta;
};

// Its points are those where a climber is or stands.
class Fachada final : public Area {
 public:
  Fachada() {
    tipo = kFachada;
    opciones = kTrepable;
  }
  void Inicia(DatosFachada& fachada);
  DatosFachada* GetDatosFachada() const;

  // Only while it is in play.
  bool ContienePuntoEnVista(const ProyeccionVista& vista, PuntoEntero2 punto) const override;
  std::optional<PosicionMundo> PuntoEnZona(Punto2 pantalla, const ProyeccionVista& vista) const override;
  // Where one stands at the facade's foot; nowhere if that can't be reached.
  std::optional<PosicionMundo> PuntoEnFachada(Punto2 pantalla, const ProyeccionVista& vista) const;
  // Up behind the nearest fence or way out.
  struct Cima {
    PosicionMundo lugar;
    const ElementoFachada* elemento;
  };
  std::optional<Cima> ElementoBajoPunto(Punto2 pantalla, const ProyeccionVista& vista) const;
};
