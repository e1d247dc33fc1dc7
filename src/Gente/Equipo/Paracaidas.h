// The canopy over a character who comes down by parachute, and its shadow on the ground.
#pragma once

#include <memory>

class Bicho;
class FlujoMemoria;
class SpriteEscena;

// Only looks: his motor brings him down. A picture that doesn't load is reported, and he falls without it.
class Paracaidas {
 public:
  Paracaidas();
  ~Paracaidas();

  void Inicia(const Bicho& quien);
  void Actualiza(const Bicho& quien);  // once a tick, while it is open
  void Aterriza(const Bicho& quien);   // the canopy stays lying on the ground
  void Termina();                      // nothing is left of it
  bool Abierto() const { return abierto; }
  void Serializa(FlujoMemoria& flujo);

 private:
  std::unique_ptr<SpriteEscena> tela, sombra;
  bool abierto = false;
};
