// A compact saved game in which some bytes were wrong before it was compressed, so its checksum holds.
#include "Base/utils/CompresorDeflate.h"
#include "Base/utils/DescompresorInflate.h"
#include "Base/utils/FicheroMemoria.h"
#include "Base/utils/ParametrosGlobales.h"
#include "PartidaDanada.h"

namespace {

std::vector<uint8_t> GrabaSencillo(InstalacionPartida& instalacion, ParametrosGlobales& parametros) {
  sistemaFicheros->EscribeFicheroEntero("DATA\\PARGLOBAL.DAT",
                                        "[ .DATOS_POR_NOMBRE ( ( GRABACARGASENCILLO INT 1 ) ) ]");
  parametros.Carga();
  parametrosGlobales = &parametros;
  const std::vector<uint8_t> comprimido = instalacion.Graba();
  FicheroMemoria fichero;
  fichero.Escribe(comprimido.data(), comprimido.size());
  fichero.Busca(0, Desde::Principio);
  DescompresorInflate descompresor;
  if (!descompresor.Abre(fichero)) std::abort();
  std::vector<uint8_t> juego(1 << 16);
  juego.resize(descompresor.Lee(juego.data(), juego.size()));
  return juego;
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  static ParametrosGlobales parametros;
  static InstalacionPartida instalacion;
  static const std::vector<uint8_t> bueno = GrabaSencillo(instalacion, parametros);
  const std::vector<uint8_t> juego = Dana(bueno, datos, cuantos);

  FicheroMemoria fichero;
  CompresorDeflate compresor;
  compresor.Abre(fichero);
  compresor.Escribe(juego.data(), juego.size());
  compresor.Cierra();
  const auto bytes = fichero.Datos();
  std::ofstream(sistemaFicheros->RutaCompleta("OUTPUT\\BAD.SAV"), std::ios::binary)
      .write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
  if (Partida::Carga("OUTPUT\\BAD.SAV"))
    for (int i = 0; i < 3; ++i) partida->Actualiza(true);
  else if (juego == bueno)
    std::abort();
  return 0;
}
