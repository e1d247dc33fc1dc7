// Painting in layers, for whoever makes another kind of file of it. Estampas.cpp tells what a layer is.
#pragma once

#include <initializer_list>
#include <map>
#include <string>
#include <vector>

#include "Lienzo.h"

class ElementoNotacion;

// Colours that layers may call by name.
using NombresTono = std::map<std::string, Tono>;

struct Capas {
  Capas(const ElementoNotacion* l, const Vector3& e = {0, 0, 1}, const NombresTono* n = nullptr)
      : lista(l), en(e), nombres(n) {}
  const ElementoNotacion* lista;  // may be null
  Vector3 en;                     // as a layer's EN, for all of them
  const NombresTono* nombres;     // may be null
};

// The layers of each list in turn.
std::vector<Tono> PintaCapas(PuntoEntero2 tamano, std::initializer_list<Capas> listas,
                             const Tono& papel = {});
// The same on a picture that is there.
std::vector<Tono> PintaCapas(PuntoEntero2 tamano, std::initializer_list<Capas> listas,
                             std::vector<Tono> debajo);
