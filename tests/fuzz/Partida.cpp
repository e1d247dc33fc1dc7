#include "utils/FlujoMemoria.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  auto flujo = FlujoLectura::DePartida({datos, cuantos});
  while (flujo && !flujo->Fallo()) {
    Nombre32 nombre;
    std::vector<Punto2> puntos;
    flujo->Nombre(nombre);
    flujo->Puntos(puntos);
  }
  return 0;
}
