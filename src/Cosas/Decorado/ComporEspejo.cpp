#include "Cosas/Decorado/ComporEspejo.h"

#include "Base/utils/FlujoMemoria.h"
#include "Cosas/Armas/LimitesInventario.h"

bool ComporEspejo::Lee(const ElementoNotacion&) {
  datos.ticksDeslumbrado = EnteroGlobal("TICKS_DESLUMBRADO");
  return true;
}

void ComporEspejo::SerializaCampos(FlujoMemoria& flujo) { flujo.Campo(datos.ticksDeslumbrado); }
