/*
 * Marks its owner with kRecogidaObjeto, but only if the base accepts it.
 */
#include "Juego/Decorado/ComporGenerico.h"

#include "Juego/Bicho/Bicho.h"

bool ComporGenerico::AsignarDueno(Bicho& bicho) {
  if (!Comportamiento::AsignarDueno(bicho)) return false;
  bicho.clasesRecogida |= kRecogidaObjeto;
  return true;
}
