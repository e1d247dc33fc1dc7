#include "Cosas/Armas/MinaSubmarina.h"

#include "Cosas/Armas/Montones.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Gente/Equipo/EntornoPersonaje.h"

using MinasSubmarinas = EntornoPersonaje;

TEST_F(MinasSubmarinas, AMineGathersSpeedAndKeepsToTheWater) {
  ASSERT_TRUE(Arranca(".BICHOS ( " + Personaje("BREVANE", 100, 800) +
                      Cosa("MINA", 200, 500, ".MOTOR ( MotorMina [ ] ) .LISTAS ( EJEC )") + " )"));
  En(200, 500).sector->suelo = TipoSuelo::Agua;
  Bicho& mina = Quien("MINA");
  mina.motor->IrAPuntoConVelocidad(En(200, 700), 10);
  for (const float y : {501.0f, 502.9f, 505.61f}) {
    Corre(1);
    EXPECT_NEAR(mina.GetPosicion().y, y, 0.001f);
  }
  Corre(40);
  EXPECT_EQ(mina.motor->GetEstado(), EstadoMotor::Fallo);
  EXPECT_LT(mina.GetPosicion().y, 600);
}

TEST_F(MinasSubmarinas, ASeaMineGoesOffWhenAnyoneButTheEnemyOrItsDiverTouchesItsDouble) {
  ASSERT_TRUE(Arranca(".BICHOS ( " + Personaje("BREVANE", 100, 800) +
                      Peaton("OTTO", 100, 100, ".BANDO ALEMAN") + " )"));
  mundo->Graficos().GetEscenarioGrafico(0)->destinoSalidaBuceo = 0;
  Bicho* mina = CreaBichoDeTexto(Nombre32("MINA"),
                                 ".DUMMY [ .VOLCOLISION ( Cilindro [ .RADIO 20 .ALTURA 20 ] ) ] "
                                 ".COMPORTAMIENTO ( ComporMinaSubmarina [ ] )",
                                 Quien(), En(300, 300));
  ASSERT_TRUE(mina);
  const auto resiste = [&](const char* quien, float x) {
    Quien(quien).MueveA(En(x, 300), 0);
    Corre(3);
    return MinaSubmarinaIntacta(*mina);
  };
  EXPECT_TRUE(resiste("OTTO", 300));
  EXPECT_TRUE(resiste("OTTO", 100));
  mina->Mensaje(CodigoMensaje::EMPIEZA_MANEJO, Quien());
  EXPECT_TRUE(resiste("BREVANE", 300));
  EXPECT_TRUE(resiste("BREVANE", 335));
  mina->Mensaje(CodigoMensaje::TERMINA_MANEJO, Quien());
  EXPECT_TRUE(resiste("BREVANE", 335));
  EXPECT_FALSE(resiste("BREVANE", 320));
}
