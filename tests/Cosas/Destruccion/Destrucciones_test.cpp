// What explosions do to the scenery.
#include "Cosas/Destruccion/Destrucciones.h"
#include "Cosas/Armas/ArmasMundo.h"
#include "Cosas/Armas/EntornoArmas.h"
#include "Cosas/Destruccion/Rebote.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Mundo/Bicho/NombresAnimacion.h"

namespace {

struct EnElPatio : EntornoArmas {
  EnElPatio() : EntornoArmas("TRAMPAS") {}
};

TEST_F(EnElPatio, ASmallMineDoesntWreckTheTankButABombDoesAndTheLampFalls) {
  const auto animacion = [] { return Quien("DEPOSITO").animador->GetAnimacionActual(); };
  mundo->Armas().CreaExplosion(En(424, 70), TipoExplosion::MinaAntipersonal, nullptr);
  Corre(10);
  EXPECT_NE(animacion(), ANIM_EXPLOTA);
  EXPECT_FALSE(mundo->Armas().destrucciones->farolas.front().Derribada());
  mundo->Armas().CreaExplosion(En(440, 70), TipoExplosion::Bomba, nullptr);
  Hasta([] { return mundo->BuscaBichoPorToken("farol00000"); });
  EXPECT_EQ(animacion(), ANIM_EXPLOTA);
  CompruebaGrabacion(8);
  EXPECT_GT(DistanciaA(Quien("farol00000"), 322, 25), 30);
  Hasta([] { return !mundo->BuscaBichoPorToken("farol00000"); });
}

struct EnLaPresa : EntornoArmas {
  EnLaPresa() : EntornoArmas("PRESA") {}
};

TEST_F(EnLaPresa, WhoDiesOnTheCausewayGoesWithIt) {
  const Bicho& guardia = Quien("PUENTE");
  mundo->Armas().destrucciones->scripts.Lanza(Id4("PUEN"));
  Hasta([&] { return guardia.estado & Bicho::kFueraDeJuego; });
  EXPECT_TRUE(guardia.EsVisible()) << "he falls first";
  CompruebaGrabacion(120);
  EXPECT_TRUE(Quien("PUENTE").estado & Bicho::kMuerto);
  EXPECT_FALSE(Quien("PUENTE").EsVisible());
  EXPECT_FALSE(Quien("PUENTE").categorias & SELE);
}

TEST_F(EnLaPresa, InAnEasyGameWhoFallsWithTheCausewayStaysWithinReach) {
  SetDificultadActual(Dificultad::Facil);
  Quien().MueveA(En(560, 350), 0);
  mundo->Armas().destrucciones->scripts.Lanza(Id4("PUEN"));
  Hasta([] { return Quien().estado & Bicho::kMuerto; });
  CompruebaGrabacion(120);
  EXPECT_TRUE(Quien().EsVisible() && Quien().GetSector()->Es(Sector::kTransitable));

  Quien("LANCHERO").MueveA(En(450, 250), 0);
  Ordena(VerboOrden::VETE_A_PUNTO, operandos::Punto{Quien().GetLugar()}, false, "LANCHERO");
  HastaQueAcabe("LANCHERO");
  EXPECT_LT(DistanciaA(Quien("LANCHERO"), Quien().GetPosicion().x, Quien().GetPosicion().y), 40);
}

TEST_F(EnLaPresa, AVehicleGoesWithTheCausewayAndItsDriverStaysWithinReach) {
  SetDificultadActual(Dificultad::Facil);
  Bicho* const coche = CreaBichoDeTexto(
      "COCHE", ".HABITACULO [ .TIPO ZODIAC .DATOS ( [ .FLAGS ( COND PINT ) ] ) ] .LISTAS ( SELE VISI EJEC )",
      Quien(), En(560, 350));
  ASSERT_TRUE(coche && Quien().usaHabitaculo->EntrarEn(*coche, true));
  mundo->Armas().destrucciones->scripts.Lanza(Id4("PUEN"));
  Hasta([] { return Quien().estado & Bicho::kMuerto; });
  CompruebaGrabacion(120);
  EXPECT_FALSE(Quien("COCHE").EsVisible() || Quien("COCHE").categorias & SELE);
  ASSERT_FALSE(Quien().GetTransporte());
  EXPECT_TRUE(Quien().EsVisible() && Quien().GetSector()->Es(Sector::kTransitable));
}

struct Destrozos : EntornoPersonaje {
  bool Con(const std::string& secciones, const std::string& bichos = "") {
    return Arranca(".BICHOS ( " + Personaje("BREVANE", 100, 800) + bichos + " ) " + secciones);
  }
  static void Estalla(float x, float y, TipoExplosion tipo) {
    mundo->Armas().CreaExplosion(En(x, y), tipo, nullptr);
    Corre(11);
  }
  static bool Pisable(float x, float y) { return En(x, y).sector->Es(Sector::kTransitable); }
};

TEST_F(Destrozos, ADetectorStartsAScriptThatTakesGroundOutOfPlay) {
  ASSERT_TRUE(Con(R"(
      .DETECTORES_EXPLOSION ( [ .POSMUNDO [ .ESC YARD .XYZ ( 200 200 0 ) ] .RADIO 10 .ALTURA 20
                                .INTENSIDAD_DETECCION EXPLOSION_MAYOR .FLI_SCRIPT_EVENTOS BOOM ] )
      .SCRIPTS_EVENTOS_DESTRUCCION ( [ .FLI BOOM .LISTA_EVENTOS ( [ .TIPO NONE ]
                                       [ .TIPO destruccion_logica .TICK 30 .FLI SUR1 ]
                                       [ .TIPO FIJAR_CAMARA .TICK 30 .DURACION 65 ] ) ] )
      .DESTROZOS_LOGICOS ( [ .FLI SUR1 .LISTA_SECTORES ( [ .ESC YARD .XYZ ( 500 800 0 ) ] ) ] ))",
                  Personaje("ESPIA", 900, 100)));
  Estalla(230, 200, TipoExplosion::Granada);
  Corre(40);
  EXPECT_TRUE(Pisable(500, 800)) << "a grenade is too weak";
  Estalla(300, 200, TipoExplosion::Bomba);
  EXPECT_TRUE(mundo->Armas().destrucciones->detectores.empty());
  EXPECT_TRUE(Pisable(500, 800)) << "it isn't time yet";
  CompruebaGrabacion(40);
  EXPECT_FALSE(Pisable(500, 800));
  EXPECT_FALSE(mundo->Armas().destrucciones->scripts.EnMarcha()) << "a camera lets go at DURACION less TICK";
  EXPECT_EQ(Quien().vida, 0);
  EXPECT_GT(Quien("ESPIA").vida, 0);
}

TEST_F(Destrozos, HolesStayOnTheirWallAndApart) {
  ASSERT_TRUE(
      Con(".LINEAS_PAREDES_ROMPIBLES ( [ .ESCENARIO YARD .ASPECTO ParedRota_LN .POS_INI ( 100 100 0 ) "
          ".POS_END ( 400 100 0 ) ] )"));
  const auto& piezas = mundo->Armas().destrucciones->paredes.Piezas();
  const struct {
    float x, y, centro;  // 0: no new hole
  } kCasos[] = {{420, 100, 0}, {250, 125, 0},   {410, 105, 350},
                {284, 110, 0}, {283, 110, 283}, {110, 90, 150}};
  for (const auto& caso : kCasos) {
    const size_t antes = piezas.size();
    Estalla(caso.x, caso.y, TipoExplosion::MinaAntipersonal);
    ASSERT_EQ(piezas.size(), antes + (caso.centro != 0)) << caso.x;
    EXPECT_TRUE(caso.centro == 0 || std::abs(piezas.back().centro.x - caso.centro) < 0.01f) << caso.x;
  }
  CompruebaGrabacion(2);
}

TEST_F(Destrozos, APieceBouncesOffAWallAndComesToRest) {
  ASSERT_TRUE(Con("", Cosa("TROZO", 450, 300, ".LISTAS ( EJEC )")));
  Bicho& trozo = Quien("TROZO");
  auto motor = std::make_unique<MotorRebote>();
  motor->AsignaYArranca(trozo, {15, 0, 9});
  trozo.motor = std::move(motor);
  for (const float z : {6.0f, 9.0f, 9.0f}) {
    Corre(1);
    EXPECT_FLOAT_EQ(trozo.GetPosicion().z, z);
  }
  Hasta([&] { return trozo.motor->GetEstado() != EstadoMotor::EnMarcha; });
  EXPECT_EQ(trozo.motor->GetEstado(), EstadoMotor::Hecho);
  EXPECT_LT(trozo.GetPosicion().x, 470);
}

}  // namespace
