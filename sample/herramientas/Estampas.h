// Painting in layers, for whoever makes another kind of file of it. Estampas.cpp tells what a layer is.
#pragma once

#include <initializer_list>
#include <vector>

#include "Lienzo.h"

class ElementoNotacion;

// The layers of each list in turn; a list may be null.
std::vector<Tono> PintaCapas(PuntoEntero2 tamano, std::initializer_list<const ElementoNotacion*> listas);
