#include "Jugador/Briefing/GuionTutorial.h"

#include "Jugador/Partida/EntornoPartida.h"

class Tutorial : public EntornoPartida {
 protected:
  void SetUp() override {
    ASSERT_TRUE(Arranca(".BICHOS ( [ .TOKEN A .POS [ .ESC YARD .XYZ ( 100 100 10 ) ] ] )"));
  }
  std::unique_ptr<GuionTutorial> Carga(const std::string& ordenes) {
    Pon("DATA/BRIEFING/T.TUT", "[ .BRIEFING T.BRI .ORDENES ( " + ordenes + " ) ]");
    return GuionTutorial::Carga("T.TUT");
  }
};

// Before its fifth tick an event comes.
TEST_F(Tutorial, ItEndsInTheTickThatItsStepsSay) {
  constexpr int kNunca = 50;
  const std::pair<std::string, int> casos[] = {
      {"no steps", 1},
      {"$ si_controla $ GLOG a b", 3},
      {"$ ESPERAR_TIEMPO 0", 2},
      {"$ ESPERAR_TIEMPO 7", 8},
      {"$ ESPERAR_EVENTO EVEN", 5},
      {"$ ESPERAR_EVENTO ELSE", kNunca},
      {"$ ESPERAR_TIEMPO 6 $ ESPERAR_EVENTO EVEN", kNunca},
      {"$ ESPERAR_BICHO_CERCA_POS A ( 149 100 10 YARD )", 2},
      {"$ ESPERAR_BICHO_CERCA_POS A ( 150 100 10 YARD )", kNunca},
      {"$ ESPERAR_BICHO_EN_SECTOR A ( 900 900 10 YARD )", 2},
      {"$ ESPERAR_BICHO_MUERTO A", kNunca},
      {"$ ESPERAR_BICHO_MUERTO NOBODY", kNunca},
      {"$ VISOR_VE_A_POS NOBODY $ ESPERAR_FIN_WAV W", 3},
      {"$ PON_TEXTO T TXT1 $ PON_TEXTO T TXT1 $ QUITA_TEXTO T $ ESPERAR_FIN_WAV T", kNunca},
  };
  for (const auto& [ordenes, ultimo] : casos) {
    const auto guion = Carga(ordenes);
    ASSERT_TRUE(guion) << ordenes;
    int tick = 0;
    while (tick < kNunca && !guion->Terminado()) {
      if (++tick == 5) guion->NotificaEvento(EventoDe("EVEN"));
      guion->Actualiza();
    }
    EXPECT_EQ(tick, ultimo) << ordenes;
  }
}

TEST_F(Tutorial, ABadStepSpoilsAllOfIt) {
  for (const std::string mal : {"$", "$ DANCE", "$ PON_TEXTO T", "$ VISOR_VE_A_POS ( 9 9 10 )",
                                "$ VISOR_VE_A_POS ( 9 9 10 MOON )", "$ VISOR_VE_A_POS ( -9 9 10 YARD )"})
    EXPECT_FALSE(Carga("$ SI_CONTROLA " + mal)) << mal;
}
