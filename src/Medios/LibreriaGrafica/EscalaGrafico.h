// A copy of a picture in another size.
#pragma once

#include <memory>

class Grafico;

// With its hot spot and palette; null for a scale that leaves nothing, and for kinds of pictures that can't
// be copied.
std::unique_ptr<Grafico> EscalaGrafico(const Grafico& g, float escala);
