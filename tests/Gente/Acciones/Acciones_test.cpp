#include <gmock/gmock.h>

#include "Gente/Equipo/EntornoPersonaje.h"
#include "Mundo/Bicho/Registros.h"

using testing::ElementsAre;

class Acciones : public EntornoPersonaje {
 protected:
  using enum VerboOrden;
};

TEST(TablaAcciones, EveryClassAnswersToItsId) {
  using enum VerboOrden;
  EXPECT_EQ(TablaIdsAccion(TablaVerboAccion(VETE_A_PUNTO)), "AUGoTo");
  EXPECT_EQ(TablaIdsAccion(TablaVerboAccion(DESACTIVA_DETONADOR)), "AUDesactivarDetonador");
  EXPECT_EQ(TablaVerboAccion(PASA_OBJETO), IdAccion::Ninguna);
  for (int id : {-1, 0, 9, 21, 32, 100}) EXPECT_EQ(TablaIdsAccion(static_cast<IdAccion>(id)), "");
  for (uint32_t i = 0; i < RegistroAccionesUsuario::NumeroDeClases(); ++i) {
    const std::string_view nombre = RegistroAccionesUsuario::NombreDeClase(i);
    if (const auto accion = RegistroAccionesUsuario::CreaPorNombre(nombre)) {
      EXPECT_EQ(TablaIdsAccion(accion->GetIdAccion()), nombre);
    }
  }
}

TEST_F(Acciones, ANewWalkReplacesTheOldAndAnImpossibleOneDoesNot) {
  ASSERT_TRUE(Empieza(Personaje("BREVANE", 100, 100)));
  VeA(100, 800);
  Corre(20);
  EXPECT_TRUE(Quien().personaje->accion & EstadoPersonaje::kMoviendose);
  VeA(400, 200);
  Corre(20);
  VeA(-50, -50);
  HastaQueAcabe();
  EXPECT_LT(DistanciaA(Quien(), 400, 200), 3);
  Corre(1);
  EXPECT_FALSE(Quien().personaje->accion & EstadoPersonaje::kMoviendose);
}

TEST_F(Acciones, SentOntoAWallItGoesUpToIt) {
  ASSERT_TRUE(Empieza(Personaje("BREVANE", 100, 100)));
  VeA(493, 300);
  HastaQueAcabe();
  EXPECT_LT(DistanciaA(Quien(), 490, 300), 25);
}

TEST_F(Acciones, ToldToStopItComesToRest) {
  ASSERT_TRUE(Empieza(Personaje("BREVANE", 100, 100)));
  for (bool corre : {false, true}) {
    VeA(100, 850, corre);
    Corre(30);
    const Vector3 donde = Quien().GetPosicion();
    Ordena(DEJA_DE_IR);
    EXPECT_FALSE(Compor().GetAccionEnCurso());
    Hasta([] { return Compor().GetEstadoMovimiento() == EstadoMovimiento::Completado; });
    Corre(20);
    EXPECT_LT(DistanciaA(Quien(), donde.x, donde.y), corre ? 70 : 5);
  }
}

TEST_F(Acciones, ItCrawlsWhereItMustAndCannotStandUpThere) {
  ASSERT_TRUE(Empieza(Personaje("BREVANE", 100, 800)));
  VeA(100, 950);
  HastaQueAcabe();
  EXPECT_LT(DistanciaA(Quien(), 100, 950), 3);
  Ordena(LEVANTATE);
  HastaQueAcabe();
  EXPECT_EQ(Quien().estadoFisico, EstadoFisico::Agachado);
  EXPECT_EQ(Quien().estadoLogico.Actual(), Postura::Agachado);
  EXPECT_TRUE(Quien().estado & Bicho::kTumbado);
}

TEST_F(Acciones, ItIsSteeredWhileThePadIsHeld) {
  ASSERT_TRUE(Empieza(Personaje("BREVANE", 100, 100)));
  VeA(400, 100);
  Corre(5);
  for (int i = 0; i < 50; ++i) {
    Ordena(AVANZA_SEGUN_PAD, operandos::Entero{0x40000000});
    Corre(1);
  }
  EXPECT_TRUE(Quien().personaje->accion & EstadoPersonaje::kMoviendose);
  EXPECT_LE(HastaQueAcabe(), 2);
  Corre(50);
  EXPECT_LT(DistanciaA(Quien(), 115, 250), 30);
}

TEST_F(Acciones, TheDogComesWhenWhistledFor) {
  ASSERT_TRUE(Empieza(Personaje("BREVANE", 100, 100) + Personaje("CANELO", 800, 100)));
  Quien("CANELO").Mensaje(CodigoMensaje::SILBIDO, Quien());
  HastaQueAcabe("CANELO");
  EXPECT_NEAR(DistanciaA(Quien("CANELO"), 100, 100), 55, 10);
  EXPECT_EQ(Quien("CANELO").personaje->dueno, &Quien());
}

TEST_F(Acciones, AnActCatchesUpWithWhoWalksAwayAndTakesEffectOnce) {
  ASSERT_TRUE(Empieza(Personaje("BREVANE", 100, 100) + Personaje("ESPIA", 200, 300)));
  Ordena(VETE_A_PUNTO, operandos::Punto{En(900, 100)}, false, "ESPIA");
  Ordena(ROMPE_CUELLO, operandos::Objetivo{&Quien("ESPIA")}, true);
  Corre(15);
  CompruebaGrabacion(15);
  HastaQueAcabe();
  EXPECT_EQ(Quien("ESPIA").agresion.agresor, &Quien());
  EXPECT_GT(DistanciaA(Quien("ESPIA"), 900, 100), 300);
  EXPECT_FALSE(Quien().enAccion);
}

TEST_F(Acciones, AnActThatIsBrokenOffLetsGo) {
  ASSERT_TRUE(Empieza(Personaje("BREVANE", 100, 100) + Cosa("UNO", 200, 100) + Cosa("OTRO", 200, 300)));
  Ordena(ROMPE_CUELLO, operandos::Objetivo{&Quien("UNO")});
  Corre(5);
  mundo->EliminaBicho(Quien("UNO"));
  EXPECT_LE(HastaQueAcabe(), 2);

  const Buzon& otro = PonBuzon("OTRO");
  Ordena(ROMPE_CUELLO, operandos::Objetivo{&Quien("OTRO")});
  Hasta([&] { return !otro.codigos.empty(); });
  EnviaImpacto(Quien(), {Impacto(TipoImpacto::Mortal)});
  Corre(100);
  EXPECT_THAT(otro.codigos, ElementsAre(CodigoMensaje::AGARRADO, CodigoMensaje::LIBERADO));
}
