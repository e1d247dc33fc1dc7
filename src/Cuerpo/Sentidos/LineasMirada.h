// Coloured ribbons from a creature's eyes to what it sees.
#pragma once

#include <cstdint>
#include <vector>

#include "Base/utils/ListaCircular.h"
#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;
class FlujoMemoria;

enum class ColorMirada : int32_t { Negro, Rojo, Verde, Azul, Amarillo, Cian, Violeta, Naranja, Gris };

class LineasMirada {
 public:
  // Drawn whenever the one sees the other, until it is taken away or either of them is.
  void Anade(Bicho& observador, Bicho& objetivo, ColorMirada color = ColorMirada::Naranja);
  void Quita(const Bicho& observador, const Bicho& objetivo);

  void Actualiza();  // once a tick
  void Serializa(FlujoMemoria& flujo);

 private:
  struct LineaMirada {
    Ref<Bicho> observador, objetivo;
    ColorMirada color = ColorMirada::Naranja;
  };
  std::vector<LineaMirada> lineas;
};

// One for this tick from everybody whom no player commands to each of the player's side whom he sees: green
// from their own side, red from the others.
void ExploraConosVision();
