#include "Mundo/Suelo/PosicionMundo.h"

#include "Mundo/Suelo/Sector.h"

bool MismaPosicionAprox(const PosicionMundo& a, const PosicionMundo& b) {
  return a.sector && b.sector && a.sector->escenario == b.sector->escenario &&
         LongitudCuadrada(a.punto - b.punto) <= 25;
}
