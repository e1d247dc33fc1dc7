// Doors, ladders, windows, switches and fences in a yard of their own.
#include "Cosas/Decorado/ComporPuerta.h"
#include "Cuerpo/Motores/PathTool.h"
#include "Gente/Equipo/EntornoPersonaje.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/DatosEscala.h"
#include "Mundo/Bicho/DatosInterruptor.h"
#include "Mundo/Bicho/DatosPuertaSector.h"
#include "Mundo/Bicho/DatosValla.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Geometria/Cable.h"
#include "Mundo/Suelo/Volumen.h"

using enum CodigoMensaje;

// A wall from y = 200 to 210 has a doorway from x = 100 to 140. East of x = 400 the ground is 100 high.
class Decorado : public EntornoPersonaje {
 protected:
  Decorado() {
    EscritorSEC patio("YARD");
    for (const auto& losa : {Losa(0, 0, 400, 200), Losa(100, 200, 140, 210), Losa(0, 210, 400, 400),
                             Losa(400, 0, 600, 200, 100)})
      patio.Anade(losa);
    for (EscritorSEC::Suelo muro : {Losa(0, 200, 100, 210, 60), Losa(140, 200, 400, 210, 60)}) {
      muro.opciones = Sector::kPlano;
      patio.Anade(muro);
    }
    Pon("DATA/MISIONES/YARD/YARD.SEC", patio.Bytes());
  }

  static std::string Objeto(std::string token, std::string xyz, std::string clase, std::string claves,
                            std::string resto = "") {
    return "[ .TOKEN " + token + " .POS [ .ESC YARD .XYZ ( " + xyz + " ) ] " + resto + " .COMPORTAMIENTO ( " +
           clase + " [ " + claves + " ] ) ] ";
  }
  static std::string PuertaSector(std::string claves = "") {
    return Objeto("DOOR", "120 205 0", "ComporPuertaSector",
                  ".ALTO 50 .BASE_P0 ( 100 205 0 ) .BASE_P1 ( 140 205 0 ) " + claves);
  }
  static std::string Puertas(std::string claves = "") {
    const std::string hoja = ".ABI LEAF.ABI .ANCHO 30 .ALTO 50 " + claves;
    return Objeto("OUT", "300 185 0", "ComporPuerta", hoja + " .POS [ .ESC YARD .XYZ ( 300 300 0 ) ]") +
           Objeto("IN", "300 300 0", "ComporPuerta", hoja + " .POS [ .ESC YARD .XYZ ( 300 185 0 ) ]");
  }
  static std::string Escala(std::string claves = "") {
    return Objeto("LADDER", "390 100 0", "ComporEscala",
                  ".PUNTOBAJO ( 380 100 1 ) .PUNTOALTO ( 420 100 101 ) " + claves, ".LISTAS ( EJEC )");
  }
  static std::string Heroe() {
    return Peaton(
        "BREVANE", 200, 100,
        ".BANDO ALIADO .COMPORTAMIENTO ( ComporUsuario [ .ACCIONES ( ( AUGoTo [ ] ) ( AUUsarTransfer [ ] ) "
        "( AUAbrirPuertaInterior [ ] ) ( AUUsarEscala [ ] ) ( AUColarsePorTransfer [ ] ) ( AUTreparCable [ ] "
        ") ) ] )");
  }
  bool Con(const std::string& bichos, const std::string& resto = "") {
    return Arranca(".BICHOS ( " + Heroe() + bichos + " ) .TRANSFERS_HERMANOS ( ( OUT IN ) ) " + resto);
  }
  static std::string Banderas(std::string token, std::string palabras) {
    return ".MODIF_DAT_POST_INIT [ .PUERTAS ( [ .TOKEN " + token + " .FLAGS ( " + palabras + " ) ] ) ]";
  }

  static void Usa(VerboOrden verbo, std::string_view que) { Ordena(verbo, operandos::Objetivo{&Quien(que)}); }
  static DatosPuertaSector& Puerta() { return *Quien("DOOR").Datos<DatosPuertaSector>(); }
  static bool SePisa() { return Quien("DOOR").GetSector()->Es(Sector::kTransitable); }
  static ComporPuerta& Batiente(std::string_view token) {
    return dynamic_cast<ComporPuerta&>(*Quien(token).GetComportamiento());
  }

  // As a soldier would, by himself.
  static bool LlegaSolo(const PosicionMundo& destino, uint32_t flags) {
    PathTool camino;
    camino.AsignaBicho(Quien());
    do {  // a door that has opened puts its leaf in the way
      if (!camino.BuscaCamino(destino, {Movilidad::Aleman, flags, 3})) return false;
      Hasta([&] { return camino.Actualiza(), camino.GetEstado() != EstadoCamino::Siguiendo; });
    } while (camino.GetEstado() == EstadoCamino::Invalidado);
    return camino.GetEstado() == EstadoCamino::Llegado &&
           DistanciaA(Quien(), destino.punto.x, destino.punto.y) < 4;
  }
};

TEST_F(Decorado, ADoorIsAWallUntilItIsQuiteOpenAndTurnsBackFromWhereItStands) {
  ASSERT_TRUE(Con(PuertaSector()));
  EXPECT_EQ(Quien("DOOR").GetSector()->c, 60);
  EXPECT_EQ(Puerta().puntoLadoA.punto, (Vector3{120, 165, 0}));
  Quien("DOOR").Mensaje(CIERRA_PUERTA);
  Corre(3);
  EXPECT_EQ(Puerta().anguloApertura, 0u) << "it was shut already";

  Quien("DOOR").Mensaje(ABRE_PUERTA);
  EXPECT_EQ(Hasta(SePisa), 14);
  EXPECT_EQ(Quien("DOOR").GetSector()->c, 0);
  Quien("DOOR").Mensaje(ABRE_PUERTA);
  CompruebaGrabacion(3);
  EXPECT_EQ(Puerta().anguloApertura, 0x40000000u);

  Ordena(VerboOrden::TELETRANSPORTATE_A_PUNTO, operandos::Punto{En(125, 205)});
  Quien("DOOR").Mensaje(CIERRA_PUERTA);
  Corre(5);
  EXPECT_FALSE(SePisa());
  EXPECT_LT(Quien().GetPosicion().y, 200) << "he is sent out of the doorway";
  Quien("DOOR").Mensaje(ABRE_PUERTA);
  EXPECT_EQ(Hasta(SePisa), 5);
}

TEST_F(Decorado, ADoorInAPitShutsAsHighAsItsWalls) {
  EscritorSEC foso("YARD");
  for (const auto& losa :
       {Losa(0, 0, 400, 200, -100), Losa(100, 200, 140, 210, -100), Losa(0, 210, 400, 400, -100),
        Losa(0, 200, 100, 210, -40), Losa(140, 200, 400, 210, -40)})
    foso.Anade(losa);
  Pon("DATA/MISIONES/YARD/YARD.SEC", foso.Bytes());
  ASSERT_TRUE(Con(PuertaSector()));
  EXPECT_EQ(Quien("DOOR").GetSector()->GetAltura({120, 205}), -40);
}

TEST_F(Decorado, ADoorIsWorkedFromNearByAlsoWhereTwoPiecesOfGroundMeetBeforeIt) {
  EscritorSEC patio("YARD");
  for (const auto& losa :
       {Losa(0, 0, 400, 200), Losa(100, 200, 140, 210), Losa(0, 210, 120, 400), Losa(120, 210, 400, 400)})
    patio.Anade(losa);
  Pon("DATA/MISIONES/YARD/YARD.SEC", patio.Bytes());
  ASSERT_TRUE(Con(PuertaSector()));
  EXPECT_NEAR(Puerta().puntoLadoB.punto.y, 245, 1);
}

TEST_F(Decorado, AGateOnASlopeOpensOntoTheSlope) {
  EscritorSEC ladera("YARD");
  for (EscritorSEC::Suelo losa : {Losa(0, 0, 400, 200), Losa(100, 200, 140, 210), Losa(0, 210, 400, 400)}) {
    losa.opciones = Sector::kTransitable;
    losa.a = 1, losa.c = -200;
    ladera.Anade(losa);
  }
  Pon("DATA/MISIONES/YARD/YARD.SEC", ladera.Bytes());
  ASSERT_TRUE(Con(PuertaSector()));
  CompruebaGrabacion(3);
  Quien("DOOR").Mensaje(ABRE_PUERTA);
  Hasta(SePisa);
  CompruebaGrabacion(3);
  for (const float x : {102.0f, 138.0f}) EXPECT_NEAR(En(x, 205).sector->GetAltura({x, 205}), x - 200, 0.01);
  EXPECT_TRUE(LlegaSolo(En(200, 300), FL_USA_PUERTAS_INTERIORES));
}

TEST_F(Decorado, ADoorThatTheMissionMovesStaysInItsDoorway) {
  ASSERT_TRUE(Con(PuertaSector()));
  const auto alturas = [&] { return std::pair(En(120, 205).sector->c, En(50, 50).sector->c); };
  ASSERT_TRUE(Quien("DOOR").MueveA(En(50, 50), 0));
  CompruebaGrabacion(3);
  EXPECT_EQ(alturas(), std::pair(60.0f, 0.0f));
  Quien("DOOR").Mensaje(ABRE_PUERTA);
  Corre(20);
  EXPECT_EQ(alturas(), std::pair(0.0f, 0.0f));
  Quien("DOOR").Mensaje(CIERRA_PUERTA);
  EXPECT_EQ(alturas(), std::pair(60.0f, 0.0f));
}

TEST_F(Decorado, WhatLiesInADoorwayStaysWithinReachWhenItShuts) {
  ASSERT_TRUE(
      Con(PuertaSector() + Cosa("ROPE", 120, 206, ".COMPORTAMIENTO ( ComporEscala [ .PORTATIL 1 ] )")));
  Quien("DOOR").Mensaje(ABRE_PUERTA);
  Hasta(SePisa);
  Quien("ROPE").PonPosicion(En(125, 206), 0);
  Quien("DOOR").Mensaje(CIERRA_PUERTA);
  Corre(20);
  EXPECT_EQ(Quien("ROPE").GetSector(), Puerta().puntoLadoA.sector);
  EXPECT_LT(DistanciaA(Quien("ROPE"), 125, 200), 1);
  CompruebaGrabacion(3);
}

TEST_F(Decorado, AForcedDoorStaysAjar) {
  ASSERT_TRUE(Con(PuertaSector(".BLOQUEADA_DERECHA 0 .FORZABLE 1")));
  EXPECT_TRUE(Puerta().bloqueada);
  for (CodigoMensaje codigo : {FUERZA_CERRADURA, ABRE_PUERTA, CIERRA_PUERTA}) {
    Quien("DOOR").Mensaje(codigo);
    CompruebaGrabacion(20);
    EXPECT_EQ(Puerta().anguloApertura, HojaPuerta::AnguloDe(codigo == ABRE_PUERTA ? 12 : 2));
  }
  EXPECT_FALSE(Puerta().bloqueada || Puerta().forzable || SePisa());
}

TEST_F(Decorado, AnElectrifiedDoorHitsInsteadOfOpening) {
  ASSERT_TRUE(
      Con(PuertaSector() + Cosa("OTHER", 120, 180), Banderas("door", "electrificable ELECTRIFICADA")));
  const Buzon& otro = PonBuzon("OTHER");
  for (int i = 0; i < 2; ++i) Quien("DOOR").Mensaje(ABRE_PUERTA, Quien("OTHER"));
  Corre(60);
  EXPECT_EQ(otro.codigos, (std::vector{IMPACTO, IMPACTO}));
  EXPECT_FALSE(SePisa());
  Quien("DOOR").Mensaje(APAGAR);
  Quien("DOOR").Mensaje(ABRE_PUERTA, Quien("OTHER"));
  Hasta(SePisa);
}

TEST_F(Decorado, RoutesLeadThroughDoorsAndOverLadders) {
  ASSERT_TRUE(Con(PuertaSector() + Escala()));
  const PosicionMundo arriba{{500, 150, 100}, En(500, 150).sector};
  EXPECT_FALSE(LlegaSolo(En(200, 300), 0));
  EXPECT_TRUE(LlegaSolo(En(200, 300), FL_USA_PUERTAS_INTERIORES));
  EXPECT_FALSE(LlegaSolo(arriba, 0));
  EXPECT_TRUE(LlegaSolo(arriba, FL_USA_ESCALAS));
  EXPECT_TRUE(LlegaSolo(En(50, 50), FL_USA_ESCALAS));
  EXPECT_FALSE(Quien("LADDER").Datos<DatosEscala>()->EnUso());
}

TEST_F(Decorado, BothSidesOfADoorSwingForWhoPassesAndRememberHim) {
  ASSERT_TRUE(Con(Puertas()));
  Usa(VerboOrden::USA_TRANSFER, "OUT");
  HastaQueAcabe();
  EXPECT_EQ(EnPlanta(Quien().GetPosicion()), (Punto2{300, 300}));
  EXPECT_GT(Batiente("IN").GetApertura(), 0);
  EXPECT_EQ(Quien("OUT").Datos<DatosPuerta>()->bichosEnPuerta.size(), 1u);
  CompruebaGrabacion(80);
  for (const char* lado : {"OUT", "IN"}) {
    EXPECT_EQ(Batiente(lado).GetEstado(), ComporPuerta::Estado::Cerrada);
    EXPECT_EQ(Quien(lado).categorias, SELE) << "it rests again";
  }
}

TEST_F(Decorado, ADoorOpensEachTimeThoughItsOtherSideHasNoLeaf) {
  std::string puertas = Puertas();
  puertas.erase(puertas.find(".ABI LEAF.ABI"), 13);  // OUT
  ASSERT_TRUE(Con(puertas));
  for (const auto& [por, y] : {std::pair("OUT", 350.0f), {"IN", 100.0f}, {"OUT", 350.0f}}) {
    SCOPED_TRACE(por);
    Usa(VerboOrden::USA_TRANSFER, por);
    Hasta([] { return Batiente("IN").GetApertura() > 0; });
    HastaQueAcabe();
    VeA(300, y);
    HastaQueAcabe();
    Corre(80);
    EXPECT_EQ(Batiente("OUT").GetEstado(), ComporPuerta::Estado::Cerrada);
  }
}

TEST_F(Decorado, WhatIsDoneToOneSideOfADoorIsDoneToTheOther) {
  ASSERT_TRUE(Con(Puertas(".FORZABLE 1"), Banderas("OUT", "CANDADA CERRADA_CON_LLAVE")));
  const DatosPuerta& dentro = *Quien("IN").Datos<DatosPuerta>();
  EXPECT_TRUE(dentro.candada);
  Quien("OUT").Mensaje(QUITA_CANDADO);
  EXPECT_FALSE(dentro.candada);
  Quien("OUT").Mensaje(FUERZA_CERRADURA);
  Corre(6);
  EXPECT_EQ(Batiente("IN").GetApertura(), 2);
  EnviaImpacto(Quien("OUT"), {Impacto(TipoImpacto::Pistola)});
  EXPECT_FALSE(dentro.derribada);
  EnviaImpacto(Quien("OUT"), {Impacto(TipoImpacto::Explosion)});
  EXPECT_TRUE(dentro.derribada && !dentro.cerrada);
}

TEST_F(Decorado, AClimberStopsTurnsBackAndComesDownForTheNextOrder) {
  ASSERT_TRUE(Con(Escala()));
  EXPECT_EQ(Quien("LADDER").Datos<DatosEscala>()->abajo.punto, (Vector3{388, 100, 0}));
  Usa(VerboOrden::USA_ESCALA, "LADDER");
  Hasta([] { return Quien().GetPosicion().z > 20; });
  Ordena(VerboOrden::PAUSA_ESCALADA);
  const float z = Quien().GetPosicion().z;
  CompruebaGrabacion(10);
  EXPECT_EQ(Quien().GetPosicion().z, z);
  Quien("LADDER").Datos<DatosEscala>()->automatica = true;
  Quien("LADDER").Mensaje(ACTUA_SOBRE);
  EXPECT_TRUE(Quien("LADDER").Datos<DatosEscala>()->usable) << "not with somebody on it";
  VeA(300, 100);
  Hasta([] { return DistanciaA(Quien(), 300, 100) < 4; });
}

TEST_F(Decorado, AnAutomaticLadderIsARouteOnlyWhileItHangs) {
  ASSERT_TRUE(Con(Escala(".AUTOMATICA 1")));
  for (const bool colgada : {true, false, true}) {
    Quien("LADDER").Mensaje(ACTUA_SOBRE);
    CompruebaGrabacion(6);
    const DatosEscala& escala = *Quien("LADDER").Datos<DatosEscala>();
    EXPECT_EQ(escala.usable, colgada);
    EXPECT_EQ(escala.bordeAbajo->escala != nullptr, colgada);
    EXPECT_EQ((Quien("LADDER").clasesUso & kUsoEscala) != 0, colgada);
  }
}

TEST_F(Decorado, AWindowMakesItsOtherFaceAndBothAreTakenTogether) {
  ASSERT_TRUE(
      Con(Objeto("WINDOW", "300 188 0", "ComporVentana",
                 ".POS [ .ESC YARD .XYZ ( 300 222 0 ) ] .ANGULO 90 .PASA 1 .COLARSE 1 .SALTA 1 .CLONAR 1 "
                 ".MARCO_VENTANA [ .MARCO_P1 ( 285 205 20 ) .MARCO_P2 ( 315 205 20 ) .ALTURA_MARCO 30 ]",
                 ".ANGULO 270 .LISTAS ( SELE )") +
          Objeto("ROPE", "50 50 0", "ComporEscala", ".PORTATIL 1")));
  Transfer &ventana = *GetTransferDeBicho(&Quien("WINDOW")), &clon = *GetTransferDeBicho(&Quien("C_WINDOW"));
  EXPECT_EQ(clon.Hermano(), &ventana);
  EXPECT_NEAR(ventana.sueloExterior.punto.y, 260.5, 0.01);
  clon.Ocupa();
  EXPECT_TRUE(ventana.EstaOcupado() && !(Quien("WINDOW").categorias & SELE));
  ventana.Libera();
  EXPECT_FALSE(clon.EstaOcupado());

  ASSERT_TRUE(ventana.PuedeDesenrollarEscala());
  Quien("ROPE").Mensaje(ESCALA_EN_VENTANA, Quien("WINDOW"));
  Quien("ROPE").Mensaje(DESPLIEGA_ESCALA, Quien());
  Corre(5);
  EXPECT_EQ(ventana.escala.colgado, &Quien("ROPE"));

  Usa(VerboOrden::CUELATE_POR_TRANSFER, "WINDOW");
  Hasta([&] { return !ventana.usuarios.empty(); });
  EXPECT_NEAR(Hasta([&] { return ventana.usuarios.empty(); }), 51, 1);
  EXPECT_GT(Quien().GetPosicion().y, 210);
  CompruebaGrabacion(3);
}

TEST_F(Decorado, ASwitchChangesOnlyWhenSomethingAnswersAndItsBrotherFollows) {
  const std::string tick = ".LISTAS ( EJEC )";
  ASSERT_TRUE(
      Con(Objeto("FENCE", "120 205 0", "ComporVallaElectrificable",
                 ".POS_A ( 100 205 0 ) .POS_B ( 140 205 0 )", tick) +
              Objeto("A", "10 10 0", "ComporInterruptor",
                     ".ENCENDIDO 1 .TBICHOSACTIVABLES ( FENCE NOBODY ) .TOKENS_HERMANOS ( B )", tick) +
              Objeto("B", "20 10 0", "ComporInterruptor", ".ENCENDIDO 1", tick),
          ".MODIF_DAT_POST_INIT [ .VALLAS_ELECTRIFICADAS ( fence ) ]"));
  const auto encendido = [](const char* cual) { return Quien(cual).Datos<DatosInterruptor>()->encendido; };
  const auto cortada = [] {
    return Quien("FENCE").Mensaje(ACTUA_SOBRE), Quien("FENCE").GetSector()->Es(Sector::kTransitable);
  };
  Quien("B").Mensaje(ACTUA_SOBRE);
  Corre(2);
  EXPECT_TRUE(encendido("B"));
  EXPECT_FALSE(cortada());
  Quien("A").Mensaje(ACTUA_SOBRE);
  CompruebaGrabacion(2);
  EXPECT_FALSE(encendido("A") || encendido("B"));
  EXPECT_TRUE(cortada());
}

TEST_F(Decorado, ASwitchOutOfStepWithItsFenceComesIntoStep) {
  ASSERT_TRUE(Con(
      Objeto("FENCE", "120 205 0", "ComporVallaElectrificable",
             ".POS_A ( 100 205 0 ) .POS_B ( 140 205 0 ) .ELECTRICA 1 .ELECTRIFICADA 1") +
      Objeto("LEVER", "10 10 0", "ComporInterruptor", ".TBICHOSACTIVABLES ( FENCE )", ".LISTAS ( EJEC )")));
  for (const bool conCorriente : {true, false, true}) {
    Quien("LEVER").Mensaje(ACTUA_SOBRE);
    Corre(2);
    EXPECT_EQ(Quien("LEVER").Datos<DatosInterruptor>()->encendido, conCorriente);
    EXPECT_EQ(Quien("FENCE").Datos<DatosVallaElectrificable>()->electrificada, conCorriente);
  }
}

TEST_F(Decorado, ACableIsLiveWhileItsSwitchIsOff) {
  const std::string linea = "LINE_FROM_THE_MILL_TO_THE_OLD_BARN";  // longer than names can be
  ASSERT_TRUE(Con(Objeto("LEVER", "10 10 0", "ComporInterruptor", ".TCABLESACTIVABLES ( " + linea + " )",
                         ".LISTAS ( EJEC )"),
                  ".CABLES ( [ .TOKEN " + linea +
                      " .ESC YARD .ELECTRIFICABLE 1 .ELECTRIFICADO 1 "
                      ".NODOS ( [ .POS ( 50 50 0 ) .ALTURA 90 ] [ .POS ( 150 50 0 ) .ALTURA 90 ] ) ] )"));
  const Cable* const cable = BuscaCable(linea);
  ASSERT_TRUE(cable);
  for (const bool conCorriente : {false, true}) {
    Quien("LEVER").Mensaje(ACTUA_SOBRE);
    Corre(1);
    EXPECT_EQ(cable->Electrificado(), conCorriente);
  }
}

TEST_F(Decorado, EventsThrowASwitchAndItTellsOfIt) {
  ASSERT_TRUE(
      Con(Objeto("BUTTON", "30 10 0", "ComporLanzaEvento", ".EVENTO PUSH") +
              Objeto("LEVER", "10 10 0", "ComporInterruptor",
                     ".TBICHOSELECTRIFICADOS ( BUTTON ) .EVENTOS_ACTIVADORES ( PUSH ) "
                     ".EVENTOS_DESACTIVADORES ( STOP ) .EVENTO_AL_ACTIVARSE ISON .EVENTO_AL_DESACTIVARSE OFF",
                     ".LISTAS ( EJEC )"),
          ".INTENDENCIA [ .INFOJUG [ .OBJETIVOS ( [ .NOMBRE POWER .EVCON ISON .EVPEN OFF ] ) ] ]"));
  const auto conseguido = [] { return mundo->Reglas().infoJug.Infos()[0].conseguido; };
  for (int veces = 0; veces < 2; ++veces) {  // the second time it is on already
    Quien("BUTTON").Mensaje(ACTUA_SOBRE);
    CompruebaGrabacion(2);
    EXPECT_TRUE(conseguido());
  }
  mundo->Reglas().LanzaEvento(EventoDe("STOP"));
  Corre(2);
  EXPECT_FALSE(conseguido());
}

TEST_F(Decorado, OnlyVehiclesFlattenBarbedWire) {
  ASSERT_TRUE(Con(Objeto("WIRE", "120 205 0", "ComporAlambrada", ".POSA ( 120 190 0 ) .POSB ( 120 220 0 )") +
                  Cosa("TANK", 50, 50, ".TIPOCOLISION VEHICULO_PESADO")));
  for (const char* quien : {"BREVANE", "TANK"}) {
    EXPECT_TRUE(Quien("WIRE").GetSector()->Es(Sector::kAlambrada));
    Quien("WIRE").Mensaje(ATROPELLADO, Quien(quien));
  }
  EXPECT_FALSE(Quien("WIRE").GetSector()->Es(Sector::kAlambrada));
}

TEST_F(Decorado, AFenceIsCrossedOnlyTheWayItAllows) {
  ASSERT_TRUE(
      Con(Objeto("FENCE", "300 205 60", "ComporValla",
                 ".ESC YARD .POSINI ( 200 205 0 ) .POSFIN ( 400 205 0 ) .ALTURA 30 .HACIADERECHA 0")));
  CompruebaGrabacion(1);
  EXPECT_TRUE(En(300, 300).sector->vallas.empty());
  ASSERT_EQ(En(300, 100).sector->vallas.size(), 1u);
  const PasoValla& paso = En(300, 100).sector->vallas[0];
  EXPECT_NEAR(paso.acercamiento.y, 182.86, 0.01);
  EXPECT_EQ(paso.llegada.sector, En(300, 300).sector);
}

TEST_F(Decorado, AGateIsOpenFromItsFirstMoveUntilItIsQuiteShut) {
  ASSERT_TRUE(Con(Objeto("DOOR", "120 205 0", "ComporPuertaCorrediza",
                         ".ESCENARIO YARD .PUNTO_A ( 100 205 0 ) .PUNTO_B ( 140 205 0 ) .VEL_REC 10 "
                         ".SECTORES_DEBAJO ( ( 120 205 1 ) ) .SECTORES_ESCAPE ( ( 120 100 1 ) )",
                         ".LISTAS ( EJEC )")));
  Corre(1);
  EXPECT_FALSE(SePisa());
  Quien("DOOR").Mensaje(ENCENDER);
  EXPECT_TRUE(SePisa());
  CompruebaGrabacion(4);
  Quien("DOOR").Mensaje(APAGAR);
  EXPECT_EQ(Hasta([] { return !SePisa(); }), 5);
}

TEST_F(Decorado, AGateThatShutsSendsOutWhoStandsAndWhatLiesInIt) {
  ASSERT_TRUE(Con(Objeto("DOOR", "120 205 0", "ComporPuertaCorrediza",
                         ".ESCENARIO YARD .PUNTO_A ( 100 205 0 ) .PUNTO_B ( 140 205 0 ) .VEL_REC 10",
                         ".LISTAS ( EJEC )") +
                  Cosa("ROPE", 50, 50, ".COMPORTAMIENTO ( ComporEscala [ .PORTATIL 1 ] )")));
  Corre(1);
  Quien("DOOR").Mensaje(ENCENDER);
  Corre(15);
  ASSERT_TRUE(SePisa());
  for (const char* token : {"BREVANE", "ROPE"}) Quien(token).PonPosicion(En(120, 205), 0);
  Quien("DOOR").Mensaje(APAGAR);
  Hasta([] { return !SePisa(); });
  Corre(5);
  for (const char* token : {"BREVANE", "ROPE"})
    EXPECT_TRUE(Quien(token).GetSector()->Es(Sector::kTransitable)) << token;
  const float y = Quien().GetPosicion().y > 205 ? 300 : 100;
  VeA(200, y);
  Hasta([&] { return DistanciaA(Quien(), 200, y) < 4; });
}

TEST_F(Decorado, AGatePaysNoHeedToTheDoorBesideIt) {
  EscritorSEC patio("YARD");
  for (const auto& losa :
       {Losa(0, 0, 400, 200), Losa(100, 200, 140, 210), Losa(100, 210, 140, 220), Losa(0, 220, 400, 400)})
    patio.Anade(losa);
  Pon("DATA/MISIONES/YARD/YARD.SEC", patio.Bytes());
  ASSERT_TRUE(Con(Objeto("GATE", "120 205 0", "ComporPuertaCorrediza",
                         ".ESCENARIO YARD .PUNTO_A ( 100 205 0 ) .PUNTO_B ( 140 205 0 ) .VEL_REC 10 "
                         ".PUERTA_ASOCIADA DOOR",
                         ".LISTAS ( EJEC )") +
                  Objeto("DOOR", "120 215 0", "ComporPuertaSector",
                         ".ALTO 50 .BASE_P0 ( 100 215 0 ) .BASE_P1 ( 140 215 0 )")));
  Corre(1);
  for (const CodigoMensaje codigo : {ENCENDER, APAGAR, ENCENDER}) {
    Quien("GATE").Mensaje(codigo);
    Corre(20);
    EXPECT_EQ(Quien("GATE").GetSector()->Es(Sector::kTransitable), codigo == ENCENDER);
    EXPECT_EQ(Puerta().retenida, codigo == ENCENDER);
  }
}

TEST_F(Decorado, ARouteMayLeapOffACliff) {
  ASSERT_TRUE(Con(""));
  Ordena(VerboOrden::TELETRANSPORTATE_A_PUNTO, operandos::Punto{{{500, 100, 100}, En(500, 100).sector}});
  EXPECT_FALSE(LlegaSolo(En(200, 100), 0));
  EXPECT_TRUE(LlegaSolo(En(200, 100), FL_USA_SALTO_DE_ACANTILADOS));
}

TEST_F(Decorado, HeStaysUpAPoleUntilHeIsWantedElsewhere) {
  ASSERT_TRUE(Con(Objeto("POLE", "300 100 0", "ComporPoste", ".ALTURA 150",
                         ".VOLCOLISION ( Cilindro [ .RADIO 4 .ALTURA 150 ] ) "
                         ".ZONASELECCION ( Cilindro [ .RADIO 4 .ALTURA 20 ] )")));
  EXPECT_EQ(Quien("POLE").zonaSeleccion->Posicion(), Quien("POLE").GetPosicion());
  Usa(VerboOrden::USA_POSTE_CON_CABLE, "POLE");
  Hasta([] { return Quien().GetPosicion().z > 50; });
  CompruebaGrabacion(150);
  EXPECT_GT(Quien().GetPosicion().z, 50);
  VeA(200, 50);
  Hasta([] { return DistanciaA(Quien(), 200, 50) < 4; });
}
