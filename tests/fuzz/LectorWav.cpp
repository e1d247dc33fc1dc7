// Damaged sound files and lists of sounds: whatever opens is played, round its loop.
#include "Medios/Sonido/LectorWav.h"

#include <array>

#include "Base/utils/FicheroMemoria.h"
#include "Medios/Sonido/DispositivoSonido.h"
#include "Medios/Sonido/GestorDatosSonido.h"

// Reads the input as a list of sounds and then as a sound file, whose samples go through a looping
// buffer into a mixer.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  GestorDatosSonido().LeeLista({reinterpret_cast<const char*>(datos), cuantos});

  LectorWav lector;
  if (!lector.Abre(std::make_unique<FicheroMemoria>(std::vector<uint8_t>(datos, datos + cuantos)))) return 0;
  // The header decides the size, so Lee is asked for as many bytes as it declares, whatever the
  // input holds.
  MuestraSonido muestra{0, lector.Cabecera(), std::vector<std::byte>(lector.Cabecera().longitud)};
  lector.Lee(muestra.datos);
  plataforma::Mezclador mezclador(DispositivoSonido::kHz);
  const auto buffer = DispositivoSonido(mezclador).CreaBufferEstatico(muestra, true);
  if (buffer) buffer->Reanuda();
  std::array<int16_t, 512> salida;
  mezclador.Mezcla(salida);
  return 0;
}
