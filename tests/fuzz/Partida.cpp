// A saved game in which some bytes are wrong.
#include "Base/utils/FlujoMemoria.h"
#include "PartidaDanada.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  static InstalacionPartida instalacion;
  static const std::vector<uint8_t> bueno = [] {
    std::vector<uint8_t> juego = instalacion.Graba();
    juego.resize(juego.size() - 4);  // its checksum would tell at once
    return juego;
  }();
  std::vector<uint8_t> juego = Dana(bueno, datos, cuantos);
  auto flujo = FlujoLectura::DePartida(juego);
  if (flujo && Partida::Carga("damaged game", *flujo))
    for (int i = 0; i < 3; ++i) partida->Actualiza(true);
  return 0;
}
