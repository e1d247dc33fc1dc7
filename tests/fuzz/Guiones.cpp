// The script groups of a mission: compiled, run for a few ticks, and their record in a saved game.
#include "Base/utils/GestorNotacion.h"
#include "Mision/Guiones/ListaGruposScript.h"
#include "Mision/Guiones/ScriptEnCurso.h"
#include "Mundo/Mundo.h"
#include "comun/Suelos.h"

// Reads the input as script groups, runs them beside the first script of group 0 in a small yard,
// then saves both and loads them back into the same objects.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  static GestorNotacion gestor;
  gestorNotacion = &gestor;
  Mundo patio;
  mundo = &patio;
  patio.AnadeEscenario(HazEscenario("YARD", {Losa(0, 0, 1000, 1000, 10)}));

  const auto arbol = gestor.LeeBytes({datos, cuantos});
  if (arbol) patio.Grupos().LeeGrupos(arbol->Raiz(), false);
  ScriptEnCurso script;
  // Without such a script nothing is launched, but the ticks and the saving still run.
  if (const GrupoScript* grupo = patio.Grupos().GetGrupo(0); grupo && grupo->GetScript(0)) {
    PeticionScript peticion{*grupo->GetScript(0)};
    script.Lanza(peticion);
  }
  for (int tick = 0; tick < 4; ++tick) {
    script.Continua();
    patio.Grupos().Actualiza();
    patio.Grupos().AlEvento(EventoDe("ABCD"));
  }

  FlujoEscritura guardado;
  script.Serializa(guardado);
  patio.Grupos().Serializa(guardado);
  // An input that isn't notation is taken as the saved record itself.
  const auto bytes = arbol ? guardado.Datos() : std::span(datos, cuantos);
  FlujoLectura lectura({bytes.begin(), bytes.end()});
  // The record has no other guide than its order: the script first, then the groups, as written
  // above.
  script.Serializa(lectura);
  patio.Grupos().Serializa(lectura);
  return 0;
}
