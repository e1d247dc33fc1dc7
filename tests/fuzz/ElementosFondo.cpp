// Damaged descriptions of backgrounds: whatever loads is switched on and off.
#include "Medios/EngineGrafico/ElementosFondo.h"

#include "Medios/EngineGrafico/CamaraFondo.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  ElementosFondo elementos;
  elementos.Lee({datos, cuantos}, "input");
  CamaraFondo camara;
  camara.piezas.resize(4);
  for (int i = 0; i < 4; ++i) {
    elementos.Activa(i);
    camara.indice = i;
    elementos.Aplica(camara);
  }
  elementos.Desactiva(1);
  elementos.Aplica(camara);
  return 0;
}
