// The sample's mission with a patrol, as the player sees it.
#include "Gente/Patrullas/EntePatrulla.h"
#include "Jugador/Interfaz/EntornoInterfaz.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Marcas.h"

using Ronda = EntornoInterfaz;

TEST_F(Ronda, WhoWalksIntoTheColumnIsTakenToTheShedUntilHisComradeFreesHim) {
  ASSERT_NO_FATAL_FAILURE(Juega("PATRULLA"));
  const auto& patrulla = dynamic_cast<EntePatrulla&>(*mundo->BuscaEntePorToken("RONDA"));
  const auto llega = [&](EstadoPatrulla estado) {
    for (int i = 0; i < 1500 && patrulla.GetEstado() != estado; ++i) partida->Actualiza(true);
    return patrulla.GetEstado() == estado;
  };

  Frames(40);
  Clic(Pixel("BREVANE"));
  Clic(Pixel({310, 310, 0}));
  ASSERT_TRUE(llega(EstadoPatrulla::Apresando));
  ASSERT_TRUE(llega(EstadoPatrulla::YendoACarcel));
  Frames(30);
  Foto("ronda_escolta");
  ASSERT_TRUE(llega(EstadoPatrulla::RutaEsperando));
  EXPECT_LT(Distancia("BREVANE", {700, 505, 0}), 5);
  EXPECT_EQ(Quien("BREVANE").vida, Quien("BREVANE").vidaMaxima);
  EXPECT_FALSE(patrulla.EnAlerta());
  EXPECT_EQ(mundo->Reglas().puntuacion.Valor(Criterio::VecesVisto), 1);

  partida->ordenes.Emite(Quien("ARTIFICIERO"),
                         {VerboOrden::INTERACTUO_CONTIGO, true, 0, operandos::Objetivo{&Quien("BREVANE")}});
  EXPECT_TRUE(Hasta([] { return !(Quien("BREVANE").marcas & kMarcaDetenido); }, 400));
  EXPECT_EQ(Quien("BREVANE").GetPosicionAsignada(), nullptr);
}
