// Painting in layers, for whoever makes another kind of file of it. Estampas.cpp tells what a layer is.
#pragma once

#include <initializer_list>
#include <vector>

#include "Lienzo.h"

class ElementoNotacion;

struct Capas {
  Capas(const ElementoNotacion* l, const Vector3& e = {0, 0, 1}) : lista(l), en(e) {}
  const ElementoNotacion* lista;  // may be null
  Vector3 en;                     // as a layer's EN, for all of them
};

// The layers of each list in turn.
std::vector<Tono> PintaCapas(PuntoEntero2 tamano, std::initializer_list<Capas> listas,
                             const Tono& papel = {});
