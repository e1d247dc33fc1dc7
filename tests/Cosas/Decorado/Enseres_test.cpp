// Openings, and the scenery that works or moves, played by orders.
#include "Cosas/Decorado/ComporBombillaMovil.h"
#include "Cosas/Decorado/ComporTelefono.h"
#include "Cosas/Decorado/EntornoEnseres.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Mundo/Bicho/Transfer.h"

class Enseres : public EntornoEnseres {
 protected:
  using enum VerboOrden;
};

TEST_F(Enseres, AWindowIsLeantOutOfGuardedFromAndGoneThrough) {
  ASSERT_TRUE(
      Empieza(Agente("BREVANE", 400, 300, "MACRO PISTOLA ENDMACRO") + Soldado("OTTO", 620, 300, 0) +
              "[ .TOKEN WINDOW .POS [ .ESC YARD .XYZ ( 478 300 0 ) ] .ANGULO 180 .LISTAS ( SELE ) "
              ".COMPORTAMIENTO ( ComporVentana [ .POS [ .ESC YARD .XYZ ( 522 300 30 ) ] .MIRA 1 .PASA 1 "
              ".COLARSE 1 .CLONAR 1 .MARCO_VENTANA [ .MARCO_P1 ( 500 285 20 ) .MARCO_P2 ( 500 315 20 ) "
              ".ALTURA_MARCO 30 ] ] ) ]"));
  const auto ocupada = [] { return GetTransferDeBicho(&Quien("WINDOW"))->EstaOcupado(); };
  Sobre(VIGILA_EN_VENTANA, "WINDOW");
  Hasta([] { return Quien().estado & Bicho::kApostado; });
  CompruebaGrabacion(5);
  Hasta([] { return Quien("OTTO").vida < Quien("OTTO").vidaMaxima; });
  Mata("OTTO");
  Ordena(DESAPOSTATE);
  EXPECT_FALSE(ocupada());

  Sobre(ASOMATE_A_TRANSFER, "WINDOW");
  Hasta([] { return Quien().personaje->transferAsomado != nullptr; });
  EXPECT_TRUE(ocupada());
  Sobre(CUELATE_POR_TRANSFER_ASOMADO, "WINDOW");
  Hasta([] { return Quien().GetPosicion().x > 510; });
}

TEST_F(Enseres, ARightCallThatIsAnsweredSendsTheOtherAway) {
  const std::string linea = Agente("BREVANE", 100, 100) + Cosa("CLERK", 800, 100) +
                            Enser("HERE", 150, 100, "ComporTelefono [ .TOKEN_HERMANO THERE ]") +
                            Enser("THERE", 820, 100, "ComporTelefono [ .TOKEN_BICHO_AL_QUE_LLAMAN CLERK ]");
  const auto suena = [] { return Quien("THERE").Datos<DatosTelefono>()->sonandoAhora; };
  ASSERT_TRUE(Empieza(linea));
  Sobre(USA_TELEFONO, "HERE");
  const int ticks = Hasta(suena);

  // The second click of a double one may find him with the receiver in his hand: it is the same call.
  ASSERT_TRUE(Empieza(linea));
  const Buzon& buzon = PonBuzon("CLERK");
  Sobre(USA_TELEFONO, "HERE");
  Corre(ticks - 1);
  Sobre(USA_TELEFONO, "HERE", "BREVANE", true);
  Corre(1);
  EXPECT_TRUE(suena());
  EXPECT_NEAR(Hasta([&] { return !buzon.codigos.empty(); }), 50, 1);
  const Llamada respuesta{Quien("CLERK"), false};
  Quien("THERE").Mensaje(M::TELEFONO_USA, respuesta);
  HastaQueAcabe();
  EXPECT_EQ(buzon.codigos, (std::vector{M::TELEFONO_COGE, M::TELEFONO_MANDA_A}));
  EXPECT_TRUE(Quien("HERE").clasesUso & Quien("THERE").clasesUso & kUsoTelefono);
}

TEST_F(Enseres, SteamKillsOnlyWhileItBlowsAndRoutesLearnOfIt) {
  ASSERT_TRUE(Empieza(Agente("BREVANE", 100, 100) + Enser("VENT", 300, 700, "ComporVapor [ ]")));
  const auto evitado = [] { return Quien("VENT").GetSector()->Es(Sector::kEvitado); };
  Quien("VENT").Mensaje(M::ATROPELLADO, Quien());
  Quien("VENT").Mensaje(M::ENCENDER);
  EXPECT_EQ(Hasta(evitado), 1 + 5 + 50);
  EXPECT_FALSE(Quien().estado & Bicho::kFueraDeJuego);
  Quien("VENT").Mensaje(M::ATROPELLADO, Quien());
  EXPECT_EQ(Hasta([&] { return !evitado(); }), 100 + 5);
  EXPECT_TRUE(Quien().estado & Bicho::kFueraDeJuego);
}

TEST_F(Enseres, ASearchlightSweepsToAndFroAndLeavesItsRouteForWhomItIsShown) {
  ASSERT_TRUE(Empieza(
      Agente("BREVANE", 200, 400) +
      Enser(
          "LAMP", 200, 50,
          "ComporBombillaMovil [ .VELOCIDAD 5 .VELOCIDADZ 1 .NUM_TICKS_FRENADA 10 .KEYS [ .ESCENARIO YARD "
          ".NODOS ( [ .ID 2 .POS ( 200 200 0 ) ] [ .ID 1 .POS ( 100 200 0 ) ] [ .ID 3 .POS ( 300 200 0 ) ] ) "
          ".ARISTAS ( [ .ID 1 .NODO0 3 .NODO1 2 .R1 ( -100 0 ) .R4 ( -100 0 ) ] "
          "[ .ID 2 .NODO0 1 .NODO1 2 .R1 ( 100 0 ) .R4 ( 100 0 ) ] ) ] ]")));
  const auto mira = [] {
    return static_cast<ComporBombillaMovil*>(Quien("LAMP").GetComportamiento())->GetMira();
  };
  EXPECT_EQ(mira().x, 100);
  EXPECT_NEAR(Hasta([&] { return mira().x > 298; }), 50, 6);
  CompruebaGrabacion(5);
  Hasta([&] { return mira().x < 102; });

  const ReferenciaPosicionBicho visto = Blanco::De(Quien()).Referencia();
  Quien("LAMP").Mensaje(M::FOCO_APUNTA, visto);
  Hasta([&] { return mira().y > 380; });
  Quien("LAMP").Mensaje(M::FOCO_OLVIDA);
  EXPECT_GT(Hasta([&] { return mira().y == 200; }), 50);

  // By day, too, it loses whoever it has once had.
  Quien("LAMP").Mensaje(M::FOCO_APUNTA, visto);
  Hasta([&] { return mira().y > 380; });
  Quien().PonPosicion(En(300, 400), 0);
  Hasta([&] { return mira().y == 200; });
}

TEST_F(Enseres, ARampCarriesWhoStandsOnItAndChangesWhereTheGroundLeads) {
  EscritorSEC patio("YARD");
  EscritorSEC::Suelo rampa = Losa(200, 0, 300, 100);
  rampa.opciones &= ~Sector::kPlano;
  rampa.a = 0.5f, rampa.c = -100;
  for (const auto& losa : {Losa(0, 0, 100, 100), Losa(100, 0, 200, 100), rampa, Losa(300, 0, 400, 100, 50)})
    patio.Anade(losa);
  Pon("DATA/MISIONES/YARD/YARD.SEC", patio.Bytes());
  ASSERT_TRUE(Empieza(
      Peaton("MAN", 250, 50) + Cosa("ROPE", 250, 50, ".COMPORTAMIENTO ( ComporEscala [ .PORTATIL 1 ] )") +
      Enser("RAMP", 350, 50,
            "ComporRampa [ .EMPIEZA_BAJADA 1 .POS_DEBAJO [ .XYZ ( 50 50 1 ) ] "
            ".POS_CONEXION [ .XYZ ( 150 50 1 ) ] .POS_ENCIMA [ .ESC YARD .XYZ ( 250 50 60 ) ] "
            ".POS_PLATAFORMA [ .XYZ ( 350 50 60 ) ] .TAPA ( ( 0 0 0 ) ( 0 9 0 ) ( 9 9 0 ) ) ]")));
  const auto seSube = [] { return En(150, 50).sector->EsVecino(*En(250, 50).sector); };
  EXPECT_TRUE(seSube());
  EXPECT_FALSE(En(50, 50).sector->Es(Sector::kTransitable));
  Quien("RAMP").Mensaje(M::APAGAR);
  CompruebaGrabacion(30);
  EXPECT_NEAR(Quien("MAN").GetPosicion().z, 37.5f, 0.01f);
  Corre(30);
  for (const char* token : {"MAN", "ROPE"}) EXPECT_NEAR(Quien(token).GetPosicion().z, 50, 0.01f) << token;
  EXPECT_FALSE(seSube());
  EXPECT_TRUE(En(50, 50).sector->Es(Sector::kTransitable));
  Quien("RAMP").Mensaje(M::APAGAR);
  Corre(1);
  EXPECT_NEAR(Quien("MAN").GetPosicion().z, 50, 0.01f) << "it is up already";
}

TEST_F(Enseres, ARaftStopsRightAtItsEnd) {
  ASSERT_TRUE(Empieza(
      Enser("RAFT", 0, 0,
            "ComporSpriteConRuta [ .POSINI ( 10 700 0 ) .POSEND ( 20 700 0 ) .VELOCIDAD 3 .ANI GOTA.AN2 "
            ".ALTURA 2 .VERTICES ( ( 0 0 ) ( 0 9 ) ( 9 9 ) ) ]")));
  Quien("RAFT").Mensaje(M::ENCENDER);
  Corre(3);
  CompruebaGrabacion(30);
  EXPECT_EQ(Quien("RAFT").GetPosicion().x, 20);
}

TEST_F(Enseres, WhoIsCarriedByARaftGetsWhereHeIsSentAndOneThatStaysHidesHim) {
  EscritorSEC patio("YARD", {"RAFT"});
  EscritorSEC::Suelo balsa = Losa(200, 0, 260, 100);
  balsa.zonas = {0};
  for (const auto& losa : {Losa(0, 0, 200, 100), balsa, Losa(260, 0, 1000, 100)}) patio.Anade(losa);
  Pon("DATA/MISIONES/YARD/YARD.SEC", patio.Bytes());
  const auto conBalsa = [](const std::string& claves, const std::string& velocidad = "3") {
    return Agente("BREVANE", 230, 50) +
           Enser("RAFT", 230, 50,
                 "ComporSpriteConRuta [ .POSINI ( 230 50 0 ) .POSEND ( 500 50 0 ) .ZONA_MOVIBLE RAFT "
                 ".ANI GOTA.AN2 .ALTURA 2 .VERTICES ( ( 0 0 ) ( 0 9 ) ( 9 9 ) ) .VELOCIDAD " +
                     velocidad + claves + " ]");
  };
  ASSERT_TRUE(Empieza(conBalsa("")));
  Quien("RAFT").Mensaje(M::ENCENDER);
  Corre(30);
  Quien("RAFT").Mensaje(M::ENCENDER);  // on its way
  VeA(600, 50);
  Corre(40);
  EXPECT_LT(DistanciaA(Quien(), Quien("RAFT").GetPosicion().x, 50), 5) << "he stays on it while it moves";
  HastaQueAcabe();
  EXPECT_LT(DistanciaA(Quien(), 600, 50), 5);

  ASSERT_TRUE(Empieza(conBalsa("")));
  Quien("RAFT").Mensaje(M::ENCENDER);
  EnviaImpacto(Quien(), {Impacto(TipoImpacto::Mortal)});
  Corre(60);
  const auto yace = PeatonDe(Quien())->GetEstadoPeaton();
  Corre(60);
  ASSERT_EQ(Quien("RAFT").GetPosicion().x, 500);
  EXPECT_LT(DistanciaA(Quien(), 500, 50), 5);
  EXPECT_EQ(PeatonDe(Quien())->GetEstadoPeaton(), yace) << "the dead don't get up where they are set down";

  ASSERT_TRUE(Empieza(conBalsa("", "0")));
  Quien("RAFT").Mensaje(M::ENCENDER);
  Corre(2);
  VeA(600, 50);
  HastaQueAcabe();
  EXPECT_LT(DistanciaA(Quien(), 600, 50), 5) << "one without a speed holds nobody";

  ASSERT_TRUE(Empieza(conBalsa(" .CON_RUTA 0 .PETA_BICHOS_ENCIMA_AL_MOVERSE 1")));
  Quien("RAFT").Mensaje(M::ENCENDER);
  EXPECT_FALSE(Quien().EsVisible());
}
