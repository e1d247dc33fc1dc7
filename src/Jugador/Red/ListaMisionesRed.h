// The missions that can be played over a network, from DATA\MISIONES\MisionesRed.dat.
#pragma once

#include <string>
#include <vector>

#include "Base/utils/NombreMision.h"

enum class TipoMisionRed { Desconocido = -1, Cooperativa, Versus };

struct MisionRed {
  NombreMision mision;
  std::string campana, titulo;
  TipoMisionRed tipo = TipoMisionRed::Desconocido;
  bool siempre = false;  // open also before the campaign has got to this mission
  bool disponible = false;
};

// Machines name a mission to each other by its index.
class ListaMisionesRed {
 public:
  void Lee();  // empty without the file
  // Of the campaign's missions, those that the active profile has reached or that are always open; and all
  // that are no part of it.
  void ActualizaDisponibles();

  const std::vector<MisionRed>& Misiones() const { return misiones; }
  const MisionRed* GetMision(size_t i) const { return i < misiones.size() ? &misiones[i] : nullptr; }

 private:
  std::vector<MisionRed> misiones;
};
