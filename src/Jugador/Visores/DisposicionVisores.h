// The ways in which up to six viewers share the screen.
#pragma once

#include <vector>

#include "Base/utils/Tipos.h"

// The first ten are fixed; in the last one a single viewer has any rectangle. Briefings and scripts name them
// by number.
inline constexpr int kDisposicionLibre = 10;
inline constexpr int kMaxVisores = 6;

// Where the viewers of a fixed layout lie; together they fill the area.
std::vector<Rect> CalculaDisposicion(int disposicion, const Rect& area);
