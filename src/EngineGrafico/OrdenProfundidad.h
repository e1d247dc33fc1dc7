// The order in which the things of a layer are painted: what stands behind others comes first.
#pragma once

#include <cstddef>
#include <vector>

class GEItemDibujo;

// Their outlines in the view must have been projected. Of two that cover each other and stand neither way,
// the one that was made later comes first. Where they stand in a ring, it is cut at the one with the fewest
// behind it.
void OrdenaPorProfundidad(std::vector<GEItemDibujo*>& items, size_t vista);
