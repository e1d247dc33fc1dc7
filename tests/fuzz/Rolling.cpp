#include "Input/ReproductorInput.h"
#include "utils/FicheroMemoria.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  const auto reproductor =
      ReproductorInput::Lee(std::make_unique<FicheroMemoria>(std::vector<uint8_t>(datos, datos + cuantos)));
  for (int tick = 0; reproductor && !reproductor->Acabado() && tick < 1000; ++tick) reproductor->Frame(tick);
  return 0;
}
