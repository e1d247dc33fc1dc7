#include "Base/utils/Configuracion.h"
#include "Base/utils/FicheroMemoria.h"
#include "Medios/Input/ReproductorInput.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  static Configuracion ajustes;  // says how loud a recording's speech is
  configuracion = &ajustes;
  const auto reproductor =
      ReproductorInput::Lee(std::make_unique<FicheroMemoria>(std::vector<uint8_t>(datos, datos + cuantos)));
  for (int tick = 0; reproductor && !reproductor->Acabado() && tick < 1000; ++tick) reproductor->Frame(tick);
  return 0;
}
