// How guards keep after somebody who gets away.
#include "Gente/Patrullas/EntePatrulla.h"
#include "Gente/Soldados/EntornoSoldados.h"

class Persecucion : public EntornoSoldados {
 protected:
  static void Desaparece(float x, float y) {
    Quien().PonPosicion(En(x, y), 0);
    mundo->DesregistraBicho(Quien(), VISI);
    Quien().marcas = 0;
  }
  // A mission of the sample with more in it.
  bool EnMision(std::string_view mision, std::string_view bichos, std::string_view resto = "") const {
    const auto fichero = carpeta / "DATA" / "MISIONES" / "IS" / (std::string(mision) + ".MIS");
    std::ostringstream original;
    original << std::ifstream(fichero).rdbuf();
    std::string texto = original.str();
    texto.insert(texto.find(".ENTES"), resto);
    texto.insert(texto.find('(', texto.find(".BICHOS\n")) + 1, bichos);
    std::ofstream(fichero) << texto;
    return Partida::Arranca({std::string(mision), "IS"});
  }
  static void SigueA(VerboOrden verbo, const char* paso) {
    const int32_t escenario = Quien("OTTO").GetEscenario();
    Ordena(verbo, operandos::Objetivo{&Quien(paso)}, true);
    Hasta([&] { return Quien().GetEscenario() != escenario; });
    Hasta([] { return Quien("OTTO").GetEscenario() == Quien().GetEscenario(); });
  }
  static PosicionMundo Ahi(float x, float y) {
    return {{x, y, 0}, Quien("OTTO").GetSector()->escenario->GetSectorEnPunto({x, y})};
  }
  static void Alarma(std::string_view token = "OTTO") { Aleman(token).ActivarModoAlarma(); }
};

TEST_F(Persecucion, ATrackTellsWhichWayHisManHasGone) {
  ASSERT_TRUE(
      Empieza(Soldado("OTTO", 100, 100, 0) + Personaje("BREVANE", 250, 100) +
              Cosa("PISTA", 300, 100,
                   ".COMPORTAMIENTO ( ComporPista [ .PUNTO_INICIAL ( 300 200 0 ) .PUNTO_FINAL ( 300 0 0 )"
                   " .PUNTOS_DELANTE ( ( 300 400 0 ) ( 100 400 0 ) ) .PUNTOS_DETRAS ( ( 20 20 0 ) ) ] )")));
  HastaQueHaga(Perseguir);
  Corre(10);
  Quien("PISTA").Mensaje(CodigoMensaje::ATROPELLADO, Quien());
  Desaparece(900, 800);
  Hasta([] { return DistanciaA(Quien("OTTO"), 300, 400) < 6; });
  CompruebaGrabacion(10);
  Hasta([] { return DistanciaA(Quien("OTTO"), 100, 400) < 6; });
  HastaQueHaga(Guardia);
}

TEST_F(Persecucion, TheSightOfHisManDoesntMakeHimLetGoOfTheLadder) {
  ASSERT_TRUE(Partida::Arranca({"MUELLE", "IS"}));
  Corre(2);
  Mata("TORRERO");
  const Bicho& ronda = Quien("RONDA");
  struct Caso {
    IdActividad como;
    Vector3 tejado;
    float desde;
  };
  for (const auto& [como, tejado, desde] :
       {Caso{Golpear, {740, 353, 80}, 270}, {Perseguir, {725, 380, 80}, 325}}) {
    SCOPED_TRACE(static_cast<int>(como));
    Quien().MueveA({tejado, mundo->GetEscenario(0)->GetSectorBajoPunto(tejado)}, 0);
    Quien("RONDA").MueveA(En(740, desde), 0);
    Aleman("RONDA").Empezar(como, Blanco::De(Quien()));
    Hasta([&] { return ronda.GetPosicion().z > 30; });
    bool cae = false;
    Hasta([&] {
      cae |= ronda.estadoFisico == EstadoFisico::Cayendo;
      return ronda.GetPosicion().z >= 80 && ronda.estadoFisico == EstadoFisico::Andando;
    });
    EXPECT_FALSE(cae);
  }
}

TEST_F(Persecucion, AShotTurnsHimWhoRuns) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0) + Personaje("BREVANE", 250, 100)));
  HastaQueHaga(Perseguir);
  Desaparece(450, 100);
  Hasta([] { return DistanciaA(Quien("OTTO"), 100, 100) > 30; });
  EmiteRuido(TipoRuido::PIST, En(100, 400), &Quien());
  Hasta([] { return !Aleman().Hace(Perseguir); });
  EXPECT_TRUE(Aleman().Hace(Investigar));
}

TEST_F(Persecucion, WhoMayNotLeaveShrugsAtACrawlerOnceAndThenSeesHim) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0, "QUEDARSE_EN_EL_SITIO 1 NO_ESCANEAR 1") +
                      Personaje("BREVANE", 60, 160)));
  Corre(2);
  Alarma();
  Quien().estadoLogico.CambiaEstado(Postura::Tumbado);
  int encogidas = 0;
  for (int tick = 0, antes = 0; tick < 400 && !Aleman().Hace(DispararDesdeElSitio); ++tick) {
    EmiteRuido(TipoRuido::AR10, Quien().GetLugar(), &Quien());
    Corre(1);
    const int ahora = Aleman().Hace(EncogerHombros);
    encogidas += ahora > antes;
    antes = ahora;
  }
  EXPECT_EQ(encogidas, 1);
  EXPECT_TRUE(Aleman().Hace(DispararDesdeElSitio));
}

TEST_F(Persecucion, ASniperCrawlsToWhereHeIsCalled) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 460, 500, 0, "SOY_FRANCOTIRADOR 1", "ALEFRANCOT.ANI")));
  Corre(5);
  const PosicionMundo aqui = En(560, 500);
  Quien("OTTO").Mensaje(CodigoMensaje::RUIDO_AQUI, aqui);
  HastaQueHaga(IrAPuestoDeTiro);
  Hasta([] { return DistanciaA(Quien("OTTO"), 460, 500) > 50; });
  EXPECT_EQ(Quien("OTTO").estadoLogico.Actual(), Postura::Agachado);
  HastaQueHaga(Guardia);
  Hasta([] { return DistanciaA(Quien("OTTO"), 460, 500) < 5; });
}

TEST_F(Persecucion, WhatHeHeardOnTheWayComesUpAgain) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 460, 560, 0)));
  Corre(5);
  EmiteRuido(TipoRuido::PIST, En(540, 560), nullptr);
  HastaQueHaga(Investigar);
  EmiteRuido(TipoRuido::SAHI, En(460, 450), nullptr);
  HastaQueHaga(InvestigarPasos);
  HastaQueHaga(Investigar);
  Hasta([] { return DistanciaA(Quien("OTTO"), 540, 560) < 60; });
  HastaQueHaga(Guardia);
}

TEST_F(Persecucion, HeFollowsThroughTheDoorHoweverLateHisManIsGone) {
  ASSERT_TRUE(EnMision("ALMACEN", "MACRO SOLDADO TOKEN OTTO X 560 Y 420 ANGULO 45 ENDMACRO "));
  ASSERT_TRUE(partida->Graba("OUTPUT\\ANTES.SAV"));
  for (const int ventaja : {5, 19, 33}) {
    SCOPED_TRACE(ventaja);
    ASSERT_TRUE(Partida::Carga("OUTPUT\\ANTES.SAV"));
    Quien().PonPosicion(Ahi(646, 440), 0);
    Corre(ventaja);
    SigueA(VerboOrden::USA_TRANSFER, "COBERTIZO");
  }
}

TEST_F(Persecucion, WhoLeavesByAWindowIsFollowedByTheDoor) {
  ASSERT_TRUE(
      EnMision("TORRE",
               "MACRO SOLDADO TOKEN OTTO ESC DESVAN X 170 Y 410 ANGULO 250 ENDMACRO "
               "[ .TOKEN SALIDA .POS [ .ESC DESVAN .XYZ ( 235 350 0 ) ] .ANGULO 180 .COMPORTAMIENTO ( "
               "ComporPuerta [ .POS [ .ESC EXTERIOR .XYZ ( 320 200 0 ) ] .ANGULO 270 ] ) ] "
               "[ .TOKEN ENTRADA .POS [ .ESC EXTERIOR .XYZ ( 320 200 0 ) ] .ANGULO 270 .COMPORTAMIENTO ( "
               "ComporPuerta [ .POS [ .ESC DESVAN .XYZ ( 235 350 0 ) ] .ANGULO 180 ] ) ] ",
               ".TRANSFERS_HERMANOS ( ( SALIDA ENTRADA ) ) "));
  Quien().PonPosicion(Ahi(150, 340), 0);
  Corre(3);
  SigueA(VerboOrden::SALTA_POR_TRANSFER, "VENTANA");
}

TEST_F(Persecucion, AHaltCallsOneOfTheZonesPatrols) {
  EscritorSEC suelo("YARD", {"ALL"});
  EscritorSEC::Suelo losa = Losa(0, 0, 1000, 1000);
  losa.zonas = {0};
  suelo.Anade(losa);
  Pon("DATA/MISIONES/YARD/YARD.SEC", suelo.Bytes());
  const auto patrulla = [](const std::string& token, int x) {
    return "( EntePatrulla [ .TOKEN " + token + " .ESC YARD .XYZ ( " + std::to_string(x) +
           " 850 0 ) .ANIMSOLDADO ALEFUS.ANI .DETIENE 1 .ZONADELLAMADA Z .PATRULLAJE [ .RECPATRULLA "
           "[ .RUTAS ( [ .NOMBRE R .TIPO LOOP .ESCALAS ( ( ESPERAR [ .TIEMPO 2000 ] ) ) ] ) ] ] ] ) ";
  };
  ASSERT_TRUE(Arranca(
      ".INTENDENCIA [ .ZONAS ( [ .NOMBRE Z .LISTA_MAPZON ( [ .ESC YARD .ZON ALL ] ) ] ) ] .BICHOS ( " +
      Soldado("OTTO", 100, 100, 0) + Personaje("BREVANE", 20, 900) + " ) .ENTES ( " + patrulla("P", 600) +
      patrulla("Q", 800) + ")"));
  const auto espera = [](size_t cual) {
    return dynamic_cast<EntePatrulla&>(*mundo->Entes()[cual]).GetEstado() == EstadoPatrulla::RutaEsperando;
  };
  Hasta([&] { return espera(0) && espera(1); });
  Quien().PonPosicion(En(250, 100), 0);
  Hasta([&] { return !espera(0); });
  Corre(20);
  EXPECT_TRUE(espera(1));
}

// Outside is another scenario.
TEST_F(Persecucion, WhoWatchesAtAWindowShootsAtAnIntruderOutside) {
  ASSERT_TRUE(
      EnMision("TORRE", "MACRO SOLDADO TOKEN OTTO ESC DESVAN X 125 Y 340 QUEDARSE_EN_EL_SITIO 1 ENDMACRO ",
               ".BANCOPOSICIONES ( [ .NOMBRE P .POS [ .ESC DESVAN .XYZ ( 125 322 0 ) ] .ANGULO 270 "
               ".TRANSFER VENTANA .ESTADO_LOGICO VIGILANDO_VENTANA ] ) .GRUPOS_SCRIPT [ .LISTA_GRUPOS ( [ "
               ".NOMBRE G .MIEMBROS ( OTTO ) .SCRIPTS ( [ .NOMBRE S .SIMPLE 0 .ORDENES ( "
               "! ENGANCHA_POSICION P ! VIGILA_ZONAPOSACT -1 ! FIN ) ] ) "
               ".SCRIPT_DE_GRUPO [ .ORDENES ( ! LANZAR_SCRIPT S ) ] ] ) ] "));
  Corre(20);
  const auto fuera = [](Punto2 p) {
    return PosicionMundo{{p.x, p.y, 0}, mundo->GetEscenario(0)->GetSectorEnPunto(p)};
  };
  for (const char* vez : {"at first", "after a fight and dazzled"}) {
    SCOPED_TRACE(vez);
    Quien().vida = Quien().vidaMaxima;
    Quien().PonPosicion(fuera({220, 60}), 0);
    HastaQueHaga(DispararDesdeElSitio);
    Hasta([] { return Quien().vida < Quien().vidaMaxima; });
    Quien().PonPosicion(fuera({180, 480}), 0);  // behind the tower
    Corre(300);
    Quien("OTTO").Mensaje(CodigoMensaje::DESLUMBRADO, 20);
    Corre(100);
  }
}
