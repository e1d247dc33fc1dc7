// From the order to the movement: the sample's own mission, played without a screen.
#include "Cuerpo/Animadores/Animador.h"
#include "Gente/Equipo/EntornoPersonaje.h"
#include "comun/Carpetas.h"

class Paseo : public EntornoPersonaje {
 protected:
  void SetUp() override {
    ficheros.Inicia(CarpetaMuestra(), carpeta.string() + "/");
    ASSERT_TRUE(Partida::Arranca({"IS", "IS"}));
  }

  static std::string_view Animacion() { return NombreAnimacion(Quien().animador->GetAnimacionActual()); }

  // Until it is there, on ground where one can walk at every tick. Its usual step.
  static float Llega(float x, float y) {
    std::vector<float> pasos;
    Vector3 antes = Quien().GetPosicion();
    Hasta([&] {
      const Bicho& bicho = Quien();
      const Sector* suelo = mundo->GetEscenario(0)->GetSectorEnPunto(EnPlanta(bicho.GetPosicion()));
      EXPECT_TRUE(suelo && suelo->Es(Sector::kTransitable));
      pasos.push_back(DistanciaA(bicho, antes.x, antes.y));
      antes = bicho.GetPosicion();
      return !Compor().GetAccionEnCurso();
    });
    std::ranges::sort(pasos);
    EXPECT_LT(DistanciaA(Quien(), x, y), std::max(pasos.back(), 4.0f)) << "further off than a step";
    return pasos[pasos.size() / 2];
  }
};

// The room lies behind the house's wall, and its door is at the far end.
TEST_F(Paseo, ItWalksIntoTheHouseRunsToTheGateAndCrawlsOn) {
  VeA(220, 500);
  Corre(30);
  EXPECT_EQ(Animacion(), "ANDAR_SIGILO") << "the guard is in sight";
  EXPECT_NEAR(Llega(220, 500), 3.2, 0.05);
  EXPECT_TRUE(Quien().GetSector()->EnZona(mundo->GetEscenario(0)->IndiceZona("SALIDA")));

  VeA(820, 270, true);
  EXPECT_NEAR(Llega(820, 270), 8, 0.05);

  Ordena(VerboOrden::AGACHA_LEVANTA);
  VeA(700, 330);
  EXPECT_EQ(Compor().TextoAccion(), "AUCambiarPostura") << "the walk waits until it lies";
  Corre(80);
  EXPECT_EQ(Animacion(), "ARRASTRARSE");
  VeA(700, 330, true);
  EXPECT_NEAR(Llega(700, 330), 1.5, 0.05);

  Ordena(VerboOrden::AGACHA_LEVANTA);
  HastaQueAcabe();
  Corre(10);
  EXPECT_EQ(Animacion(), "QUIETO_DE_PIE");
}

TEST_F(Paseo, SavedAtAnyPointOfTheWayItGoesOnTheSame) {
  VeA(220, 500, true);
  while (Compor().GetAccionEnCurso() && !HasFailure()) CompruebaGrabacion(11);
  Ordena(VerboOrden::AGACHATE);
  VeA(200, 470);
  while (Compor().GetAccionEnCurso() && !HasFailure()) CompruebaGrabacion(9);
  EXPECT_LT(DistanciaA(Quien(), 200, 470), 3);
}

TEST_F(Paseo, ItsBlowFallsAtTheMarkOfItsAnimation) {
  const Buzon& guardia = PonBuzon("GUARDIA1");
  Ordena(VerboOrden::ATONTA, operandos::Objetivo{&Quien("GUARDIA1")});
  Hasta([] { return Animacion() == "ATONTAR"; });
  EXPECT_TRUE(Quien().EstaAlAlcanceDeManejo(Quien("GUARDIA1")));
  const int marca = Quien().GetDatoRepresentacion(ANIM_ATONTAR);
  EXPECT_NEAR(Hasta([&] { return !guardia.codigos.empty(); }), marca, 1);
  HastaQueAcabe();
  Corre(5);
  EXPECT_EQ(guardia.codigos, std::vector{CodigoMensaje::ATONTAR});
  EXPECT_EQ(Animacion(), "QUIETO_DE_PIE");
}

TEST_F(Paseo, KilledItFallsAndStaysDown) {
  EnviaImpacto(Quien(), {Impacto(TipoImpacto::Mortal)});
  Corre(5);
  EXPECT_TRUE(Animacion().starts_with("MUERTO") && !Animacion().ends_with("QUIETO")) << Animacion();
  CompruebaGrabacion(100);
  EXPECT_TRUE(Animacion().starts_with("MUERTO") && Animacion().ends_with("QUIETO")) << Animacion();
}

TEST_F(Paseo, ARunnerWhoIsCalledBackDoesNotStopShort) {
  for (int ticks = 8; ticks < 16; ++ticks) {
    VeA(700, 270, true);
    Corre(ticks);
    const Vector3 donde = Quien().GetPosicion();
    VeA(donde.x - 12, donde.y + 6, true);
    Llega(donde.x - 12, donde.y + 6);
    Ordena(VerboOrden::TELETRANSPORTATE_A_PUNTO, operandos::Punto{En(400, 270)});
  }
}

// Past the bench, the well, the guard, the trees and the crates.
TEST_F(Paseo, ItGetsFromEverywhereToEverywhere) {
  constexpr Punto2 kSitios[]{{210, 360}, {210, 280}, {430, 405}, {500, 380}, {60, 500},  {310, 540},
                             {640, 88},  {60, 60},   {700, 500}, {840, 300}, {230, 560}, {600, 420}};
  for (bool corre : {false, true})
    for (size_t salto : {1u, 5u})
      for (size_t i = 1; i <= std::size(kSitios); ++i) {
        const Punto2 sitio = kSitios[i * salto % std::size(kSitios)];
        SCOPED_TRACE(testing::Message()
                     << "from " << Quien().GetPosicion().x << " " << Quien().GetPosicion().y << " to "
                     << sitio.x << " " << sitio.y << (corre ? ", running" : ""));
        VeA(sitio.x, sitio.y, corre);
        Llega(sitio.x, sitio.y);
      }
}
