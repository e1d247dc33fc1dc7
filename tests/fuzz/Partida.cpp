// A saved game in which some bytes are wrong. The input says which: each five bytes are a place and what
// stands there, or where the file ends.
#include "Juego/Partida.h"

#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "Juego/Bicho.h"
#include "comun/Suelos.h"
#include "utils/FlujoMemoria.h"
#include "utils/GestorNotacion.h"
#include "utils/SistemaFicheros.h"

namespace {

namespace fs = std::filesystem;

// An installation with one mission, and a game of it.
class Instalacion {
 public:
  Instalacion() {
    const fs::path mision = carpeta / "DATA/MISIONES/YARD";
    fs::create_directories(mision);
    EscritorSEC patio("YARD", {"ALL"});
    patio.Anade(Losa(0, 0, 500, 1000));
    patio.Anade(Losa(500, 0, 1000, 1000));
    std::ofstream(mision / "YARD.SEC", std::ios::binary) << patio.Bytes();
    std::ofstream(mision / "YARD.MIS") << R"([ .MUNDO [
      .ESCENARIOS ( [ .NOMBRE YARD .SECTORES YARD.SEC ] )
      .BICHOS (
        [ .TOKEN A .BANDO ALIADO .POS [ .ESC YARD .XYZ ( 100 200 0 ) ] .LISTAS ( EJEC VISI )
          .VOLCOLISION ( Cilindro [ .RADIO 8 .ALTURA 40 ] ) .PUNTOMANEJO [ .TIPO ZODIAC .PUNTOS ( [ .POS ( 1 2 3 ) ] ) ]
          .ZONASELECCION ( Esfera [ .RADIO 12 ] ) ]
        [ .TOKEN B .BANDO ALEMAN .POS [ .ESC YARD .XYZ ( 700 200 0 ) ] .LISTAS ( EJEC SELE )
          .COMPORTAMIENTO ( ComporGenerico [ ] ) ] )
      .ENTES ( ( Ente [ .TOKEN PATROL ] ) ) .CHUMINADAS ( ( CHUMINADA [ ] ) ) ] ])";
    ficheros.Inicia(carpeta.string() + "/");
    sistemaFicheros = &ficheros;
    gestorNotacion = &notacion;
    if (!Partida::Arranca({"YARD", "YARD"})) std::abort();
    Mundo& m = partida->GetMundo();
    Bicho &a = *m.BuscaBichoPorToken("A"), &b = *m.BuscaBichoPorToken("B");
    m.AnadeBichoARejilla(a);
    m.AnadeProtegido(b);
    m.cambiosSectores.ActivaFlags(*a.GetSector(), Sector::kRalentiza);
    m.cambiosSectores.AnadeCambioSector(*a.GetSector(), b.GetSector(), Sector::kValla, 0);
    partida->Actualiza(true);
    m.EliminaBicho(b);
    partida->Graba("OUTPUT\\GOOD.SAV");
    juego = *ficheros.LeeFicheroEntero("OUTPUT\\GOOD.SAV");
  }
  ~Instalacion() {
    Partida::Termina();
    fs::remove_all(carpeta);
  }
  std::vector<uint8_t> juego;

 private:
  fs::path carpeta = fs::temp_directory_path() / ("brev-fuzz-" + std::to_string(getpid()));
  SistemaFicheros ficheros;
  GestorNotacion notacion;
};

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  static Instalacion instalacion;
  std::vector<uint8_t> juego = instalacion.juego;
  for (; cuantos >= 5 && !juego.empty(); datos += 5, cuantos -= 5) {
    const size_t donde = (datos[0] | datos[1] << 8 | datos[2] << 16) % juego.size();
    if (datos[3] == 0xFF)
      juego.resize(donde);
    else
      juego[donde] = datos[4];
  }
  auto flujo = FlujoLectura::DePartida(juego);
  if (flujo && Partida::Carga("damaged game", *flujo))
    for (int i = 0; i < 3; ++i) partida->Actualiza(true);
  return 0;
}
