// How guards keep after somebody who gets away.
#include "Juego/Bicho/DatosPuerta.h"
#include "Juego/Soldados/EntornoSoldados.h"

class Persecucion : public EntornoSoldados {
 protected:
  static void Desaparece(float x, float y) {
    Quien().PonPosicion(En(x, y), 0);
    mundo->DesregistraBicho(Quien(), VISI);
    Quien().marcas = 0;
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

TEST_F(Persecucion, AShotTurnsHimWhoRuns) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0) + Personaje("BREVANE", 250, 100)));
  HastaQueHaga(Perseguir);
  Desaparece(450, 100);
  Hasta([] { return DistanciaA(Quien("OTTO"), 100, 100) > 30; });
  EmiteRuido(Id4("PIST"), En(100, 400), &Quien());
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
    EmiteRuido(Id4("AR10"), Quien().GetLugar(), &Quien());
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
  EmiteRuido(Id4("PIST"), En(540, 560), nullptr);
  HastaQueHaga(Investigar);
  EmiteRuido(Id4("SAHI"), En(460, 450), nullptr);
  HastaQueHaga(InvestigarPasos);
  HastaQueHaga(Investigar);
  Hasta([] { return DistanciaA(Quien("OTTO"), 540, 560) < 60; });
  HastaQueHaga(Guardia);
}
