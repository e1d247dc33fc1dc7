// The sample's whole mission, played from its briefing to its end with nothing but the mouse and the keys.
#include "EntornoInterfaz.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/DatosPuertaSector.h"

namespace {

class Fuga : public EntornoInterfaz {
 protected:
  void SetUp() override {
    ASSERT_TRUE(Arranca());
    gestorAplicacion->PideArrancaMision({.nombre = "FUGA", .carpeta = "IS"});
    Frames(4);
    gestorAplicacion->dibujar = false;
    ASSERT_EQ(gestorAplicacion->GetTipoPantalla(), TipoPantalla::Briefing);
    Tecla(tecla::kEsc);
    ASSERT_EQ(gestorAplicacion->GetTipoPantalla(), TipoPantalla::Juego);
  }
  // Scrolls there and clicks.
  void ClicEn(const Vector3& punto, int veces = 1) {
    partida->GetVentanas()->Visores().Activo()->camara.CentraEn(punto);
    Frames(15);
    Clic(Pixel(punto), kIzquierdo, veces);
  }
  bool Anda(const Vector3& punto) {
    ClicEn(punto);
    return Hasta([&] { return Distancia("BREVANE", punto) < 10; }, 600);
  }
  bool Acuchilla(std::string_view quien) {
    Tecla('K');
    ClicEn(Quien(quien).GetPosicion() + Vector3{0, 0, 20});
    const bool muerto = Hasta([&] { return Quien(quien).estado & Bicho::kMuerto; }, 600);
    Frames(40);
    Tecla('K');
    return muerto;
  }
  static bool Acaba() { return gestorAplicacion->GetTipoPantalla() == TipoPantalla::Resultado; }
};

}  // namespace

TEST_F(Fuga, WhoComesFromBehindWinsItUnhurt) {
  ASSERT_TRUE(Acuchilla("PORTERO"));
  ClicEn({142, 434, 25});
  ASSERT_TRUE(Hasta([] { return Quien("PUERTA_CASA").Datos<DatosPuertaSector>()->abierta; }));
  ASSERT_TRUE(Anda({90, 530, 0}));
  EXPECT_TRUE(mundo->Reglas().flags.Valor(0)) << "he has seen the plans";

  const uint32_t suma = partida->GetSuma();
  ASSERT_TRUE(partida->Graba("OUTPUT\\CASA.SAV") && Partida::Carga("OUTPUT\\CASA.SAV"));
  EXPECT_EQ(partida->GetSuma(), suma);

  ASSERT_TRUE(Anda({560, 460, 0}));
  ASSERT_TRUE(Hasta([] { return Distancia("RONDA", {420, 176, 0}) < 10; }, 900));  // he has turned away
  ASSERT_TRUE(Anda({650, 330, 0}));
  ASSERT_TRUE(Acuchilla("CENTINELA"));
  ClicEn({830, 272, 0});
  ASSERT_TRUE(Hasta(Acaba, 600));
  EXPECT_EQ(mundo->Reglas().finMision.Mostrado(), Desenlace::Cumplida);
  EXPECT_EQ(Quien("BREVANE").vida, Quien("BREVANE").vidaMaxima);
}

TEST_F(Fuga, WhoRunsAboutUnderTheGuardsEyesIsShot) {
  ClicEn({520, 130, 0}, 2);
  EXPECT_TRUE(Hasta(Acaba, 3000));
  EXPECT_TRUE(Quien("BREVANE").estado & Bicho::kMuerto);
}
