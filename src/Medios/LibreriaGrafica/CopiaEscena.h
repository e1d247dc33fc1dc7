// How a magnifying sight gets at the scene that it shows larger.
#pragma once

#include <functional>

#include "Base/utils/Tipos.h"

class Superficie;

// Copies the lit scene from this place on into the whole surface, so many scene pixels from one to the next.
using CopiaEscena = std::function<void(Superficie& destino, Punto2 desde, float paso)>;
