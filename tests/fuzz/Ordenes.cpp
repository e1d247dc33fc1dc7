// The orders of other players, as their messages bring them.
#include <cstdlib>

#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Mundo.h"
#include "Mundo/Ordenes/DespachadorOrdenes.h"
#include "Mundo/Ordenes/Orden.h"
#include "comun/Suelos.h"

namespace {

// Uses all that an order names.
struct Oyente final : Comportamiento {
  void ProcesarMensaje(CodigoMensaje, ParametroMensaje parametro) override {
    Orden orden = *parametro.Como<const Orden>();
    OrdenSustituyeAnterior(orden, orden);
    FlujoEscritura flujo;
    ::Serializa(flujo, orden);
    if (flujo.Fallo()) std::abort();
  }
};

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  Mundo patio;
  mundo = &patio;
  patio.AnadeEscenario(HazEscenario("YARD", {Losa(0, 0, 1000, 1000, 10)}));
  auto bicho = std::make_unique<Bicho>();
  bicho->token = "A";
  bicho->SetComportamiento(std::make_unique<Oyente>());
  patio.AnadeBicho(std::move(bicho));
  DespachadorOrdenes().Ejecuta({datos, cuantos}, 1000);
  return 0;
}
