// A mark that the player puts on the ground to learn who watches that spot. Those who do take turns.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "Base/utils/ListaCircular.h"
#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;
class FlujoMemoria;

class Testigo {
 public:
  Testigo();
  ~Testigo();

  void Coloca(const PosicionMundo& donde);
  void Activa() { Enciende(true); }  // both forget all witnesses
  void Desactiva() { Enciende(false); }
  bool Activo() const { return activo; }
  const PosicionMundo& GetLugar() const { return lugar; }

  void AnotaTestigo(Bicho& bicho);  // sees the spot
  void Actualiza();                 // once a tick
  Bicho* Actual() const { return actual; }
  void Serializa(FlujoMemoria& flujo);

 private:
  struct Entrada {
    Ref<Bicho> bicho;
    bool visto = true;  // he has seen the spot since his last turn
    int32_t edad = 0;   // how many turns he hasn't seen it
  };
  struct Dibujo;

  void Enciende(bool si);
  void Muestra();

  bool activo = false;
  PosicionMundo lugar;
  std::vector<Entrada> testigos;
  Ref<Bicho> actual;
  int32_t ticks = 0;
  std::unique_ptr<Dibujo> dibujo;
};
