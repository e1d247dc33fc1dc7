// The sample's mission with guards, played by orders.
#include "Gente/Soldados/EntornoSoldados.h"

class Guardias : public EntornoSoldados {
 protected:
  void SetUp() override {
    EntornoSoldados::SetUp();
    ASSERT_TRUE(Partida::Arranca({"GUARDIAS", "IS"}));
  }
};

TEST_F(Guardias, NobodyNoticesOneWhoStaysIndoors) {
  float lejos = 0;
  for (int i = 0; i < 600; ++i) {
    Corre(1);
    lejos = std::max(lejos, DistanciaA(Quien("RONDA"), 520, 200));
    for (const char* token : {"CENTINELA", "RONDA", "MECANICO"})
      ASSERT_TRUE(Aleman(token).Hace(Guardia)) << token;
  }
  EXPECT_GT(lejos, 170);
}

TEST_F(Guardias, OneCanBeKnockedOutFromBehindAndTiedUp) {
  VeA(345, 540);
  HastaQueAcabe();
  Ordena(VerboOrden::ATONTA, operandos::Objetivo{&Quien("MECANICO")});
  HastaQueHaga(Aturdido, "MECANICO");
  HastaQueAcabe();
  Corre(30);
  Ordena(VerboOrden::AMORDAZA, operandos::Objetivo{&Quien("MECANICO")});
  HastaQueHaga(Atado, "MECANICO");
  EXPECT_FALSE(Aleman("CENTINELA").Alertado());
}

TEST_F(Guardias, WalkingUpToTheGateRaisesTheAlarmAndASavedGameGoesOnTheSame) {
  VeA(640, 280);
  Hasta([] { return HayAlarma("CENTINELA"); });
  HastaQueHaga(Perseguir, "CENTINELA");
  EXPECT_LT(HastaQueHaga(Golpear, "MECANICO"), 10);
  for (int i = 0; i < 5 && !HasFailure(); ++i) CompruebaGrabacion(37);
  Hasta([] { return Quien().estado & Bicho::kMuerto; });
  for (const char* token : {"CENTINELA", "RONDA", "MECANICO"}) HastaQueHaga(Guardia, token);
}
