/*
 * Adds kObjetoSuelto to its owner's pickup classes once the base accepts it.
 */
#include "Juego/Comportamientos/ComporGenerico.h"

#include "Juego/Bicho.h"

bool ComporGenerico::AsignarDueno(Bicho& bicho) {
  if (!Comportamiento::AsignarDueno(bicho)) return false;
  bicho.clasesRecogida |= Bicho::kObjetoSuelto;
  return true;
}
