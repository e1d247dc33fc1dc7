#include "Jugador/Partida/Partida.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <tuple>

#include "Base/utils/GeneradorAleatorio.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "EntornoPartida.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Ente.h"
#include "Mundo/Bicho/PuntoManejo.h"
#include "Mundo/Perfiles/GestorPerfiles.h"
#include "Mundo/Perfiles/ListaMisiones.h"
#include "Mundo/Perfiles/Perfil.h"
#include "Mundo/Suelo/Escenario.h"
#include "comun/DiscoLleno.h"

using testing::HasSubstr;
using PartidaTest = EntornoPartida;

namespace {

std::string Cosa(std::string_view token, int x, std::string_view claves = "") {
  return "[ .TOKEN " + std::string(token) + " .POS [ .ESC YARD .XYZ ( " + std::to_string(x) + " 200 50 ) ] " +
         std::string(claves) + " ]";
}

std::string Gente() {
  std::string todos = ".BICHOS (";
  for (int i = 0; i < 12; ++i)
    todos += Cosa("T" + std::to_string(i), 50 * i,
                  i % 2 ? ".BANDO ALIADO .LISTAS ( EJEC VISI SELE )"
                        : ".BANDO ALEMAN .COMPORTAMIENTO ( ComporGenerico [ ] ) .LISTAS ( EJEC CHOC )");
  return todos + ") .ENTES ( ( Ente [ .TOKEN PATROL ] ) )";
}

// What players and behaviours may do between two ticks, chosen by the tick alone: people are moved, change
// sides and sets, refer to each other, come and go.
void Agita() {
  GeneradorAleatorio azar("tick " + std::to_string(partida->GetTick()));
  Mundo& m = partida->GetMundo();
  const auto alguien = [&] {
    return m.Bichos().begin()[azar.Siguiente() % static_cast<int>(m.Bichos().size())];
  };
  Bicho &uno = *alguien(), &otro = *alguien();
  switch (azar.Siguiente() % 8) {
    case 0: uno.PonPosicionEnProximoTick({{300, 300, 10}, uno.GetSector()}, 77); break;
    case 1: uno.SetBando(static_cast<Bando>(azar.Siguiente() % 3)); break;
    case 2: m.DesregistraBicho(uno, VISI | SELE); break;
    case 3: m.RegistraBicho(uno, VISI | SELP | FLAE); break;
    case 4: uno.SetTransporte(&otro); break;
    case 5: m.cambiosSectores.ActivaFlags(*uno.GetSector(), 1u << (azar.Siguiente() % 20 + 2)); break;
    case 6:
      if (m.Bichos().size() > 6) m.EliminaBicho(uno);
      break;
    default: {
      auto nuevo = std::make_unique<Bicho>();
      nuevo->IniciaSimple("NEW" + std::to_string(partida->GetTick()), "ALEMAN", "", nullptr);
      nuevo->PonPosicion({{500, 500, 10}, otro.GetSector()}, 0);
      m.RegistraBicho(m.AnadeBicho(std::move(nuevo)), EJEC | VISI);
    }
  }
}

uint32_t Corre(int ticks) {
  for (int i = 0; i < ticks; ++i) {
    partida->Actualiza(true);
    Agita();
  }
  return partida->GetSuma();
}

}  // namespace

TEST_F(PartidaTest, StartsTicksAndEnds) {
  ASSERT_TRUE(Arranca(".BICHOS (" + Cosa("A", 100, ".LISTAS ( EJEC )") + ")"));
  EXPECT_EQ(mundo, &partida->GetMundo());
  EXPECT_EQ(mundo->BuscaBichoPorToken("a")->GetPosicion().z, 10) << "it is put on the ground";
  for (int i = 0; i < 10; ++i) partida->Actualiza(i % 2 == 0);  // it stands still every other frame
  EXPECT_EQ(partida->GetTick(), 5);
  Partida::Termina();
  EXPECT_FALSE(partida || mundo);
}

TEST_F(PartidaTest, AGameThatWasLoadedGoesOnAsIfNothingHadHappened) {
  for (int tick = 0; tick < 25; ++tick) {
    SCOPED_TRACE(tick);
    ASSERT_TRUE(Arranca(Gente()));
    const uint32_t guardada = Corre(tick);
    ASSERT_TRUE(partida->Graba("OUTPUT\\A.SAV"));
    const uint32_t despues = Corre(500);

    ASSERT_TRUE(Partida::Carga("OUTPUT\\A.SAV"));
    EXPECT_EQ(partida->GetTick(), tick);
    EXPECT_EQ(partida->GetSuma(), guardada);
    ASSERT_TRUE(partida->Graba("OUTPUT\\B.SAV"));
    EXPECT_EQ(Lee("OUTPUT/A.SAV"), Lee("OUTPUT/B.SAV"));
    EXPECT_EQ(Corre(500), despues);
  }
}

TEST_F(PartidaTest, WhatFailsToStartSaysWhyAndLeavesTheRunningMissionAlone) {
  ASSERT_TRUE(Arranca(Gente()));
  const uint32_t suma = Corre(5);
  Partida* const antes = partida;
  struct Caso {
    std::string mundo, resto;
    std::vector<std::string> motivo;
  };
  const Caso casos[] = {
      {".ZONASFLOTANTES ( [ .NOMBRE Z .ESCENARIO YARD ] )", "", {"floating zone 0 Z", "LISTA_POLYS"}},
      {".BICHOS ( [ .TOKEN A ] )", "", {"entity A", "POS", "YARD.MIS", "BICHOS"}},
      {".BICHOS (" + Cosa("A", 1, ".LISTAS ( ( ) )") + ")", "", {"entity A", "LISTAS"}},
      {".ENTES ( ( EntePatrulla [ .TOKEN P ] ) )", "", {"EntePatrulla", "can't be read"}},
      {"", ".FICHEROS [ .STR NO.STR ]", {"YARD\\NO.STR"}},
      {"", ".VISORES [ .XYZ ( 1 2 3 ) ]", {"VISORES", "scenario"}},
  };
  for (const Caso& caso : casos) {
    testing::internal::CaptureStderr();
    EXPECT_FALSE(Arranca(caso.mundo, caso.resto)) << caso.mundo << caso.resto;
    const std::string informe = testing::internal::GetCapturedStderr();
    for (const std::string& motivo : caso.motivo) EXPECT_THAT(informe, HasSubstr(motivo));
  }
  for (const char* fichero : {"[ ]", "[ .MUNDO [ ] ]", "[ .MUNDO [ .ESCENARIOS ( [ .NOMBRE A ] ) ] ]",
                              "[ .MUNDO [ .ESCENARIOS ( [ .NOMBRE A .SECTORES NO.SEC ] ) ] ]", "[ ."}) {
    Pon(kFichero, fichero);
    EXPECT_FALSE(Partida::Arranca({"YARD", "YARD"})) << fichero;
  }
  EXPECT_FALSE(Partida::Arranca({"NO", "NO"}));
  EXPECT_EQ(partida, antes);
  EXPECT_EQ(partida->GetSuma(), suma);
  EXPECT_EQ(mundo, &partida->GetMundo());
}

TEST_F(PartidaTest, ADamagedGameSaysWhatIsWrongAndLeavesTheRunningMissionAlone) {
  ASSERT_TRUE(Arranca(Gente()));
  const uint32_t suma = Corre(5);
  ASSERT_TRUE(partida->Graba("OUTPUT\\A.SAV"));
  Partida* const antes = partida;
  std::string juego = Lee("OUTPUT/A.SAV");
  const auto prueba = [&](std::string bytes, std::initializer_list<const char*> motivos) {
    Pon("OUTPUT/BAD.SAV", bytes);
    testing::internal::CaptureStderr();
    EXPECT_FALSE(Partida::Carga("OUTPUT\\BAD.SAV"));
    const std::string informe = testing::internal::GetCapturedStderr();
    for (const char* motivo : motivos) EXPECT_THAT(informe, HasSubstr(motivo));
  };
  prueba("", {"BAD.SAV"});
  prueba(juego.substr(0, juego.size() / 2), {"BAD.SAV"});
  std::string cambiada = juego;
  cambiada[juego.size() / 2] ^= 1;
  prueba(cambiada, {"BAD.SAV", "damaged"});

  juego.resize(juego.size() - 4);  // nothing tells of the damage then but the contents
  std::string otra = juego;
  otra[8]++;
  prueba(otra, {"BAD.SAV", "another version"});
  otra = juego;
  otra[otra.find("ComporGenerico")] = 'X';
  prueba(otra, {"BAD.SAV", "entity T0", "XomporGenerico"});

  std::filesystem::rename(carpeta / kFichero, carpeta / "GONE");
  prueba(juego, {"BAD.SAV", "YARD.MIS"});
  EXPECT_FALSE(Partida::Carga("OUTPUT\\NO.SAV"));
  EXPECT_EQ(partida, antes);
  EXPECT_EQ(partida->GetSuma(), suma);
}

TEST_F(PartidaTest, ASaveThatFailsKeepsTheEarlierGameAndTheMission) {
  ASSERT_TRUE(Arranca(Gente()));
  ASSERT_TRUE(partida->Graba("OUTPUT\\A.SAV"));
  const std::string juego = Lee("OUTPUT/A.SAV");
  const uint32_t suma = Corre(5);
  {
    const DiscoLleno lleno;
    EXPECT_FALSE(partida->Graba("OUTPUT\\A.SAV"));
  }
  EXPECT_EQ(Lee("OUTPUT/A.SAV"), juego);
  EXPECT_EQ(partida->GetSuma(), suma);
}

TEST_F(PartidaTest, TheBaseFileServesWhatTheMissionLeavesToIt) {
  Pon("DATA/MISIONES/YARD/BASE.MIS",
      "[ .MUNDO [ .ESCENARIOS ( [ .NOMBRE CELLAR .SECTORES YARD.SEC ] )"
      " .BICHOS (" +
          Cosa("A", 700) + Cosa("B", 800) + ") ] ]");
  ASSERT_TRUE(Arranca(".BICHOS (" + Cosa("a", 100) + ")", ".BAS BASE.MIS"));
  EXPECT_EQ(mundo->IndiceEscenario("cellar"), 1);
  EXPECT_EQ(mundo->Bichos().size(), 2u) << "of two with one name the first stays";
  EXPECT_EQ(mundo->BuscaBichoPorToken("A")->GetPosicion().x, 100);
}

TEST_F(PartidaTest, ScenariosAtNightHaveAGroundOfTheirOwn) {
  EscritorSEC noche("YARD");
  noche.Anade(Losa(0, 0, 50, 50));
  Pon("DATA/MISIONES/YARD/NIGHT.SEC", noche.Bytes());
  const auto arranca = [&](std::string_view nocturno) {
    Pon(kFichero,
        "[ .MUNDO [ .ESCENARIOS ( [ .NOMBRE YARD .SECTORES YARD.SEC .SECTORES_NOCHE NIGHT.SEC ] )"
        " .ESPECIAL_ESCENARIOS ( [ .NOMBRE YARD .NOCTURNO " +
            std::string(nocturno) + " ] ) ] ]");
    EXPECT_TRUE(Partida::Arranca({"YARD", "YARD"}));
    return mundo->GetEscenario(0)->limites.maxX;
  };
  EXPECT_EQ(arranca("1"), 50);
  EXPECT_EQ(arranca("0"), 1000);
}

TEST_F(PartidaTest, SettingsComeFromTheMissionAndBackFromTheSavedGame) {
  ASSERT_TRUE(
      Arranca(".ENCOMBATE 1 .INFILTRACION 0 .COLORVISTAALIADOCERCA ( 255 0 255 )"
              " .DATOS_LUZAMBIENTE [ .NOCTURNA 1 .COLORIZE ( 1 2 ) ]",
              ".VISORES [ .ESC YARD .XYZ ( 1 2 3 ) .ANGULO 40 ]"));
  mundo->PonTipoObjeto(TipoBicho::BOTELLA);
  partida->cuentaAtras.Arranca({0, 0, 1}, EventoMision{7});
  for (int i = 0; i < 2; ++i) {
    EXPECT_TRUE(mundo->EnCombate() && !mundo->Infiltracion());
    EXPECT_EQ(mundo->GetColorVista(Mundo::ColorVista::AliadoCerca, 0), 0xF81F);
    EXPECT_EQ(mundo->GetColorVista(Mundo::ColorVista::AlemanCerca, -1), 0x11C3);
    EXPECT_TRUE(mundo->TieneTipoObjeto(TipoBicho::BOTELLA) && !mundo->TieneTipoObjeto(TipoBicho::RADIO));
    EXPECT_EQ(mundo->Graficos().GetModoLuz(), ModoLuz::Noche) << "a tint takes three numbers";
    EXPECT_EQ(partida->GetInicioVisores().angulo, 40.0f);
    EXPECT_EQ(partida->GetInicioVisores().inclinacion, std::nullopt);
    EXPECT_EQ(partida->cuentaAtras.Queda(), (CuentaAtras::Tiempo{0, 0, 1}));
    ASSERT_TRUE(partida->Graba("OUTPUT\\A.SAV"));
    ASSERT_TRUE(Partida::Carga("OUTPUT\\A.SAV"));
  }
}

TEST_F(PartidaTest, AnEntryWithoutGroundIsNoScenario) {
  Pon(kFichero, "[ .MUNDO [ .ESCENARIOS ( [ .NOMBRE PLAN ] [ .NOMBRE YARD .SECTORES YARD.SEC ] ) ] ]");
  ASSERT_TRUE(Partida::Arranca({"YARD", "YARD"}));
  for (int i = 0; i < 2; ++i) {
    EXPECT_EQ(mundo->IndiceEscenario("YARD"), 0);
    EXPECT_EQ(mundo->Graficos().IndiceEscenario("YARD"), 0) << "its look goes with its ground";
    ASSERT_TRUE(partida->Graba("OUTPUT\\A.SAV"));
    ASSERT_TRUE(Partida::Carga("OUTPUT\\A.SAV"));
  }
}

TEST_F(PartidaTest, AMissionCanLeaveOutAZoneOfTheGround) {
  const auto fuera = [] { return mundo->GetEscenario(0)->GetSector(0)->Es(Sector::kFueraMapa); };
  ASSERT_TRUE(Arranca(".FUERA_DE_JUEGO ( [ .ESC YARD .ZONA_SECTORES NO ] [ .ESC NO .ZONA_SECTORES ALL ] )"));
  EXPECT_FALSE(fuera());
  ASSERT_TRUE(Arranca(".FUERA_DE_JUEGO ( [ .ESC yard .ZONA_SECTORES ALL ] )"));
  EXPECT_TRUE(fuera());
  ASSERT_TRUE(partida->Graba("OUTPUT\\A.SAV"));
  ASSERT_TRUE(Partida::Carga("OUTPUT\\A.SAV"));
  EXPECT_TRUE(fuera());
}

TEST_F(PartidaTest, AnOlderGameKnowsWhatTheProfileHasCollectedSince) {
  const ListaMisiones misiones;
  GestorPerfiles perfiles(misiones);
  Perfil activo;
  activo.id = perfiles.CreaPerfil("ANA");
  gestorPerfiles = &perfiles;
  perfil = &activo;
  ASSERT_TRUE(Arranca(""));
  ASSERT_TRUE(partida->Graba("OUTPUT\\A.SAV"));
  mundo->MarcaTipoObjeto(TipoBicho::BOTELLA);
  EXPECT_TRUE(Partida::Carga("OUTPUT\\A.SAV"));
  EXPECT_TRUE(mundo->TieneTipoObjeto(TipoBicho::BOTELLA) && !mundo->TieneTipoObjeto(TipoBicho::RADIO));
  gestorPerfiles = nullptr;
  perfil = nullptr;
}

TEST(CuentaAtras, EveryTenthTakesThreeTicksAndTheLastOneFiresTheEvent) {
  CuentaAtras cuenta;
  cuenta.Arranca({1, 0, 0}, EventoMision{9});
  for (int i = 0; i < 3; ++i) EXPECT_EQ(cuenta.Actualiza(), EventoMision::Ninguno);
  EXPECT_EQ(cuenta.Queda(), (CuentaAtras::Tiempo{0, 59, 9}));
  cuenta.Arranca({0, 0, 0}, EventoMision{9});
  EXPECT_EQ(cuenta.Actualiza(), EventoMision::Ninguno);
  EXPECT_EQ(cuenta.Actualiza(), EventoMision::Ninguno);
  EXPECT_EQ(cuenta.Actualiza(), EventoMision{9});
  EXPECT_EQ(cuenta.Queda(), std::nullopt);
}
