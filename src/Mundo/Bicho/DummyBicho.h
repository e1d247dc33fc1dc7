// A creature's double, which shows it where it isn't drawn itself: framed in a window, or leaning out of a
// vehicle.
#pragma once

#include <cstdint>
#include <memory>

#include "Mundo/Suelo/PosicionMundo.h"

class Animador;
class Bicho;
class ElementoNotacion;
class FlujoMemoria;
class FormaSimple;
class SpriteEscena;
class Volumen;
struct Transfer;

// Its entity owns it. Animations are asked of its animator, where it has one.
class DummyBicho {
 public:
  explicit DummyBicho(Bicho& de);
  ~DummyBicho();

  // Hidden, at its entity's place; false when a part doesn't read.
  bool Lee(const ElementoNotacion& definicion);
  static void Serializa(FlujoMemoria& flujo, Bicho& bicho);  // its dummy, or that it has none
  void RestauraTrasCarga();

  // An active one counts in the world: it is ticked, and may be seen and selected.
  void Activa();
  void Desactiva();  // hides it too
  bool Activo() const { return activo; }
  void Actualiza();  // once a tick, while it is active

  void ColocaEnVentana(const Transfer& ventana);
  void ColocaEnPunto(const PosicionMundo& donde, Angulo a);  // drawn, and to be seen
  void ColocaEnLugar(const PosicionMundo& donde, Angulo a);  // places it, and changes nothing else
  void Muestra() { PonPintable(true); }
  void Oculta() { PonPintable(false); }
  bool Pintable() const { return pintable; }
  void PonGiroCabeza(bool gira, Angulo giro);

  Bicho& GetBicho() const { return bicho; }
  const PosicionMundo& GetLugar() const { return lugar; }
  Angulo GetAngulo() const { return angulo; }
  int32_t GetEscenario() const;  // -1 for none

  std::unique_ptr<Animador> animador;
  std::unique_ptr<SpriteEscena> sprite;  // in place of an animator
  std::unique_ptr<FormaSimple> forma;
  std::unique_ptr<Volumen> zonaSeleccion;
  Angulo anguloExtra = 0;  // how far it is turned from its place's direction, until it is placed again
  bool visible = false;    // vision cones see it, drawn or not
  bool iluminado = false;

 private:
  bool LeeGrafico(const ElementoNotacion& definicion);
  void PonPintable(bool si);
  void ColocaGrafico();

  Bicho& bicho;
  PosicionMundo lugar;
  Angulo angulo = 0;
  bool activo = false, pintable = false;
};

// Puts the entity's dummy into that window; false when it has no dummy, or ventana is no window.
bool ActivaDummyBicho(Bicho& bicho, const Bicho& ventana);
void DesactivaDummyBicho(Bicho& bicho);
