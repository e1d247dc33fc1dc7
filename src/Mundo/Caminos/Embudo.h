// Pulls a path tight like a string: it turns only at the corners of sectors and of the obstacles in them.
#pragma once

#include <span>

#include "Mundo/Caminos/ConstructorCamino.h"
#include "Mundo/Caminos/Medidas.h"

// Gives all elements but the first their edges and points, for a way from a point in the first one's sector
// to a point in the last one's.
void AlisaTramo(std::span<ElementoCamino> tramo, Punto2 entrada, Punto2 salida, const TrazadoCamino& trazado);

// The point of the portal nearest to p that keeps the clearance, as far as there is room for that.
Vector3 PuntoDePaso(const caminos::Portal& portal, Punto2 p, const TrazadoCamino& trazado);
