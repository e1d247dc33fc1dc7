#include "Cuerpo/Ruidos/Ruidos.h"

#include <gmock/gmock.h>

#include "Cuerpo/Animadores/EntornoAnimador.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Ruidos/GestorRuidos.h"
#include "Gente/Equipo/EntornoPersonaje.h"
#include "Mundo/Bicho/Impacto.h"

namespace {

using testing::ElementsAre;

std::vector<TipoRuido> Vivos() {
  std::vector<TipoRuido> tipos;
  for (const auto& ruido : mundo->Ruidos().Vivos()) tipos.push_back(ruido->tipo);
  return tipos;
}

using Ruidos = EntornoPersonaje;
using RuidosAnimados = EntornoAnimador;

}  // namespace

TEST_F(Ruidos, AShotIsHeardDuringOneTickAndStepsUntilTheyEnd) {
  ASSERT_TRUE(Empieza(Personaje("BREVANE", 100, 100)));
  EXPECT_FALSE(EmiteRuido(RuidoDe("NADA"), En(5, 5), nullptr));
  EXPECT_FALSE(EmiteRuido(TipoRuido::PIST, {}, nullptr));
  EXPECT_FALSE(IniciaRuidoContinuo(TipoRuido::PIST, En(5, 5), nullptr));
  EXPECT_TRUE(EmiteRuido(TipoRuido::PIST, En(5, 5), &Quien()));
  const Ref<EventoRuido> pasos = IniciaRuidoContinuo(TipoRuido::AN10, En(5, 5), nullptr);
  EXPECT_THAT(Vivos(), ElementsAre());
  Corre(1);
  EXPECT_THAT(Vivos(), ElementsAre(TipoRuido::PIST, TipoRuido::AN10));
  EXPECT_EQ(mundo->Ruidos().Vivos()[0]->radio2, 600 * 600);
  Corre(1);
  EXPECT_THAT(Vivos(), ElementsAre(TipoRuido::AN10));
  EXPECT_TRUE(mundo->Ruidos().Presencia().HayRuido(0));

  EXPECT_TRUE(TerminaRuidoContinuo(pasos));
  Corre(1);
  EXPECT_FALSE(mundo->Ruidos().Presencia().HayRuido(0));
  EXPECT_FALSE(TerminaRuidoContinuo(pasos));
  Corre(11);
  EXPECT_TRUE(pasos);
  Corre(1);
  EXPECT_FALSE(pasos);
}

TEST_F(Ruidos, ShotsAloneResoundInOtherScenarios) {
  Pon(kFichero,
      "[ .MUNDO [ .ESCENARIOS ( [ .NOMBRE YARD .SECTORES YARD.SEC ] [ .NOMBRE HALL .SECTORES YARD.SEC ] ) ] "
      "]");
  ASSERT_TRUE(Partida::Arranca({"YARD", "YARD"}));
  mundo->Graficos().GetEscenarioGrafico(0)->resonantes = {1};
  EmiteRuido(TipoRuido::CACU, En(5, 5), nullptr);
  EmiteRuido(TipoRuido::PIST, En(5, 5), nullptr);
  Corre(1);
  ASSERT_THAT(Vivos(), ElementsAre(TipoRuido::CACU, TipoRuido::PIST, TipoRuido::PIST));
  EXPECT_EQ(mundo->Ruidos().Vivos()[2]->GetEscenario(), 1);
  EXPECT_TRUE(mundo->Ruidos().Vivos()[2]->EsGlobal());
}

TEST_F(Ruidos, ARunnerIsHeardWhereHeIsAlsoInALoadedGame) {
  ASSERT_TRUE(Empieza(Personaje("BREVANE", 100, 100)));
  VeA(200, 100);
  Corre(20);
  EXPECT_THAT(Vivos(), ElementsAre());

  VeA(400, 500, true);
  Hasta([] { return mundo->Ruidos().BuscaRuido(0); });
  CompruebaGrabacion(20);  // from the tick in which nobody has heard it yet
  ASSERT_THAT(Vivos(), ElementsAre(TipoRuido::AN30));
  EXPECT_LT(DistanciaA(Quien(), mundo->Ruidos().Vivos()[0]->lugar.punto.x,
                       mundo->Ruidos().Vivos()[0]->lugar.punto.y),
            10);
  HastaQueAcabe();
  Corre(2);
  EXPECT_THAT(Vivos(), ElementsAre());
}

TEST_F(Ruidos, ABodyIsHeardToFall) {
  ASSERT_TRUE(Empieza(Personaje("BREVANE", 100, 100)));
  EnviaImpacto(Quien(), {.impacto = Impacto(TipoImpacto::Degollado)});
  Hasta([] { return !Vivos().empty(); });
  EXPECT_THAT(Vivos(), ElementsAre(TipoRuido::CACU));
}

TEST_F(RuidosAnimados, AMarkSoundsOnceInEachRound) {
  PonAni(R"([ .SEC QUIETO_DE_PIE .USAR ANDAR .CICLICA 1
              .MARCAS_TIEMPO ( [ .NOMBRE A .POS 0 ] [ .NOMBRE B .POS 15 ] )
              .SONIDOS ( [ .FLI PUNE .MARCA A .LOGICO 1 ] [ .FLI CACU .MARCA B .LOGICO 1 ]
                         [ .FLI PIST .MARCA NONE .LOGICO 1 ] [ .FLI EXPL .MARCA A .LOGICO 0 ] ) ])");
  Anima("T");
  Ticks(4);
  std::vector<TipoRuido> oidos;
  for (int i = 0; i < 32; ++i, Ticks(1))
    for (const TipoRuido tipo : Vivos()) oidos.push_back(tipo);
  EXPECT_THAT(oidos, ElementsAre(TipoRuido::CACU, TipoRuido::PUNE, TipoRuido::CACU, TipoRuido::PUNE));
}
