// Leaning through a window, a door or a hatch, while one's dummy stands on its other side.
#pragma once

#include "Base/utils/ListaCircular.h"
#include "Mundo/Bicho/Avisos/Drama.h"
#include "Mundo/Bicho/NombresAnimacion.h"

class Bicho;
class FlujoMemoria;

bool Asoma(Bicho& quien, Bicho& paso);  // false when it leads nowhere, or is taken
void MiraPor(Bicho& quien, Bicho& paso);
// Shows the player the passage's other side, in a small viewer if that can be turned there.
void EnsenaOtroLado(Bicho& quien, Bicho& paso, TipoDrama como = TipoDrama::Asomado);
void DejaDeAsomarse(Bicho& quien, Bicho& paso);

// The look in of one who hangs before a passage, from the moment that he sets out for it.
class AsomoColgado {
 public:
  void Pide(Bicho* cual) { paso = cual; }
  void Actualiza(Bicho& quien);  // makes him lean when his motor has got there
  void Termina(Bicho& quien);
  Bicho* Asomado() const { return asomado ? paso.Get() : nullptr; }
  void Serializa(FlujoMemoria& flujo);

 private:
  Ref<Bicho> paso;
  bool asomado = false;
};
