// The prisons of a mission, where patrols take those whom they have arrested.
#pragma once

#include <string_view>
#include <vector>

#include "Base/utils/Tipos.h"

class Bicho;
class ElementoNotacion;
class FlujoMemoria;
class PosicionNombrada;

// A prison is a few of the mission's named positions, which also know who is in them. It goes by its index;
// names compare in any letter case.
class GestorCarceles {
 public:
  // False, reported and empty without a prison, or when one lacks its POSICION_PATRULLA.
  bool Lee(const ElementoNotacion& seccion);
  void AvisaDeAusentes() const;  // once the mission's positions are there
  void Serializa(FlujoMemoria& flujo);

  int32_t IndicePorNombre(std::string_view nombre) const;  // of several the first; -1 when there is none

  // Null when there is no such prison, or it has no such position.
  PosicionNombrada* PosicionPatrulla(int32_t indice) const;  // where the escort stops
  PosicionNombrada* CeldaLibre(int32_t indice) const;

  // Those who have a cell in his prison, he among them; they may still be on their way there.
  std::vector<Bicho*> PresosCon(const Bicho& preso) const;

 private:
  struct Carcel {
    Nombre32 nombre, posicionPatrulla;
    std::vector<Nombre32> celdas;
  };

  const Carcel* Busca(int32_t indice) const;

  std::vector<Carcel> carceles;
};
