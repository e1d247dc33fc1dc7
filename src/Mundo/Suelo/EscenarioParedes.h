// How the walls of a scenario's ground follow each other.
#pragma once

#include <cstddef>

struct BordeSector;

// The next wall around one end of this one, across at most so many edges that can be walked over; null when
// there is none.
BordeSector* ParedContigua(const BordeSector& pared, bool adelante, size_t numBordes);
