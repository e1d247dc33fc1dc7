#include <gmock/gmock.h>

#include "Cosas/Armas/EntornoArmas.h"
#include "Cosas/Armas/Explosion.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Mundo/Bicho/DatosAliado.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/Vista.h"
#include "Mundo/Ordenes/ControlPersonajes.h"

using enum VerboOrden;

class Usuario : public EntornoPersonaje {
 protected:
  static void Hiere(TipoImpacto tipo, std::string_view a = "BREVANE") {
    EnviaImpacto(Quien(a), {Impacto(tipo)});
  }
  static bool Manejable(std::string_view token) { return Quien(token).mascaraInterfaz & kRasgoSeleccionable; }
};

TEST_F(Usuario, WhatItCannotDoFailsItsDefinition) {
  for (const char* claves : {".ACCIONES ( ( AUVolar [ ] ) )", ".ACCIONES2 ( ( AUGoTo ) )"})
    EXPECT_FALSE(Empieza(
        Peaton("BREVANE", 100, 100, std::string(".COMPORTAMIENTO ( ComporUsuario [ ") + claves + " ] )")))
        << claves;
}

TEST_F(Usuario, ItsRoleMakesIt) {
  ASSERT_TRUE(Empieza(Personaje("CANELO", 50, 50, ".DUENO Ratero") + Personaje("Ratero", 100, 100) +
                      Personaje("ROBLES", 200, 100, ".EMPIEZA_NO_SELECCIONADO 1")));
  const Bicho& ratero = Quien("RATERO");
  EXPECT_EQ(ratero.vida, 150);
  EXPECT_EQ(ratero.GetVelocidadPrefijada(TipoVelocidad::Correr), 12);
  EXPECT_TRUE(ratero.estado & Bicho::kCanijo);
  EXPECT_TRUE(ratero.marcas & kMarcaIntruso);
  EXPECT_EQ(ratero.personaje->salud, Salud::Sano) << "also before its first tick";
  EXPECT_TRUE(ratero.personaje->clasesUsables & kUsoRadio) << "it can use a radio";
  EXPECT_FALSE(Manejable("ROBLES"));

  EXPECT_TRUE(Manejable("CANELO")) << "though its master is named after it";
  EXPECT_FALSE(Quien("CANELO").marcas & kMarcaIntruso);
  Hiere(TipoImpacto::Rifle, "CANELO");
  Hiere(TipoImpacto::Mortal, "RATERO");
  Corre(5);
  EXPECT_EQ(Quien("CANELO").vida, 75);
  EXPECT_FALSE(Manejable("CANELO"));
}

// The lobby's owners are put back before each load.
TEST_F(Usuario, TheDogAndWhoWasFreedObeyTheSamePlayerAfterALoad) {
  ControlPersonajes control;
  controlPersonajes = &control;
  EXPECT_TRUE(Empieza(Personaje("BREVANE", 100, 100) + Personaje("CANELO", 50, 50, ".DUENO BREVANE") +
                      Personaje("ROBLES", 200, 100, ".EMPIEZA_NO_SELECCIONADO 1")));
  Quien("ROBLES").Mensaje(CodigoMensaje::INTERACTUAR, Quien("BREVANE"));
  ControlPersonajes::Duenos sala;
  sala.fill(1);
  sala[2] = 7;  // Brevane's
  control.EmpiezaCooperativa(sala);
  EXPECT_TRUE(partida->Graba("OUTPUT\\T.SAV") && Partida::Carga("OUTPUT\\T.SAV"));
  EXPECT_EQ(control.GetDueno("CANELO"), 7);
  EXPECT_EQ(control.GetDueno("ROBLES"), 7);
  controlPersonajes = nullptr;
}

TEST_F(Usuario, ItIsOverloadedFromItsLimitOn) {
  ASSERT_TRUE(Empieza(Personaje("BREVANE", 100, 100)));
  Compor().ObjetoAnadido(130000);
  EXPECT_TRUE(Quien().estado & Bicho::kSobrecargado);
  Compor().ObjetoQuitado(1);
  EXPECT_FALSE(Quien().estado & Bicho::kSobrecargado);
}

TEST_F(Usuario, ItsBodyDecidesHowItGoes) {
  ASSERT_TRUE(Empieza(Personaje("BREVANE", 100, 100, ".SALTA_VALLAS 1")));
  Sector tierra, agua;
  agua.suelo = TipoSuelo::Agua;
  const struct {
    EstadoFisico fisico;
    const Sector* destino;
    float velocidad;
    Movilidad movilidad;
    uint32_t flags;
  } casos[]{
      {EstadoFisico::Andando, &tierra, 8, Movilidad::Aliado, 0x1118},
      {EstadoFisico::Andando, &agua, 8, Movilidad::AliadoAnfibio, 0x1518},
      {EstadoFisico::Escalando, &tierra, 3.2f, Movilidad::Aliado, 0x1108},
      {EstadoFisico::Agachado, &tierra, 1.5f, Movilidad::AliadoAgachado, 0x1108},
      {EstadoFisico::Nadando, &agua, 3.5f, Movilidad::AliadoNadando, 0},
      {EstadoFisico::Nadando, &tierra, 3.5f, Movilidad::AliadoAnfibio, 0},
      {EstadoFisico::Buceando, &agua, 3, Movilidad::AliadoBuceando, 0x3000},
      {EstadoFisico::LlevandoAlgo, &tierra, 3.2f, Movilidad::Aliado, 0x1000},
      {EstadoFisico::SujetandoGancho, &tierra, 0, Movilidad::Aliado, 0},
  };
  for (const auto& caso : casos) {
    SCOPED_TRACE(static_cast<int>(caso.fisico));
    Quien().estadoFisico = caso.fisico;
    const PeticionCamino como = Compor().MarchaHacia(caso.destino, true).camino;
    EXPECT_EQ(como.velocidad, caso.velocidad);
    EXPECT_EQ(como.movilidad, caso.movilidad);
    EXPECT_EQ(como.flags, caso.flags);
  }
}

TEST_F(Usuario, AWalkWaitsForWhatCannotBeInterruptedAndOtherOrdersAreDropped) {
  ASSERT_TRUE(Empieza(Personaje("BREVANE", 100, 100) + Cosa("RADIO", 120, 100)));
  const Buzon& radio = PonBuzon("RADIO");
  Ordena(USA_RADIO, operandos::Objetivo{&Quien("RADIO")});
  Hasta([] { return !Compor().GetAccionEnCurso()->EsInterrumpible(); });
  VeA(100, 300);
  VeA(300, 300);
  Ordena(AGACHATE);
  EXPECT_EQ(Compor().TextoAccion(), "AUUsarRadio");
  Hasta([] { return Compor().TextoAccion() == "AUGoTo"; });
  EXPECT_THAT(radio.codigos, testing::ElementsAre(CodigoMensaje::ACTUA_SOBRE));
  HastaQueAcabe();
  EXPECT_LT(DistanciaA(Quien(), 300, 300), 3);
  EXPECT_EQ(Quien().estadoFisico, EstadoFisico::Andando);
}

TEST_F(Usuario, CalledElsewhereInMidJumpItGoesThereFromWhereItLands) {
  EscritorSEC suelo("YARD");
  EscritorSEC::Suelo agua = Losa(300, 0, 500, 1000), orilla = Losa(500, 0, 530, 1000);
  agua.suelo = TipoSuelo::Agua;
  orilla.suelo = TipoSuelo::Orilla;
  for (const auto& losa : {Losa(0, 0, 300, 1000), agua, orilla, Losa(530, 0, 1000, 1000)}) suelo.Anade(losa);
  Pon("DATA/MISIONES/YARD/YARD.SEC", suelo.Bytes());
  ASSERT_TRUE(Empieza(Personaje("BREVANE", 250, 300)));
  VeA(450, 100);
  Hasta([] { return Quien().GetPosicion().z > 0; });
  VeA(600, 500);
  Hasta([] { return Quien().GetPosicion().x > 400; });
  EXPECT_GT(Quien().GetPosicion().y, 300) << "it still swims to where it was going";
  HastaQueAcabe();
  EXPECT_LT(DistanciaA(Quien(), 600, 500), 4);
}

TEST_F(Usuario, WhoIsTiedUpWaitsToBeFreed) {
  ASSERT_TRUE(Empieza(Personaje("BREVANE", 100, 100, ".EMPIEZA_ATADO 1 .EMPIEZA_INTERACTUABLE 1") +
                      Personaje("ESPIA", 700, 100)));
  VeA(300, 300);
  EXPECT_FALSE(Compor().GetAccionEnCurso());
  EXPECT_FALSE(Quien().marcas & kMarcaIntruso);

  Ordena(INTERACTUO_CONTIGO, operandos::Objetivo{&Quien()}, true, "ESPIA");
  HastaQueAcabe("ESPIA");
  EXPECT_TRUE(Quien().marcas & kMarcaIntruso);
  EXPECT_FALSE(Quien().mascaraInterfaz & kRasgoInteractuable);
  VeA(300, 300);
  EXPECT_TRUE(Compor().GetAccionEnCurso());
}

TEST_F(Usuario, ATeleportEndsItsWalk) {
  ASSERT_TRUE(Empieza(Personaje("BREVANE", 100, 100)));
  VeA(400, 100);
  Corre(20);
  Ordena(TELETRANSPORTATE_A_PUNTO, operandos::Punto{En(800, 300)});
  Corre(20);
  EXPECT_LT(DistanciaA(Quien(), 800, 300), 0.01);
}

TEST_F(Usuario, WoundedItWalksOnAndKilledItStops) {
  ASSERT_TRUE(Empieza(Personaje("BREVANE", 100, 100)));
  VeA(100, 800);
  Corre(10);
  Hiere(TipoImpacto::Rifle);
  Corre(1);
  EXPECT_EQ(Quien().vida, 100);
  EXPECT_EQ(Quien().personaje->caraForzada, EstadoPersonaje::Cara::Dolor);
  Corre(10);
  EXPECT_EQ(Quien().personaje->salud, Salud::Herido);
  EXPECT_EQ(Compor().TextoAccion(), "AUGoTo");

  Hiere(TipoImpacto::Rifle);
  Corre(1);
  CompruebaGrabacion(80);
  EXPECT_TRUE(Quien().estado & Bicho::kMuerto);
  EXPECT_FALSE(Manejable("BREVANE"));
  EXPECT_EQ(Quien().personaje->cara, EstadoPersonaje::Cara::Muerto);
  EXPECT_GT(DistanciaA(Quien(), 100, 800), 500);
  Quien().Mensaje(CodigoMensaje::CURADO);
  VeA(100, 100);
  EXPECT_FALSE(Compor().GetAccionEnCurso());
}

TEST_F(Usuario, OnTheEasyDifficultyItIsBroughtRoundTimeAndAgain) {
  SetDificultadActual(Dificultad::Facil);
  ASSERT_TRUE(Empieza(Personaje("BREVANE", 100, 100)));
  for (float x : {300.0f, 100.0f}) {
    Hiere(TipoImpacto::Mortal);
    Corre(100);
    EXPECT_EQ(Quien().personaje->estado, EstadoPersonaje::Estado::Caido);
    EXPECT_FALSE(Quien().categorias & CHOC);
    ComporUsuario::CuraA(Quien());
    Quien().Mensaje(CodigoMensaje::CURADO);
    EXPECT_EQ(Quien().vida, 200);
    VeA(x, 100);
    HastaQueAcabe();
    EXPECT_LT(DistanciaA(Quien(), x, 100), 3);
    EXPECT_TRUE(Quien().marcas & kMarcaIntruso);
    EXPECT_TRUE(Quien().categorias & CHOC);
  }
}

TEST_F(Usuario, CuresHelpLessTheHarderTheGame) {
  const int casos[][3]{{0, 60, 100}, {1, 35, 60}, {2, 22, 35}};
  for (const auto& [dificultad, suave, fuerte] : casos)
    for (bool esFuerte : {false, true}) {
      SetDificultadActual(Dificultad{dificultad});
      Bicho paciente;
      paciente.vida = 10;
      paciente.vidaMaxima = 100;
      ComporUsuario::Curar(paciente, esFuerte);
      EXPECT_EQ(paciente.vida, esFuerte ? fuerte : suave);
    }
}

TEST_F(Usuario, WithoutAirItIsHurtEverySixthTick) {
  ASSERT_TRUE(Empieza(Personaje("ESPIA", 100, 100)));
  Bicho& espia = Quien("ESPIA");
  espia.estado |= Bicho::kCongelado;  // keeps its motor from bringing it up
  espia.estadoFisico = EstadoFisico::Buceando;
  Corre(1 + 260);
  EXPECT_EQ(espia.vida, 150);
  Corre(1 + 2 * 6);
  EXPECT_EQ(espia.vida, 135);
  EXPECT_EQ(espia.personaje->salud, Salud::SinAire);
  espia.estadoFisico = EstadoFisico::Nadando;
  Corre(131);
  EXPECT_EQ(espia.vida, 135);
  EXPECT_EQ(espia.personaje->aire, 50);
}

TEST_F(Usuario, ItRaisesTheMissionsEventsAndWaitsForThem) {
  const std::string espera = ".EMPIEZA_NO_SELECCIONADO 1 .EVENTO_PARA_HACERME_MANEJABLE ";
  ASSERT_TRUE(Arranca(".BICHOS ( " +
                      Personaje("BREVANE", 100, 100, ".EMPIEZA_ATADO 1 .EVENTO_AL_INTERACTUAR FREE") +
                      Personaje("ESPIA", 200, 100, espera + "FREE") +
                      Personaje("RATERO", 300, 100, espera + "CALL") + ") .INTENDENCIA [ ]"));
  CompruebaGrabacion(2);
  CompruebaGrabacion(2);
  Ordena(LANZA_EVENTO, operandos::Evento{{static_cast<int32_t>(Id4("CALL"))}});
  EXPECT_TRUE(Manejable("RATERO"));
  EXPECT_FALSE(Quien("RATERO").estado & Bicho::kDesvalido) << "the mission counts on him now";
  EXPECT_FALSE(Manejable("ESPIA"));
  Quien().Mensaje(CodigoMensaje::INTERACTUAR, Quien("RATERO"));
  EXPECT_TRUE(Manejable("ESPIA"));
}

TEST_F(Usuario, ThePlayerIsShownTheConeOfWhoHitsIt) {
  ASSERT_TRUE(Empieza(Personaje("BREVANE", 100, 100) + Cosa("MINA", 200, 100) + Cosa("GUARDIA", 300, 100)));
  Quien("GUARDIA").vista = std::make_unique<Vista>();
  Quien("GUARDIA").vista->RecuperaDueno(Quien("GUARDIA"));
  for (const char* atacante : {"MINA", "GUARDIA"})
    EnviaImpacto(Quien(), {Impacto(TipoImpacto::Leve), &Quien(atacante)});
  EXPECT_EQ(mundo->Percepcion().GetVigilado(), &Quien("GUARDIA"));
}

using UsuarioArmado = EntornoArmas;

TEST_F(UsuarioArmado, AShotThatNamesNoWeaponDrawsTheFirstItCarries) {
  EXPECT_EQ(Quien().personaje->armaDesenfundada, 0);
  const int32_t vida = Quien("PELELE").vida;
  Sobre(DISPARA_A_BICHO_RAW, "PELELE");
  Hasta([&] { return Quien("PELELE").vida == vida - 34; });
}

TEST_F(UsuarioArmado, DeadItStillLetsGoOfTheBackpackItWasSearching) {
  Sobre(MARCA_BICHO_COMO_ESTAN_EXAMINANDOLO, "PELELE");
  EnviaImpacto(Quien(), {Impacto(TipoImpacto::Mortal)});
  Sobre(DESMARCA_BICHO_COMO_ESTAN_EXAMINANDOLO, "PELELE");
  EXPECT_FALSE(Quien("PELELE").estado & Bicho::kAtendido);
}

TEST_F(UsuarioArmado, ABlastLeavesItDeadAndNotDyingForEver) {
  Ordena(AGACHATE);
  Corre(3);
  Estalla(Quien().GetLugar(), TipoExplosion::Granada, {}, TipoSonido::Ninguno, nullptr);
  Hasta([] { return Quien().estado & Bicho::kMuerto; });
}
