// What the fuzz targets of saved games share: a good game, and a way to damage it.
#pragma once

#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "Base/utils/GestorNotacion.h"
#include "Base/utils/SistemaFicheros.h"
#include "Jugador/Partida/Partida.h"
#include "Mundo/Bicho/Bicho.h"
#include "comun/Suelos.h"

// An installation with one mission, which is running.
class InstalacionPartida {
 public:
  InstalacionPartida() {
    const std::filesystem::path mision = carpeta / "DATA/MISIONES/YARD";
    std::filesystem::create_directories(mision);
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
      .INTENDENCIA [ .FLAGS ( F ) .ZONAS ( [ .NOMBRE Z ] ) .FINMISION [ .BICHOSVIP ( [ .BICHO A ] ) .OBJETIVOS ( B ) ]
        .ALARMAS [ .LISTA_ALARMAS ( [ .NOMBRE BELL .LUCES ( B ) ] ) ] .LISTAS_BICHOS ( [ .NOMBRE L .BICHOS ( A B ) ] )
        .REGLAS ( [ .CONDICIONES ( ( CondBichosEnZona [ .BICHOS L .ZONA Z .NEGADA 1 ] ) ( CondInfoJug [ .NEGADA 1 ] ) )
                    .OPERACIONES ( ( OperActivaAlarma [ .ALARMA BELL ] ) ( OperCambiaFlagIntendencia [ .NOMBREFLAG F ] ) ) ] ) ]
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
  }
  ~InstalacionPartida() {
    Partida::Termina();
    std::filesystem::remove_all(carpeta);
  }

  const std::filesystem::path& Carpeta() const { return carpeta; }
  std::vector<uint8_t> Graba() {
    if (!partida->Graba("OUTPUT\\GOOD.SAV")) std::abort();
    return *ficheros.LeeFicheroEntero("OUTPUT\\GOOD.SAV");
  }

 private:
  std::filesystem::path carpeta =
      std::filesystem::temp_directory_path() / ("brev-fuzz-" + std::to_string(getpid()));
  SistemaFicheros ficheros;
  GestorNotacion notacion;
};

// Each five bytes of the input are a place and what stands there, or where the game ends.
inline std::vector<uint8_t> Dana(std::vector<uint8_t> juego, const uint8_t* datos, size_t cuantos) {
  for (; cuantos >= 5 && !juego.empty(); datos += 5, cuantos -= 5) {
    const size_t donde = (datos[0] | datos[1] << 8 | datos[2] << 16) % juego.size();
    if (datos[3] == 0xFF)
      juego.resize(donde);
    else
      juego[donde] = datos[4];
  }
  return juego;
}
