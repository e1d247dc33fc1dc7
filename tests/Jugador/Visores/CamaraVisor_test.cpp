// How a viewer's camera travels, follows and remembers.
#include <gtest/gtest.h>

#include <cmath>

#include "Base/utils/Configuracion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Cuerpo/Escena/EscenarioGrafico.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Visores/CamaraVisor.h"
#include "Medios/EngineGrafico/GEFondo3D.h"
#include "Medios/EngineGrafico/VistaFondo.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Superficie.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Suelo/Escenario.h"
#include "comun/Entorno.h"
#include "comun/PatioVisto.h"

namespace {

// A drawn scenario with somebody in it, and one that is a mesh.
class CamaraVisorTest : public Entorno {
 protected:
  CamaraVisorTest() {
    configuracion = &ajustes;
    Pon("DATA/MISIONES/YARD/YARD.SEC", SueloPatio());
    Pon("DATA/MISIONES/YARD/YARD.CAM", CamarasPatio());
    Pon("DATA/MISIONES/YARD/YARD.IBM", MallaPatio());
    Pon("DATA/MISIONES/YARD/YARD.MIS", std::string("[ .MUNDO [ .ESCENARIOS ( ") + kEscenarioPatio +
                                           kEscenarioPatio3D +
                                           R"(
        [ .NOMBRE HALL .SECTORES YARD.SEC .TIPO 3D .FICHERO YARD.IBM .POSGIRO ( 500 500 0 )
          .ZONAS_CAMARA_AUTOMATICA ( [ .ZONA ALL .GIRO 60 .INC 50 .ZOOM 1.5 .POS ( 500 400 0 ) ] ) ] )
        .BICHOS ( [ .TOKEN UNO .POS [ .ESC YARD .XYZ ( 500 500 0 ) ] ] ) ] ])");
    EXPECT_TRUE(Partida::Arranca({"YARD", "YARD"}));
    camara.emplace();
    camara->PonTamano({640, 480});
    camara->Muestra({Sitio(0, {500, 500, 0}), {}});
  }
  ~CamaraVisorTest() override {
    camara.reset();
    Partida::Termina();
    configuracion = nullptr;
  }

  static InicioVisor Sitio(int escenario, const Vector3& punto) {
    InicioVisor s;
    s.escenario = escenario;
    s.punto = punto;
    return s;
  }
  void Ticks(int n) {
    while (n-- > 0) camara->Actualiza();
  }
  void EsperaEnMedio(const Vector3& p, float margen = 1) {
    const Punto2 centro = camara->Centro(), punto = camara->GetVista()->GetProyeccion().Proyecta(p);
    EXPECT_NEAR(centro.x, punto.x, margen);
    EXPECT_NEAR(centro.y, punto.y, margen);
  }
  Bicho& Uno() { return *mundo->BuscaBichoPorToken("UNO"); }
  void LlevaUno(int escenario, const Vector3& p) {
    Uno().Coloca(escenario, {p, mundo->GetEscenario(escenario)->GetSector(0)});
  }

  Configuracion ajustes;
  std::optional<CamaraVisor> camara;
};

}  // namespace

TEST_F(CamaraVisorTest, ATravelGathersSpeedAndEnds) {
  EsperaEnMedio({500, 500, 0});
  const Punto2 centro = camara->Centro();
  camara->VeA(centro + Punto2{100, 0});
  for (const float x : {4, 12, 24, 40, 60, 84, 100}) {
    Ticks(1);
    EXPECT_NEAR(camara->Centro().x - centro.x, x, 0.1f);
  }
  EXPECT_FALSE(camara->Viaja());

  // Nobody gets beyond the picture, nor goes on trying.
  camara->VeA(Punto2{9000, centro.y});
  Ticks(60);
  EXPECT_FALSE(camara->Viaja());
}

TEST_F(CamaraVisorTest, SomebodyIsFollowedEverywhere) {
  camara->Sigue(Uno(), true);
  LlevaUno(0, {420, 560, 0});
  Ticks(30);
  EsperaEnMedio({420, 560, 0});

  // The player looks away for a moment.
  camara->Scroll({1, 0}, RitmoCamara::Normal);
  Ticks(5);
  EXPECT_GT(std::abs(camara->Centro().x - camara->GetVista()->GetProyeccion().Proyecta({420, 560, 0}).x), 1);
  Ticks(40);
  EsperaEnMedio({420, 560, 0});

  LlevaUno(1, {600, 400, 0});
  Ticks(2);
  EXPECT_EQ(camara->GetEscenario(), 1);
  EsperaEnMedio({600, 400, 0});
  EXPECT_TRUE(camara->SigueSiempre());

  mundo->EliminaBicho(Uno());
  mundo->EliminaPendientes();
  Ticks(1);
  EXPECT_FALSE(camara->Viaja());
}

TEST_F(CamaraVisorTest, AnotherCameraShowsTheSameGround) {
  camara->Muestra({Sitio(0, {400, 600, 0}), {}});
  camara->PasaCamara(1);
  EXPECT_EQ(camara->GetVista()->GetCamara(), 1);
  EsperaEnMedio({400, 600, 0});
  camara->PasaCamara(1);
  EXPECT_EQ(camara->GetVista()->GetCamara(), 0);
  EsperaEnMedio({400, 600, 0});
  camara->PasaCamara(-1);
  EXPECT_EQ(camara->GetVista()->GetCamara(), 1);
  camara->PonCamaraExtra();
  EXPECT_EQ(camara->GetVista()->GetCamara(), 2);
  camara->PasaCamara(1);
  EXPECT_EQ(camara->GetVista()->GetCamara(), 0);
  camara->PonCamara(99);  // the scenario's own
  EXPECT_EQ(camara->GetVista()->GetCamara(), 0);
}

TEST_F(CamaraVisorTest, EveryScenarioIsRememberedAsItWasLeft) {
  camara->Muestra({Sitio(0, {400, 600, 0}), 1.4f});
  camara->PonCamara(1);
  camara->PasaEscenario(1);
  EXPECT_EQ(camara->GetEscenario(), 1);
  EXPECT_EQ(camara->GetZoom(), 1);
  EsperaEnMedio({500, 500, 0});
  camara->PasaEscenario(-1);
  EXPECT_EQ(camara->GetEscenario(), 0);
  EXPECT_EQ(camara->GetZoom(), 1.4f);
  EXPECT_EQ(camara->GetVista()->GetCamara(), 1);
  EsperaEnMedio({400, 600, 0});
  // One that the mission lacks changes nothing.
  camara->Muestra({Sitio(7, {}), {}});
  EsperaEnMedio({400, 600, 0});
}

TEST_F(CamaraVisorTest, APlaceGlidesInFromWhereAnotherOneWas) {
  const Punto2 antes = camara->GetVista()->MundoAPantalla({600, 450, 0});
  camara->MuestraDeslizando({600, 450, 0}, {Sitio(1, {450, 550, 0}), {}});
  const Punto2 ahora = camara->GetVista()->MundoAPantalla({450, 550, 0});
  EXPECT_NEAR(ahora.x, antes.x, 1);
  EXPECT_NEAR(ahora.y, antes.y, 1);
  Ticks(40);
  EsperaEnMedio({450, 550, 0});
}

TEST_F(CamaraVisorTest, ZoomComesToRestOnALevel) {
  for (const auto& [pedido, queda] : {std::pair{0.8f, 1.0f}, {3.0f, 4.0f}, {2.0f, 2.0f}}) {
    camara->Muestra({Sitio(0, {500, 500, 0}), pedido});
    Ticks(1);
    EXPECT_EQ(camara->GetZoom(), queda);
  }
  camara->control.libre = true;
  camara->PonZoom(10);
  Ticks(1);
  EXPECT_EQ(camara->GetZoom(), 10);
}

TEST_F(CamaraVisorTest, A3DScenarioTurnsAroundWhatIsInTheMiddle) {
  camara->Muestra({Sitio(1, {420, 450, 0}), {}});
  const auto grados = [this] { return std::lround(camara->GetAngulos().giro / mates::kUnidadesPorGrado); };
  EXPECT_EQ(grados(), 90);  // its first camera
  for (int i = 0; i < 16; ++i) {
    camara->Gira(1, RitmoCamara::Normal);
    EsperaEnMedio({420, 450, 0}, 0.1f);
  }
  EXPECT_EQ(grados(), 180);
  camara->AnimaAngulos({mates::DeGrados(170), mates::DeGrados(40)});
  Ticks(20);
  EXPECT_EQ(grados(), 170);
  EsperaEnMedio({420, 450, 0}, 0.1f);

  // At the scenario's turning point it stays there, whatever the ground is like.
  camara->CentraEn({500, 500, 0});
  camara->Gira(-1, RitmoCamara::Rapido);
  EsperaEnMedio({500, 500, 0}, 0.1f);
}

TEST_F(CamaraVisorTest, A3DScenarioKeepsTheViewNearIt) {
  camara->Muestra({Sitio(1, {500, 500, 0}), {}});
  for (int i = 0; i < 200; ++i) {
    camara->Scroll({1, 0}, RitmoCamara::Rapido);
    Ticks(1);
  }
  // Seen from turn 90, x runs along y: the view ends where the ground does.
  EXPECT_NEAR(camara->Centro().x, 1000 - 320, 1);
  camara->ZoomNormal();
  camara->CambiaZoom(false, RitmoCamara::Normal);
  Ticks(10);
  EXPECT_EQ(camara->GetZoom(), 0.7f);  // a level, as in a picture
  for (int i = 0; i < 100; ++i) {
    camara->CambiaZoom(false, RitmoCamara::Rapido);
    Ticks(1);
  }
  EXPECT_NEAR(camara->GetZoom(), 0.64f, 0.01f);  // all of it fits
}

TEST_F(CamaraVisorTest, A3DScenarioTakesTheAnglesOfACamera) {
  camara->Muestra({Sitio(2, {500, 500, 0}), {}});
  const CamaraVista& suya = *camara->GetEscenarioGrafico()->fondo->GetVista(2);
  ASSERT_NE(camara->GetAngulos(), (AngulosCamara{suya.giro, suya.inclinacion}));
  camara->PonCamara(2);
  EXPECT_EQ(camara->GetAngulos(), (AngulosCamara{suya.giro, suya.inclinacion}));
}

TEST_F(CamaraVisorTest, PredefinedAngles) {
  camara->Muestra({Sitio(2, {500, 500, 0}), {}});
  struct Caso {
    int desde, anterior, siguiente, animado;
  };
  for (const Caso c : {Caso{90, 0, 180, 180}, {80, 0, 90, 90}, {0, 270, 90, 90}, {280, 270, 0, 270}}) {
    const auto tras = [&](auto orden) {
      camara->PonAngulos({mates::DeGrados(c.desde), mates::DeGrados(40)});
      orden();
      Ticks(40);
      return GradosEnteros(camara->GetAngulos().giro);
    };
    EXPECT_EQ(tras([&] { camara->PasaAngulo(-1); }), c.anterior) << c.desde;
    EXPECT_EQ(tras([&] { camara->PasaAngulo(1); }), c.siguiente) << c.desde;
    EXPECT_EQ(tras([&] { camara->AnimaAlSiguienteAngulo(0.5f, 5); }), c.animado) << c.desde;
  }
}

TEST_F(CamaraVisorTest, AScriptHoldsTheCameraAfterAZoom) {
  const auto empuja = [this](Punto2 hacia, int ticks) {
    while (ticks-- > 0) {
      camara->Scroll(hacia, RitmoCamara::Rapido);
      Ticks(1);
    }
  };
  const Punto2 centro = camara->Centro();
  camara->ProgramaZoom(1, 2, {Rect{-20, -4, 70, 8}, RangoZoom{1, 3}, -1});
  empuja({1, 1}, 8);
  EXPECT_NEAR(camara->Centro().x, centro.x, 0.1f) << "not while it zooms";
  empuja({1, 1}, 40);
  EXPECT_EQ(camara->GetZoom(), 2);
  EXPECT_NEAR(camara->Centro().x, centro.x + 50, 0.1f);
  EXPECT_NEAR(camara->Centro().y, centro.y, 0.1f);
  empuja({-1, 0}, 40);
  EXPECT_NEAR(camara->Centro().x, centro.x - 20, 0.1f);
  for (const float zoom : {1.4f, 4.0f}) camara->PonZoom(zoom);
  camara->PasaCamara(1);
  EXPECT_EQ(camara->GetZoom(), 2);
  EXPECT_EQ(camara->GetVista()->GetCamara(), 0);

  camara->Muestra({Sitio(0, {500, 500, 0}), {}});
  camara->PasaCamara(1);
  EXPECT_EQ(camara->GetVista()->GetCamara(), 1);
}

TEST_F(CamaraVisorTest, DevelopersSeeItsLimits) {
  camara->control.libre = true;
  for (const int escenario : {0, 1}) {
    camara->Muestra({Sitio(escenario, {500, 500, 0}), 0.25f});
    Superficie s(640, 480);
    camara->control.DibujaDepuracion(AreaDibujo(s));
    const Punto2 izquierda = escenario == 0 ? camara->GetVista()->GetEscala().En({-1, 400})
                                            : camara->GetVista()->MundoAPantalla({500, 0, 0});
    const uint16_t* const fila = s.Fila(static_cast<int>(izquierda.y)) + static_cast<int>(izquierda.x);
    EXPECT_NE(fila[-1] | fila[0] | fila[1], 0) << escenario;
    EXPECT_EQ(s.Fila(240)[320], Color565(255, 0, 255));
  }
}

TEST_F(CamaraVisorTest, SomeZonesChooseTheirView) {
  LlevaUno(2, {700, 700, 0});
  camara->Sigue(Uno(), true);
  Ticks(60);
  EXPECT_EQ(camara->GetEscenario(), 2);
  EXPECT_NEAR(camara->GetAngulos().giro / mates::kUnidadesPorGrado, 60, 1);
  EXPECT_NEAR(camara->GetAngulos().inclinacion / mates::kUnidadesPorGrado, 50, 1);
  EXPECT_NEAR(camara->GetZoom(), 1.5f, 0.02f);
  EsperaEnMedio({500, 400, 0});

  camara->CentraEn({300, 600, 0});
  camara->Sigue(Uno(), true);
  Ticks(60);
  EsperaEnMedio({500, 400, 0});

  camara->GetEscenarioGrafico()->zonasCamara[0].zona = -1;  // as if he had left it
  Ticks(60);
  EsperaEnMedio({700, 700, 0});
}

TEST(AnimacionesCamara, Angles) {
  AnimacionAngulo giro({mates::DeGrados(20), mates::DeGrados(40)}, 0.5f, 5);
  AngulosCamara a{0, mates::DeGrados(40)};
  float grados = 0, paso = 0;
  for (int i = 0; i < 8; ++i) {
    a = giro.Paso(a);
    grados += paso += 0.5f;
    EXPECT_NEAR(a.giro / mates::kUnidadesPorGrado, grados, 0.001);
    EXPECT_FALSE(giro.HaTerminado());
  }
  EXPECT_EQ(giro.Paso(a).giro, mates::DeGrados(20));
  EXPECT_TRUE(giro.HaTerminado());
}

TEST(AnimacionesCamara, Zoom) {
  AnimacionZoom hasta(true, 1, 2, 1.2f);
  for (const float z : {1.2f, 1.44f, 1.728f, 2.0f}) EXPECT_NEAR(hasta.Paso(), z, 0.001f);
  EXPECT_TRUE(hasta.HaTerminado());
  AnimacionZoom pasos(false, 1, 0.7f, 1.0522f, 6);
  for (int i = 0; i < 6; ++i) EXPECT_GT(pasos.Paso(), 0.7f);
  EXPECT_EQ(pasos.Paso(), 0.7f);
  EXPECT_TRUE(pasos.HaTerminado());
}

TEST(AnimacionesCamara, InARecordingTheZoomRestsWhereThePictureChanges) {
  const auto zooms = [](AnimacionZoom animacion) {
    std::vector<float> todos;
    while (!animacion.HaTerminado() && todos.size() < 20) todos.push_back(animacion.PasoGrabado());
    return todos;
  };
  EXPECT_EQ(zooms({true, 1, 4, 2}), (std::vector<float>{2, 4, 4, 4, 4, 4, 4, 4}));
  EXPECT_EQ(zooms({false, 4, 1, 2}), (std::vector<float>{2, 2, 2, 2, 2, 2, 2, 1}));
}

TEST(GuiaCamara, TurnsByTheShorterWayWithoutJumps) {
  GuiaCamara guia;
  VistaGuiada v{-170, 40, 1};
  const ZonaGuiada zona{0, 3, false, {150, 50, 2}};
  Punto2 centro;
  int pasos = 0;
  for (; guia.Actualiza(zona, v) && pasos < 100; ++pasos) {
    const float antes = v.giro;
    v = guia.Paso(v);
    centro = guia.PasoCentro(centro, {300, 0});
    EXPECT_LT(std::abs(std::remainder(v.giro - antes, 360.0f)), 6);

    FlujoEscritura guarda;
    guia.Serializa(guarda);
    FlujoLectura lee({guarda.Datos().begin(), guarda.Datos().end()});
    GuiaCamara cargada, seguida = guia;
    cargada.Serializa(lee);
    EXPECT_EQ(cargada.Actualiza(zona, v), seguida.Actualiza(zona, v));
    EXPECT_EQ(cargada.Paso(v).giro, seguida.Paso(v).giro) << "a saved game goes on in mid-turn";
    EXPECT_EQ(cargada.PasoCentro(centro, {300, 0}), seguida.PasoCentro(centro, {300, 0}));
  }
  EXPECT_GT(pasos, 8);
  EXPECT_LT(pasos, 40);
  EXPECT_NEAR(v.giro, 150, 1);
  EXPECT_NEAR(v.inclinacion, 50, 1);
  EXPECT_NEAR(v.zoom, 2, 0.02f);
  EXPECT_NEAR(centro.x, 300, 0.1f);
}
