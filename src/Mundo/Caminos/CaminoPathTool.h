// A path as it is walked: the steps of a route, each with the point to go to.
#pragma once

#include <cstdint>
#include <vector>

#include "Mundo/Caminos/Trayecto.h"

class FlujoMemoria;
struct BordeSector;

enum class CambioPostura : int32_t { Ninguno, SaltaAlAgua, SaleDelAgua, SeAgacha };

struct ElementoCamino {
  PasoTrayecto paso;
  // The point by which the element is entered, and mostly the edge of the last element on which that point
  // lies.
  Vector3 punto = {};
  BordeSector* borde = nullptr;
  int32_t pieza = -1;  // which free piece of that edge; -1 for all of it
  // What holds on the way from there to the next element.
  CambioPostura cambio = CambioPostura::Ninguno;
  Vector3 puntoCambio = {};
};

struct CaminoPathTool {
  void Vacia();            // keeps its room
  float Longitud() const;  // what transfers leap over doesn't count
  Vector3 PuntoTras(size_t i) const { return i + 1 < elementos.size() ? elementos[i + 1].punto : fin.punto; }
  void Serializa(FlujoMemoria& flujo);

  std::vector<ElementoCamino> elementos;  // the first is where it starts; none without a path
  PosicionMundo fin;
};
