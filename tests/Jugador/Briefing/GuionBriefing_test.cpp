#include "Jugador/Briefing/GuionBriefing.h"

#include "Jugador/Briefing/BriefingsMision.h"
#include "Jugador/Partida/EntornoPartida.h"
#include "Mision/Intendencia/ReglasMision.h"

class Briefing : public EntornoPartida {
 protected:
  bool Carga(GuionBriefing& guion, const std::string& lineas) {
    Pon("DATA/BRIEFING/T.BRI", "[ .LINEAS ( " + lineas + " ) ]");
    return guion.Carga("T.BRI");
  }
};

// In its fifth tick an event and a message come, and in its tenth the player presses Esc.
TEST_F(Briefing, ItEndsInTheTickThatItsLinesSay) {
  ASSERT_TRUE(Arranca(".INTENDENCIA [ .FLAGS ( YES NO ) ]"));
  mundo->Reglas().flags.Pon("YES", true);
  const std::pair<std::string, int> casos[] = {
      {"", 1},
      {"( SETPOS [ .TIMER 4 ] )", 3},
      {"( SETPOS [ .TIMER 3 ] ) ( RUNJUEGO_ON ) ( SETZOOM )", 3},
      {"( WAIT [ .TIMER 4 ] )", 4},
      {"( STARTFADE [ .TICKS 6 ] ) ( WAITFADE )", 7},
      {"( STARTFADE [ .TICKS 2 .MANTENER 1 ] ) ( WAITFADE )", 3},
      {"( STARTFADE [ .TICKS 0 ] ) ( WAITFADE )", 1},
      {"( STARTFADE ) ( STARTFADE [ .TICKS 2 ] ) ( WAITFADE )", 3},
      {"( STARTFADE ) ( STOPFADE ) ( WAITFADE [ .TIMER 2 ] )", 2},
      {"( STARTGOTO6 ) ( STARTWAVE3 ) ( WAITGOTO6 ) ( WAITWAVE3 )", 2},
      {"( waitevento [ .EVENTO EVEN ] )", 5},
      {"( WAIT [ .TIMER 6 ] ) ( WAITMENSAJETEXTO [ .MENSAJE hello ] )", 7},
      {"( WAITEVENTO [ .EVENTO ELSE ] ) ( WAIT [ .TIMER 9 ] )", 10},
      {"( IF_GOTO [ .VAR YES .GOTO_TRUE a ] ) ( WAIT [ .TIMER 3 ] ) [ .ETIQ A ] ( SETPOS )", 1},
      {"( IF_GOTO [ .VAR NO .GOTO_TRUE A ] ) ( WAIT [ .TIMER 3 ] ) [ .ETIQ A ] ( SETPOS )", 4},
      {"( GOTO [ .ETIQ END ] ) ( WAIT [ .TIMER 3 ] ) [ .ETIQ END ]", 3},
      {"[ .ETIQ A ] ( WAIT [ .TIMER 3 ] ) ( GOTO [ .ETIQ A ] )", 5},
      {"( ON_ESC_GOTO [ .ETIQ A ] ) ( WAIT [ .TIMER 99 ] ) [ .ETIQ A ] ( WAIT [ .TIMER 3 ] )", 12},
  };
  for (const auto& [lineas, ultimo] : casos) {
    GuionBriefing guion;
    ASSERT_TRUE(Carga(guion, lineas)) << lineas;
    int tick = 1;
    for (; tick < 200; ++tick) {
      if (tick == 5) guion.NotificaEvento(EventoDe("EVEN")), guion.NotificaMensajeTexto("HELLO");
      if (tick == 10) guion.Escapa();
      if (guion.Actualiza()) break;
    }
    EXPECT_EQ(tick, ultimo) << lineas;
  }
}

TEST_F(Briefing, ASavedOneGoesOnWhereItWas) {
  ASSERT_TRUE(Arranca(""));
  const std::string lineas =
      "( RUNJUEGO_ON ) ( WAITMENSAJETEXTO [ .MENSAJE ONE ] ) ( WAIT [ .TIMER 4 ] ) "
      "( WAITMENSAJETEXTO [ .MENSAJE TWO ] ) ( WAITEVENTO [ .EVENTO EVEN ] )";
  GuionBriefing antes, despues;
  ASSERT_TRUE(Carga(antes, lineas) && Carga(despues, lineas));
  for (const char* mensaje : {"ONE", "TWO"}) antes.NotificaMensajeTexto(mensaje);
  antes.Actualiza();
  despues.Sigue(antes.GetLugar());
  EXPECT_TRUE(despues.correJuego);
  for (int i = 0; i < 9; ++i) EXPECT_FALSE(despues.Actualiza());
  despues.NotificaEvento(EventoDe("EVEN"));
  EXPECT_TRUE(despues.Actualiza()) << "both messages had come before";
}

TEST_F(Briefing, PassingOverItStopsAtWhatHasntComeYet) {
  ASSERT_TRUE(Arranca(""));
  GuionBriefing guion;
  ASSERT_TRUE(Carga(guion,
                    "( WAIT [ .TIMER 200 ] ) ( STARTFADE [ .TICKS 90 ] ) ( WAITFADE ) ( RUNJUEGO_ON ) "
                    "( WAITMENSAJETEXTO [ .MENSAJE ONE ] ) ( WAIT [ .TIMER 3 ] )"));
  guion.Actualiza();
  guion.Adelanta();
  EXPECT_TRUE(guion.correJuego);
  EXPECT_FALSE(guion.Actualiza());
  guion.NotificaMensajeTexto("ONE");
  int ticks = 1;
  while (ticks < 50 && !guion.Actualiza()) ++ticks;
  EXPECT_LT(ticks, 6);
}

TEST_F(Briefing, AnUnknownWordSpoilsAllOfIt) {
  ASSERT_TRUE(Arranca(""));
  for (const std::string mal : {"( wait )", "( STARTWAVE4 )", "( WAIT1 )", "( )", "[ ]"}) {
    GuionBriefing guion;
    EXPECT_FALSE(Carga(guion, "( WAIT ) " + mal)) << mal;
  }
}

TEST_F(Briefing, TheSecondTimeAnEventComesItsSecondTextIsShown) {
  ASSERT_TRUE(Arranca(""));
  BriefingsMision briefings;
  briefings.Lee(notacion.LeeTexto("[ .EVENTOS ( [ .EV AAAA .BRI ONE ] [ .EV AAAA .BRI TWO ] ) ]")->Raiz());
  for (const auto& texto : {std::optional("ONE"), std::optional("TWO"), std::optional<const char*>()}) {
    briefings.AlEvento(EventoDe("AAAA"));
    EXPECT_EQ(briefings.TomaBriefing(), texto);
  }
}
