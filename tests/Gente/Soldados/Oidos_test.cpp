// Which noise sends a guard where.
#include "Cosas/Armas/ComporTrampas.h"
#include "Gente/Soldados/EntornoSoldados.h"

using Oidos = EntornoSoldados;

TEST_F(Oidos, EachNoiseHasItsAnswer) {
  const struct {
    const char* ruido;
    IdActividad respuesta;
    bool va;
  } casos[]{{"PUNE", RegistrarPunto, true}, {"PAPE", Acercarse, true}, {"PER2", MirarPosicion, false}};
  for (const auto& caso : casos) {
    SCOPED_TRACE(caso.ruido);
    ASSERT_TRUE(Empieza(Soldado("OTTO", 470, 560, 0)));
    Corre(5);
    EmiteRuido(RuidoDe(caso.ruido), En(530, 560), nullptr);  // on the other side of the wall
    HastaQueHaga(caso.respuesta);
    float lejos = 0;
    while (Aleman().Hace(caso.respuesta))
      Corre(1), lejos = std::max(lejos, DistanciaA(Quien("OTTO"), 470, 560));
    EXPECT_EQ(lejos > 30, caso.va);
  }
}

TEST_F(Oidos, ShotsEndAChat) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0) + Peaton("ESPIA", 140, 100)));
  const auto charla = [] {
    for (int tick = 0; tick < 10; ++tick) {
      Quien("OTTO").Mensaje(CodigoMensaje::DISTRAIDO, Quien("ESPIA"));
      Corre(1);
    }
  };
  charla();
  EXPECT_TRUE(Aleman().Hace(Distraido));
  EmiteRuido(TipoRuido::PIST, En(300, 300), nullptr);
  charla();
  EXPECT_TRUE(Aleman().Hace(Investigar));
}

TEST_F(Oidos, ATrottingDogIsLookedAtOnce) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0) + Peaton("PERRO", 180, 100)));
  int veces = 0;
  for (int tick = 0, antes = 0; tick < 900; ++tick) {
    EmiteRuido(TipoRuido::PAPE, Quien("PERRO").GetLugar(), &Quien("PERRO"));
    Corre(1);
    const int ahora = Aleman().Hace(Acercarse);
    veces += ahora > antes;
    antes = ahora;
  }
  EXPECT_EQ(veces, 1);
}

TEST_F(Oidos, APitThatHeHasSeenStaysOpenUntilHeHasLookedIntoIt) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0, "NO_ESCANEAR 1") + Soldado("KURT", 400, 500, 0)));
  Bicho* lejos = ComporTrampaFoso::Excava(Quien("KURT"), En(330, 100));
  Bicho* cerca = ComporTrampaFoso::Excava(Quien("KURT"), En(240, 110));
  Corre(2);
  lejos->Mensaje(CodigoMensaje::ATROPELLADO, Quien("KURT"));
  HastaQueHaga(InspeccionarFoso);
  EXPECT_TRUE(cerca->Datos<DatosFoso>()->descubierto);
  Hasta([] { return HayAlarma(); });
  EXPECT_FALSE(Quien("OTTO").estado & Bicho::kFueraDeJuego);
}

TEST_F(Oidos, ABarrelIsNoShelterFromHimWhoHasSeenOneGetIn) {
  for (const int disparos : {0, 1}) {  // before the first shot, and between two
    ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0) + Personaje("BREVANE", 300, 100) +
                        "MACRO ESCONDITE ESC YARD X 330 Y 100 ENDMACRO"));
    HastaQueHaga(Perseguir);
    Corre(20);
    if (disparos) {
      Hasta([] { return Quien().vida < Quien().vidaMaxima; });
      Corre(26);
    }
    Quien("TONEL").Mensaje(CodigoMensaje::ESCONDE_EN, Quien());
    Hasta([] { return Quien().estado & Bicho::kFueraDeJuego; });
  }
}
