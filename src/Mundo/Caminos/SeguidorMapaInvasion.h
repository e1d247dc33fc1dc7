// A walker's place on the invasion map, and his choice of the way on.
#pragma once

#include "Mundo/Caminos/MI_Mapa.h"

struct PasoInvasion {
  enum class Tipo : int32_t { Ninguno, Llano, Transfer, Alambrada, Posicion, Ruta };

  void Serializa(FlujoMemoria& flujo);

  Tipo tipo = Tipo::Ninguno;
  PosicionMundo lugar = {};  // the place of the node that the step leads to
  Ref<Bicho> bicho = {};     // the transfer or the wire on the way there
  PosicionNombrada* posicion = nullptr;
  Nombre32 ruta = {};
};

// The first spot that is free; null for none.
PosicionNombrada* PosicionLibre(std::span<PosicionNombrada* const> posiciones);

// The walker takes the edge that has gone unused for longest, by anybody: so walkers spread over the map.
class SeguidorMapaInvasion {
 public:
  bool Inicia(std::string_view nodo);  // an unknown one is the first; false when no edge leaves it

  // Proposes a step, and another one if he asks again without having taken it. Of no kind when there is none.
  PasoInvasion Siguiente();
  void Avanza();  // the walker has taken the step that was proposed
  PasoInvasion SiguienteYAvanza();

  void Serializa(FlujoMemoria& flujo);

 private:
  // By number, for a saved game reads the map after those who walk it.
  struct Tramo {
    AristaInvasion* Arista() const;
    int32_t indice = -1;
    bool deVuelta = false;
  };

  static Tramo Saliendo(const AristaInvasion& arista, const NodoInvasion& nodo);

  Tramo actual, propuesto;
};
