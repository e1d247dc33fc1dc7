#include <fstream>
#include <set>
#include <sstream>

#include "Base/utils/GestorNotacion.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Ruidos/GestorMusica.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Cuerpo/Ruidos/TablaSonidosFisicos.h"
#include "EntornoPrograma.h"
#include "Jugador/Briefing/GuionBriefing.h"
#include "Jugador/Interfaz/InterfazJuego.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Medios/Sonido/FachadaSonido.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Ordenes/Orden.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

struct SonidoPrograma : EntornoPrograma {
  static bool Suena(std::string_view id) { return gestorSonidosStatic->SuenaMuestra(Id4(id)); }
};

}  // namespace

// Streams are numbered as they start.
TEST_F(SonidoPrograma, MenusAndMissionTakeTurnsWithTheirMusic) {
  ASSERT_TRUE(Arranca({"-PruebasMorlano"}));
  Frames(2);
  EXPECT_TRUE(StreamSonando(1));
  gestorAplicacion->PideArrancaMision({"IS", "IS"});
  Frames(3);
  EXPECT_FALSE(StreamSonando(1));
  EXPECT_TRUE(StreamSonando(2));
  EXPECT_EQ(partida->Musica().Fichero(), "M_DEFECT.WAV");
  EXPECT_TRUE(Suena("RIOS"));
  gestorAplicacion->PideMenuEnJuego();
  Frames(2);
  EXPECT_FALSE(StreamSonando(2));
  EXPECT_TRUE(StreamSonando(3));
  gestorAplicacion->PideTerminaPartida();
  Frames(2);
  EXPECT_FALSE(Suena("RIOS"));
}

TEST_F(SonidoPrograma, ARunnerInViewIsHeardAndHisNoiseIsSeen) {
  ASSERT_TRUE(Arranca({"-Warp", "IS"}));
  Frames(3);
  Bicho& el = *mundo->BuscaBichoPorToken("BREVANE");
  const Vector3 meta = el.GetPosicion() + Vector3{120, 0, 0};
  partida->ordenes.Emite(
      el, {VerboOrden::VETE_A_PUNTO, true, 0,
           operandos::Punto{{meta, mundo->GetEscenario(0)->GetSectorEnPunto(EnPlanta(meta))}}});
  Frames(2);
  EXPECT_TRUE(partida->GetVentanas()->Interfaz().voces.tabla.Sonando()) << "he answers";
  bool pasos = false;
  for (int i = 0; i < 18; ++i, Frames(1))
    for (const char* suelo : {"PAT", "PAH", "PSF", "PAG", "PAM"})
      for (const char* variante : {"1", "2", "3", "4"}) pasos |= Suena(std::string(suelo) + variante);
  EXPECT_TRUE(pasos);

  const auto anillos = [this](bool conAnillos) {
    configuracion->pintarSonidos = conAnillos;
    Frames(1);
    return mundo->Graficos().GetEscenarioGrafico(0)->fondo->GetItems(1).size();
  };
  const auto con = anillos(true);
  EXPECT_EQ(con, anillos(false) + 1);
}

// Of an id's lines the first counts, and what the game doesn't know is never heard.
TEST_F(SonidoPrograma, EachListedSoundIsOneOfTheGameAndHasItsFiles) {
  std::ifstream lista(carpeta / "DATA/SONIDOS/SONIDOS.LIS");
  std::set<std::string> vistos;
  for (std::string linea, palabra; std::getline(lista, linea);) {
    std::istringstream palabras(linea);
    if (!(palabras >> palabra) || palabra != "*") continue;
    palabras >> palabra;
    EXPECT_TRUE(vistos.insert(palabra).second) << palabra;
    EXPECT_TRUE(BuscaTipoSonido(SonidoDe(palabra))) << palabra;
    while (palabras >> palabra)
      EXPECT_TRUE(std::filesystem::exists(carpeta / "DATA/SONIDOS" / (palabra + ".WAV"))) << palabra;
  }
  EXPECT_GT(vistos.size(), 100);
}

// However quickly the frames follow each other, or a recording would go astray.
TEST_F(SonidoPrograma, APlaybackWaitsForSpeechAsManyFramesAsItIsLong) {
  std::ofstream(carpeta / "OUTPUT/R.ROL") << "IS\nIS\n640 480\n0 0 0 0 0\n0 1\nWAIT 900 0\n";
  ASSERT_TRUE(Arranca({"-Rolling", "R.ROL"}));
  Frames(2);
  ASSERT_TRUE(dispositivoRaton->Reproductor());
  GuionBriefing guion;
  const auto arbol =
      gestorNotacion->LeeTexto("[ .LINEAS ( ( STARTWAVE [ .FILE HABLA1.WAV ] ) ( WAITWAVE ) ) ]");
  ASSERT_TRUE(guion.Lee(arbol->Raiz(), "test"));
  int frames = 0;
  while (frames < 1000 && !guion.Actualiza()) ++frames;
  EXPECT_EQ(frames, 75);  // three seconds
}
