// The order in which the things of a layer are painted: what stands behind others comes first.
#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

class GEItemDibujo;

// Their outlines in the view must have been projected. Of two that cover each other and stand neither way,
// the one that was made later comes first. Where they stand in a ring, it is cut at the one with the fewest
// behind it.
void OrdenaPorProfundidad(std::vector<GEItemDibujo*>& items, size_t vista);

// Its two steps, which name things by their places in the list: all pairs that cover each other on the screen
// and of which one stands behind, and the order that follows from those.
struct ParProfundidad {
  uint32_t detras, delante;
};
std::vector<ParProfundidad> ParesQueSeTapan(std::span<GEItemDibujo* const> items, size_t vista);
std::vector<uint32_t> OrdenDePares(size_t cuantos, std::span<const ParProfundidad> pares);
