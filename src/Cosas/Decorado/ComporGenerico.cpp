#include "Cosas/Decorado/ComporGenerico.h"

#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Marcas.h"

bool ComporGenerico::AsignarDueno(Bicho& bicho) {
  if (!Comportamiento::AsignarDueno(bicho)) return false;
  bicho.clasesRecogida |= kRecogidaObjeto;
  return true;
}
