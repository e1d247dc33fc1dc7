// Missions of the sample, played to their end.
#include "EntornoMenus.h"
#include "Jugador/Aplicacion/Campana.h"
#include "Jugador/Menus/VentanaLibreta.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DatosPuertaSector.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Ordenes/Orden.h"
#include "Mundo/Perfiles/Perfil.h"
#include "Mundo/Suelo/Escenario.h"
#include "comun/Png.h"

namespace {

class Resultado : public EntornoMenus {
 protected:
  void Juega(const char* mision) {
    ASSERT_TRUE(Arranca());
    Frames(2);
    Apunta({630, 5});
    perfil->mision = {mision, "IS"};
    campana::ArrancaMision();
    Frames(2);
  }
  static TipoPantalla Actual() { return gestorAplicacion->GetTipoPantalla(); }
  static const Superficie& Vista() { return ventanaPrincipal->dispositivo.Frontal(); }
  static Bicho& Brevane() { return *mundo->BuscaBichoPorToken("BREVANE"); }
  // Unseen, which is quicker.
  static void CorreHasta(const auto& condicion) {
    for (int i = 0; i < 1500 && !condicion(); ++i) partida->Actualiza(true);
    ASSERT_TRUE(condicion());
  }
  static void Ve(float x, float y) {
    const PosicionMundo lugar{{x, y, 0}, mundo->GetEscenario(0)->GetSectorEnPunto({x, y})};
    partida->ordenes.Emite(Brevane(), {VerboOrden::VETE_A_PUNTO, true, 0, operandos::Punto{lugar}});
  }
  static void AbrePuerta(const char* cual) {
    Bicho* const puerta = mundo->BuscaBichoPorToken(cual);
    partida->ordenes.Emite(Brevane(),
                           {VerboOrden::ABRE_CIERRA_PUERTA_INTERIOR, true, 0, operandos::Objetivo{puerta}});
    CorreHasta([=] { return puerta->Datos<DatosPuertaSector>()->abierta; });
  }
  // Alone in the yard: fetches the key and leaves by the gate.
  static void CogeLaLlave() {
    for (Bicho* guardia : mundo->Alemanes()) mundo->EliminaBicho(*guardia);
    AbrePuerta("PUERTA_CASA");
    partida->ordenes.Emite(Brevane(), {VerboOrden::COGE_BICHO, true, 0,
                                       operandos::Objetivo{mundo->BuscaBichoPorToken("LLAVE")}});
    CorreHasta([] { return mundo->Reglas().flags.Valor(0); });
  }
  static void SalePorLaCancela() {
    AbrePuerta("CANCELA");
    Ve(820, 270);
    CorreHasta([] { return mundo->Reglas().demo.Corre(); });  // he is seen to get away
  }
  static void EsperaFin() {
    CorreHasta([] { return mundo->Reglas().finMision.Mostrado().has_value(); });
  }
  void VeLaPagina() {
    Frames(1);
    ASSERT_EQ(Actual(), TipoPantalla::Resultado);
    Frames(25);
  }
};

}  // namespace

TEST_F(Resultado, TheGateWinsTheYardAndLeadsToTheNextMission) {
  Juega("POZO");
  Pulsa(tecla::kEsc);  // the briefing
  CogeLaLlave();
  SalePorLaCancela();
  const auto tiempo = [] {
    return perfil->GetProgreso()->BuscaMision({"POZO", "IS"})->mejorTiempo[Dificultad::Facil];
  };
  const auto ganada = tiempo();
  EXPECT_TRUE(ganada) << "whoever leaves now has won";
  EXPECT_FALSE(gestorAplicacion->PreguntaSalida());
  EXPECT_NE(campana::PorQueNoGraba(), "");
  EsperaFin();
  gestorAplicacion->PideMenuEnJuego();  // Esc at that very moment
  VeLaPagina();
  EXPECT_EQ(tiempo(), ganada);
  EXPECT_EQ(perfil->GetProgreso()->totalAnterior[Dificultad::Facil], 0) << "it was recorded twice";
  EXPECT_EQ(perfil->GetProgreso()->BuscaMision({"MUELLE", "IS"})->estado[Dificultad::Facil],
            EstadoMision::Alcanzada);
  Pulsa(tecla::kEsc);
  Clic({500, 460});
  Pulsa(tecla::kEnter);
  ASSERT_TRUE(partida);
  EXPECT_EQ(partida->GetMision().nombre, "MUELLE");
}

TEST_F(Resultado, TheBriefingTellsTheObjectivesAndTheirWinIsScored) {
  Juega("POZO");
  const Punto2 centro = partida->GetVentanas()->Visores().Visor(0).camara.Centro();
  Frames(175);
  ASSERT_EQ(Actual(), TipoPantalla::Briefing);
  EXPECT_TRUE(MuestraImagen(Vista(), "Briefing", 3000));
  Pulsa(tecla::kEsc);
  ASSERT_EQ(Actual(), TipoPantalla::Juego);
  EXPECT_LT(LongitudCuadrada(partida->GetVentanas()->Visores().Visor(0).camara.Centro() - centro), 9);

  CogeLaLlave();
  partida->GetVentanas()->Libreta().SeleccionaPagina("OBJETIVOS");  // the key has opened it at its own page
  gestorAplicacion->PideLibreta();
  Frames(1);
  EXPECT_TRUE(MuestraImagen(Vista(), "Objetivos", 3000));
  Pulsa(tecla::kEsc);
  SalePorLaCancela();
  EsperaFin();
  Frames(15);
  Clic({320, 400});  // on the ground that the page has covered
  VeLaPagina();
  for (const char* pagina : {"Cumplida", "Estadisticas"}) {
    EXPECT_TRUE(MuestraImagen(Vista(), pagina, 500));
    Pulsa(tecla::kEnter);
  }
  EXPECT_TRUE(MuestraImagen(Vista(), "Puntuacion", 500));
  Pulsa(tecla::kAbajo, 2);
  Pulsa(tecla::kEnter);
  EXPECT_EQ(Actual(), TipoPantalla::Menus);
  EXPECT_FALSE(partida);

  ASSERT_TRUE(Arranca());
  EXPECT_EQ(perfil->GetProgreso()->total[Dificultad::Facil], 5);
}

TEST_F(Resultado, WhatIsAchievedAsItIsWonCountsAlsoInAGameSavedInTheClosingScene) {
  SueltaMisiones();
  const std::filesystem::path fichero = carpeta / "DATA/MISIONES/IS/POZO.MIS";
  std::string mision{std::istreambuf_iterator<char>(std::ifstream(fichero).rdbuf()), {}};
  const auto cambia = [&mision](std::string_view esto, std::string_view porEsto) {
    ASSERT_NE(mision.find(esto), mision.npos) << esto;
    mision.replace(mision.find(esto), esto.size(), porEsto);
  };
  cambia("[ .NOMBRE OHUI .EVVIS LLAV ] )", ") .OBJETIVOS_SEC ( [ .NOMBRE OHUI .EVVIS LLAV .EVCON CONV ] )");
  cambia("CondEvento [ .EVENTO VIST", "CondBichoEnZona [ .BICHO BREVANE .ZONA CAMINO");  // fires CONV
  std::filesystem::remove(fichero);
  std::ofstream(fichero) << mision;

  const auto puntos = [] { return perfil->GetProgreso()->total[Dificultad::Facil]; };
  Juega("POZO");
  Pulsa(tecla::kEsc);  // the briefing
  CogeLaLlave();
  SalePorLaCancela();
  EXPECT_EQ(puntos(), 5);
  ASSERT_TRUE(partida->Graba(Perfil::FicheroRapida(0)));  // as F5 once did
  programa.reset();

  std::filesystem::remove(carpeta / "OUTPUT/PERFILES.DAT");
  ASSERT_TRUE(Arranca());
  Frames(2);
  EXPECT_EQ(puntos(), 0);
  campana::CargaRapida();
  Frames(2);
  EXPECT_EQ(puntos(), 5);
}

TEST_F(Resultado, ADeathLosesItAndItCanBeBegunAgain) {
  Juega("POZO");
  Pulsa(tecla::kEsc);
  constexpr int kF5 = 0x74, kF9 = 0x78;
  Pulsa(kF5);
  sistemaFicheros->EsperaEscritos();  // a slow disk's "Saved." would stand in the picture
  EnviaImpacto(Brevane(), {Impacto(TipoImpacto::Mortal)});
  Frames(20);
  Pulsa(kF5);  // too late: the good one stays
  Pulsa(tecla::kEsc);
  Pulsa(tecla::kAbajo);
  Pulsa(tecla::kEnter, 2);
  EXPECT_FALSE(perfil->HaySlot(0));
  Pulsa(tecla::kEsc, 2);
  EsperaFin();
  VeLaPagina();
  Pulsa(tecla::kEsc, 2);
  ASSERT_EQ(Actual(), TipoPantalla::Resultado);
  EXPECT_TRUE(MuestraImagen(Vista(), "Fracasada", 500));
  EXPECT_FALSE(perfil->GetProgreso()->BuscaMision({"POZO", "IS"})->mejorTiempo[Dificultad::Facil]);
  Pulsa(kF9);
  EXPECT_EQ(Actual(), TipoPantalla::Juego);
  EXPECT_GT(Brevane().vida, 0);

  EnviaImpacto(Brevane(), {Impacto(TipoImpacto::Mortal)});
  EsperaFin();
  Frames(1);
  Pulsa(tecla::kEnter);
  EXPECT_EQ(Actual(), TipoPantalla::Resultado) << "that was meant for what it has covered";
  Frames(25);
  Pulsa(tecla::kEnter);
  EXPECT_EQ(Actual(), TipoPantalla::Briefing);
  EXPECT_GT(Brevane().vida, 0);
}

TEST_F(Resultado, TheCampaignGoesOnAndAtItsEndOnlyTheWayOutLeadsOn) {
  Juega("POZO");
  for (const char* siguiente : {"MUELLE", "ADUANA", "PRESA", ""}) {
    Pulsa(tecla::kEsc);  // the briefing
    mundo->Reglas().finMision.PideFin(Desenlace::Cumplida);
    VeLaPagina();
    Pulsa(tecla::kEnter, 3);
    EXPECT_EQ(partida ? partida->GetMision().nombre : "", siguiente);
  }
}
