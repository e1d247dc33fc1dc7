// One of the mission's trigger rules: conditions, and what is done while they hold and while they don't.
#pragma once

#include <memory>
#include <vector>

#include "Mision/Intendencia/Cond.h"
#include "Mision/Intendencia/Oper.h"

class ReglaDisparo {
 public:
  bool Lee(const ElementoNotacion& definicion);  // false, and reported, for one that is of no use
  void Serializa(FlujoMemoria& flujo);
  void Inicia();  // once the world is complete, also after a load

  void Comprueba();  // once a tick
  void NotificaEvento(EventoMision evento);

 private:
  bool activa = true, soloPrimeraVez = false, bastaUna = false;
  std::vector<std::unique_ptr<Cond>> condiciones;
  std::vector<std::unique_ptr<Oper>> operaciones, operacionesNoCumple;
};
