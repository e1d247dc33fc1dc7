// Where a creature looks, tick by tick.
#include "Cuerpo/Sentidos/Vigilador.h"

#include "Cuerpo/Sentidos/EntornoSentidos.h"
#include "Gente/Criaturas/GestorMovimiento.h"

namespace {

using enum EstadoMirada;

class Mirar : public EntornoSentidos {
 protected:
  void SetUp() override {
    Monta();
    vigilador.LeerDefinicion(&notacion.LeeTexto("[ .LONG_LARGA 900 .AMPL_LARGA 10 ]")->Raiz());
    vigilador.AsignarDueno(Quien("GUARD"));
    movimiento.AsignarDueno(Quien("GUARD"));
    vigilador.SetGestorMovimiento(&movimiento);
  }
  ~Mirar() override { movimiento.QuitarDueno(); }

  static int Grados(Angulo a) {
    return static_cast<int>(std::lround(static_cast<int32_t>(a) / mates::kUnidadesPorGrado));
  }
  static int Cuerpo() { return Grados(Quien("GUARD").GetAngulo()); }
  int Tick() {  // answers where the cone points then
    Corre(1);
    movimiento.Actualizar();
    vigilador.Actualizar();
    return Grados(Ojos().GetGiroCabeza());
  }
  std::vector<int> HastaEstado(EstadoMirada estado) {
    std::vector<int> giros;
    while (vigilador.GetEstado() != estado && giros.size() < 500) giros.push_back(Tick());
    EXPECT_EQ(vigilador.GetEstado(), estado);
    return giros;
  }

  GestorMovimiento movimiento;
  Vigilador vigilador;
};

TEST_F(Mirar, ACountedSweepHaltsAtEachSideAndEndsInTheMiddle) {
  vigilador.BarrerVeces(2);
  const std::vector<int> giros = HastaEstado(BarridoHecho);
  EXPECT_EQ(giros.front(), 12);
  EXPECT_GE(std::ranges::count(giros, 60), 9);
  EXPECT_LE(std::ranges::count(giros, 60), 10);
  EXPECT_EQ(std::ranges::count(giros, -60), std::ranges::count(giros, 60));
  EXPECT_EQ(giros.back(), 0);
}

TEST_F(Mirar, AskingForTheRunningSweepAgainDoesNotTurnItRound) {
  std::vector<int> giros;
  for (int i = 0; i < 60; ++i) {
    vigilador.Barrer();
    giros.push_back(Tick());
  }
  EXPECT_EQ(giros.front(), 3);
  EXPECT_EQ(std::ranges::max(giros), 45);
  EXPECT_EQ(std::ranges::min(giros), -45);

  FlujoEscritura guarda;
  vigilador.Serializa(guarda, Quien("GUARD"));
  const int siguiente = Tick();
  FlujoLectura lee({guarda.Datos().begin(), guarda.Datos().end()});
  vigilador = {};
  vigilador.Serializa(lee, Quien("GUARD"));
  EXPECT_EQ(Tick(), siguiente);
}

TEST_F(Mirar, ItFollowsWhomItSeesWithItsBodyUntilHeIsGone) {
  ASSERT_TRUE(VeEn(400, 420));
  vigilador.MirarABicho(Referencia(Espia()), CONO_LARGO);
  HastaEstado(FijaEnBicho);
  for (float y = 420; y > 300; y -= 2) Lleva(Espia(), 400, y), Tick();
  EXPECT_EQ(vigilador.GetEstado(), FijaEnBicho);
  EXPECT_NEAR(Cuerpo(), -33, 3);
  EXPECT_EQ(Ojos().GetAlcance(), 900);
  Lleva(Espia(), 1900, 900);
  HastaEstado(BichoPerdido);
  EXPECT_EQ(Ojos().GetAlcance(), 600);
}

TEST_F(Mirar, TheHeadTurnsAQuarterAtMostAndTheBodyTheRest) {
  vigilador.GirarVistaHacia(En(50, 600), CONO_SIN_CAMBIO);
  for (int i = 0; i < 20; ++i) Tick();
  EXPECT_EQ(Tick(), 90);
  EXPECT_EQ(Cuerpo(), 0);
  vigilador.MirarAPos(En(50, 600), CONO_CORTO);
  HastaEstado(FijaEnPosicion);
  EXPECT_NEAR(Cuerpo() + Tick(), 117, 1);
  EXPECT_EQ(Ojos().GetAlcance(), 300);
  vigilador.MirarAPos({}, CONO_NORMAL);
  EXPECT_TRUE(vigilador.HaFallado());
}

TEST_F(Mirar, BeforeAWallItLooksBehindItselfAndDeadItSeesNothing) {
  Quien("GUARD").MueveA(En(291, 630), 0);
  vigilador.Escanear();
  const std::vector<int> giros = HastaEstado(EscaneoHecho);
  EXPECT_EQ(std::abs(Cuerpo()), 180);
  EXPECT_EQ(std::ranges::max(giros), 60);

  ASSERT_TRUE(VeEn(100, 630));
  Quien("GUARD").estado |= Bicho::kRetirado;
  Tick();
  EXPECT_FALSE(Ojos().Activa() || Ojos().TieneVisto(Espia()));
}

}  // namespace
