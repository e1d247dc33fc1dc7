// An entity's definition, and its record in a saved game.
#include "Mundo/Bicho/Bicho.h"

#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/GestorNotacion.h"
#include "Mundo/Mundo.h"
#include "comun/Suelos.h"

// Runs an entity that loads for one tick in a small yard, saves it and reads the record into a
// second entity.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  static GestorNotacion gestor;
  gestorNotacion = &gestor;
  Mundo patio;
  mundo = &patio;
  patio.AnadeEscenario(HazEscenario("YARD", {Losa(0, 0, 1000, 1000, 10)}));

  FlujoEscritura guardado;
  if (const auto arbol = gestor.LeeBytes({datos, cuantos})) {
    Bicho bicho;
    if (bicho.Carga(arbol->Raiz())) {
      bicho.IniciaEnMundo();
      bicho.Actualiza();
      bicho.Serializa(guardado);
    }
  }
  // When nothing was saved, the input itself serves as the record, so raw bytes reach the same
  // reader.
  const auto bytes = guardado.Datos().empty() ? std::span(datos, cuantos) : guardado.Datos();
  FlujoLectura lectura({bytes.begin(), bytes.end()});
  Bicho cargado;
  cargado.Serializa(lectura);
  // A record that failed to read isn't restored.
  if (!lectura.Fallo()) cargado.RestauraTrasCarga();
  return 0;
}
