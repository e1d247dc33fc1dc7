// The viewers of a running mission, worked by the player.
#include <cmath>
#include <fstream>

#include "Base/Plataforma/Ventana.h"
#include "Base/utils/Configuracion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/GeneradorAleatorio.h"
#include "Cuerpo/Escena/EscenarioGrafico.h"
#include "EntornoPrograma.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/EngineGrafico/GEFondo3D.h"
#include "Medios/EngineGrafico/VistaFondo.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Superficie.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Suelo/Escenario.h"
#include "comun/Carpetas.h"
#include "comun/PatioVisto.h"

namespace fs = std::filesystem;
using namespace plataforma;

namespace {

constexpr int kIzquierda = 0x25, kDerecha = 0x27, kAbajo = 0x28, kControl = 0x11, kMayusculas = 0x10,
              kF1 = 0x70, kMas = 0x6B, kMenos = 0x6D;

class VisoresEnPrograma : public EntornoPrograma {
 protected:
  VisoresEnPrograma() {
    fs::remove(carpeta / "DATA");
    fs::copy(fs::path(CarpetaMuestra()) / "DATA", carpeta / "DATA", fs::copy_options::recursive);
    const fs::path mision = carpeta / "DATA/MISIONES/YARD";
    fs::create_directories(mision);
    const auto pon = [&](const char* nombre, const std::string& bytes) {
      std::ofstream(mision / nombre, std::ios::binary) << bytes;
    };
    pon("YARD.SEC", SueloPatio());
    pon("YARD.CAM", CamarasPatio());
    pon("YARD.MIS", std::string("[ .MUNDO [ .ESCENARIOS ( ") + kEscenarioPatio + R"( ) .BICHOS (
        [ .TOKEN UNO .POS [ .ESC YARD .XYZ ( 500 500 0 ) ] .ZONASELECCION ( Esfera [ .RADIO 12 ] ) .LISTAS ( SELE EJEC ) ]
        [ .TOKEN DOS .POS [ .ESC YARD .XYZ ( 600 500 0 ) ] .ZONASELECCION ( Esfera [ .RADIO 12 ] ) .LISTAS ( SELE EJEC ) ]
      ) ] )" + kVisoresPatio +
                        " ]");
  }

  void Empieza() {
    ASSERT_TRUE(Arranca({"-Warp", "YARD"}));
    Frames(3);
    ASSERT_NE(partida, nullptr);
  }
  GestorVisores& Visores() { return partida->GetVentanas()->Visores(); }
  CamaraVisor& Camara(int i = 0) { return Visores().Visor(i).camara; }

  std::vector<uint8_t> Guardados() {
    FlujoEscritura flujo;
    Visores().Serializa(flujo);
    return {flujo.Datos().begin(), flujo.Datos().end()};
  }
  Superficie Pintada() {
    Superficie s(640, 480);
    s.Limpia(255, 0, 255);
    partida->GetVentanas()->Pinta(AreaDibujo(s));
    return s;
  }

  void Mantiene(int tecla, int frames) {
    Inyecta({Suceso::Tecla, tecla});
    Frames(frames);
    Inyecta({Suceso::SueltaTecla, tecla});
    Frames(1);
  }
  void Raton(Suceso s, int x, int y, int boton = 0) {
    Inyecta({s, x, y, boton});
    Frames(1);
  }
};

}  // namespace

TEST_F(VisoresEnPrograma, KeysScrollWithInertiaUpToTheEdgeOfThePicture) {
  Empieza();
  const Punto2 antes = Camara().control.GetEncuadre().esquina;
  Mantiene(kDerecha, 2);
  const float alPrincipio = Camara().control.GetEncuadre().esquina.x - antes.x;
  EXPECT_GT(alPrincipio, 1);
  EXPECT_LT(alPrincipio, 10);
  Mantiene(kDerecha, 60);
  EXPECT_FLOAT_EQ(Camara().control.GetEncuadre().esquina.x, kAnchoPatio - 640.5f);
  EXPECT_EQ(Camara().control.GetEncuadre().esquina.y, antes.y);
  Frames(20);
  const Punto2 quieto = Camara().control.GetEncuadre().esquina;
  Frames(5);
  EXPECT_EQ(Camara().control.GetEncuadre().esquina, quieto);

  // The next time that the mission is played, the place is still known.
  const Vector3 suelo = Camara().SueloEn(Camara().Centro());
  gestorAplicacion->PideTerminaPartida();
  Frames(1);
  const VistaMision* const vista = configuracion->GetVistaMision("YARD");
  ASSERT_NE(vista, nullptr);
  EXPECT_EQ(vista->escenario, "YARD");
  EXPECT_EQ(vista->punto, suelo);
}

TEST_F(VisoresEnPrograma, ZoomGoesFromLevelToLevel) {
  Empieza();
  const Punto2 centro = Camara().Centro();
  Inyecta({Suceso::Rueda, 320, 240, 120});
  Frames(1);
  EXPECT_GT(Camara().GetZoom(), 1);
  EXPECT_LT(Camara().GetZoom(), 1.4f);
  Frames(8);
  EXPECT_EQ(Camara().GetZoom(), 1.4f);
  EXPECT_NEAR(Camara().Centro().x, centro.x, 1);
  EXPECT_NEAR(Camara().Centro().y, centro.y, 1);
  Mantiene(kMas, 60);
  EXPECT_EQ(Camara().GetZoom(), 4);
  // Out to where the whole picture fills the view, and no further.
  Mantiene(kMenos, 100);
  EXPECT_EQ(Camara().GetZoom(), 0.5f);
  Mantiene(kMenos, 20);
  EXPECT_EQ(Camara().GetZoom(), 0.5f);
}

TEST_F(VisoresEnPrograma, TheWheelKeepsTheKeysPaceAndNormalZoomBreaksItOff) {
  Empieza();
  const auto framesDeUnNivel = [&](int tecla) {
    if (tecla) Inyecta({Suceso::Tecla, tecla});
    Frames(1);
    Inyecta({Suceso::Rueda, 320, 240, 120});
    Frames(1);
    int frames = 1;
    for (float antes = 0; antes != Camara().GetZoom(); ++frames) {
      antes = Camara().GetZoom();
      Frames(1);
    }
    if (tecla) Inyecta({Suceso::SueltaTecla, tecla});
    return frames;
  };
  const int normal = framesDeUnNivel(0), rapido = framesDeUnNivel(kMayusculas),
            lento = framesDeUnNivel(kControl);
  EXPECT_LT(rapido, normal);
  EXPECT_GT(lento, normal);

  Inyecta({Suceso::Rueda, 320, 240, -120});
  Frames(2);
  Camara().ZoomNormal();
  Frames(30);
  EXPECT_EQ(Camara().GetZoom(), 1);
}

TEST_F(VisoresEnPrograma, TheScreenIsShared) {
  Empieza();
  const Encuadre entera = Camara().control.GetEncuadre();
  const auto formato = [this](int cuantos) {
    Inyecta({Suceso::Tecla, kControl});
    Mantiene(kF1 + cuantos - 1, 1);
    Inyecta({Suceso::SueltaTecla, kControl});
    Frames(1);
  };
  formato(4);
  ASSERT_EQ(Visores().NumVisores(), 4);
  // Together they show one picture, until the player moves one of them.
  const auto esquina = [this](int i) { return Camara(i).control.GetEncuadre().esquina; };
  EXPECT_NEAR(esquina(3).x - esquina(0).x, 320, 1);
  EXPECT_NEAR(esquina(3).y - esquina(0).y, 240, 1);

  const Punto2 primera = esquina(0), tercera = esquina(3);
  Raton(Suceso::Mueve, 500, 400);
  Raton(Suceso::Boton, 500, 400);
  Raton(Suceso::SueltaBoton, 500, 400);
  EXPECT_EQ(Visores().Activo(), &Visores().Visor(3));
  Mantiene(kIzquierda, 5);
  Frames(10);
  EXPECT_EQ(esquina(0), primera);
  EXPECT_LT(esquina(3).x, tercera.x);

  // The one used last stays when there is room for one only, and the others keep their places.
  const int movido = Visores().Activo()->id;
  const Punto2 centro = Visores().Activo()->camara.Centro();
  formato(1);
  EXPECT_EQ(Visores().Visor(0).id, movido);
  EXPECT_NEAR(Camara().Centro().x, centro.x, 1);
  EXPECT_NE(Camara().control.GetEncuadre(), entera);
}

namespace {

// Stands in for the panel.
class Panel final : public ReceptorVisores {
 public:
  bool Acepta(const Bicho&) const override { return true; }
  bool Acepta(const Area&) const override { return true; }
  int GetCursor() const override { return 0; }
  bool ExplicaElMundo() const override { return true; }
  void RatonFueraDelMundo() override {}
  void RatonEnMundo(const EventoInput& e, const InfoPuntoVisor& donde) override {
    if (e.tipo == TipoInput::DerechoSoltado) ++clics;
    if (e.tipo == TipoInput::IzquierdoPulsado) pulsado = donde;
  }
  void Selecciona(const std::vector<Bicho*>& bichos, bool) override { elegidos = bichos; }

  int clics = 0;
  InfoPuntoVisor pulsado;
  std::vector<Bicho*> elegidos;
};

}  // namespace

TEST_F(VisoresEnPrograma, TheMouseFindsPeopleAndGround) {
  Empieza();
  Panel panel;
  Visores().PonReceptor(&panel);
  const auto pixel = [this](const Vector3& p) {
    const Punto2 s = Camara().GetVista()->MundoAPantalla(p);
    return PuntoEntero2{static_cast<int>(s.x), static_cast<int>(s.y)};
  };
  const PuntoEntero2 uno = pixel({500, 500, 0}), suelo = pixel({550, 420, 0});
  Raton(Suceso::Mueve, uno.x, uno.y);
  EXPECT_EQ(Visores().GetPunto().bicho, mundo->BuscaBichoPorToken("UNO"));
  Raton(Suceso::Mueve, suelo.x, suelo.y);
  Raton(Suceso::Boton, suelo.x, suelo.y, 0);
  Raton(Suceso::SueltaBoton, suelo.x, suelo.y, 0);
  EXPECT_EQ(panel.pulsado.bicho, nullptr);
  EXPECT_NEAR(panel.pulsado.lugar.punto.x, 550, 2);
  EXPECT_NEAR(panel.pulsado.lugar.punto.y, 420, 2);
  EXPECT_EQ(panel.pulsado.lugar.sector, mundo->GetEscenario(0)->GetSector(0));

  // A hand that slips by three pixels clicks; further it draws a rectangle.
  const auto arrastra = [&](PuntoEntero2 desde, PuntoEntero2 hasta) {
    Raton(Suceso::Mueve, desde.x, desde.y);
    Raton(Suceso::Boton, desde.x, desde.y, 1);
    Raton(Suceso::Mueve, hasta.x, hasta.y);
    Raton(Suceso::SueltaBoton, hasta.x, hasta.y, 1);
  };
  arrastra(uno, {uno.x + 3, uno.y + 3});
  EXPECT_EQ(panel.clics, 1);
  EXPECT_TRUE(panel.elegidos.empty());
  arrastra({uno.x + 150, uno.y + 40}, {uno.x - 20, uno.y - 40});
  EXPECT_EQ(panel.clics, 1);
  EXPECT_EQ(panel.elegidos.size(), 2u);
  Visores().PonReceptor(nullptr);
}

TEST_F(VisoresEnPrograma, InFullScreenTheEdgeScrolls) {
  Empieza();
  Punto2 antes = Camara().control.GetEncuadre().esquina;
  Raton(Suceso::Mueve, 639, 100);
  Frames(10);
  EXPECT_EQ(Camara().control.GetEncuadre().esquina, antes);
  gestorAplicacion->SetPantallaCompleta(true);
  Frames(1);  // some versions of SDL tell now where their own pointer is
  Raton(Suceso::Mueve, 320, 240);
  Frames(20);
  antes = Camara().control.GetEncuadre().esquina;
  Raton(Suceso::Mueve, 639, 100);
  Frames(10);
  EXPECT_GT(Camara().control.GetEncuadre().esquina.x, antes.x + 20);
  EXPECT_EQ(Camara().control.GetEncuadre().esquina.y, antes.y);
}

TEST_F(VisoresEnPrograma, TheDramaticViewerShowsAnotherPlaceUntilItIsClosed) {
  Empieza();
  GestorVisores::Drama d;
  d.lugar.sitio = partida->GetInicioVisores();
  d.lugar.sitio.punto = {800, 300, 0};
  for (const bool va : {false, true}) {
    Visores().AbreDrama(d);
    Frames(1);
    const VentanaVisor* const drama = Visores().GetDrama();
    ASSERT_NE(drama, nullptr);
    EXPECT_TRUE(drama->EsVisible({800, 300, 0}));
    EXPECT_EQ(Visores().BuscaPorId(drama->id), drama);
    // Its buttons are in the lower left corner: close it, or go there.
    const Rect r = drama->GetRect();
    EXPECT_EQ(r.ancho, 160);
    const PuntoEntero2 boton{r.x + (va ? 30 : 10), r.y + r.alto - 10};
    Raton(Suceso::Mueve, boton.x, boton.y);
    Raton(Suceso::Boton, boton.x, boton.y);
    Frames(1);
    EXPECT_EQ(Visores().GetDrama(), nullptr);
    const Punto2 alli = Camara().GetVista()->GetProyeccion().Proyecta({800, 300, 0});
    EXPECT_EQ(std::abs(Camara().Centro().x - alli.x) < 2, va);
    Raton(Suceso::SueltaBoton, boton.x, boton.y);
  }
}

TEST_F(VisoresEnPrograma, DamagedViewersFailTheLoad) {
  Empieza();
  Camara(0).VeA(Vector3{600, 600, 0});
  Camara(1).Sigue(*mundo->BuscaBichoPorToken("UNO"), true);
  const std::vector<uint8_t> bien = Guardados();
  GeneradorAleatorio azar("VISORES");
  int fallos = 0;
  for (int i = 0; i < 60; ++i) {
    std::vector<uint8_t> mal = bien;
    for (int n = 0; n < 3; ++n) mal[azar.Siguiente() % mal.size()] = static_cast<uint8_t>(azar.Siguiente());
    FlujoLectura flujo(mal);
    Visores().Serializa(flujo);
    if (flujo.Fallo()) {
      ++fallos;
      FlujoLectura otra(bien);
      Visores().Serializa(otra);
      ASSERT_FALSE(otra.Fallo());
    }
    Frames(1);
  }
  EXPECT_GT(fallos, 3);
}

TEST_F(VisoresEnPrograma, LoadedViewersSaveTheSameAgain) {
  Empieza();
  Visores().AbreDrama({CamaraVisor::Lugar::Desde(0, {800, 300, 0}, 170), GestorVisores::TamanoDrama::Mitad});
  Visores().GetDrama()->mira.PonTipo(MiraVisor::Tipo::Mirilla);
  Camara(0).PonLimites({-30, -30, 60, 60});
  Camara(2).PonCongelada(true);
  const std::vector<uint8_t> antes = Guardados();
  FlujoLectura flujo(antes);
  Visores().Serializa(flujo);
  EXPECT_EQ(Guardados(), antes);
  EXPECT_FALSE(Camara(1).movida) << "it still goes on with the first one's picture";
  ASSERT_NE(Visores().GetDrama(), nullptr);
  EXPECT_EQ(Visores().GetDrama()->GetRect().ancho, 320);
  EXPECT_EQ(Visores().GetDrama()->camara.GetVista()->GetCamara(), 1);
}

TEST_F(VisoresEnPrograma, NoDramaIsShownWhereThereIsNoPicture) {
  Empieza();
  EXPECT_FALSE(Visores().AbreDrama({CamaraVisor::Lugar::Desde(7, {800, 300, 0}, 170)}));
  EXPECT_EQ(Visores().GetDrama(), nullptr);
  FlujoLectura flujo(Guardados());
  Visores().Serializa(flujo);
  EXPECT_FALSE(flujo.Fallo()) << flujo.Motivo();
}

TEST_F(VisoresEnPrograma, APhotoBringsThemBack) {
  Empieza();
  Visores().CambiaDisposicion(2);
  Camara(1).PonCamara(1);
  const Punto2 centro = Camara(1).Centro();
  const GestorVisores::Foto foto = Visores().HazFoto();
  Visores().Reinicia(partida->GetInicioVisores());
  Visores().RestauraFoto(foto);
  EXPECT_EQ(Visores().NumVisores(), 2);
  EXPECT_EQ(Camara(1).GetVista()->GetCamara(), 1);
  EXPECT_NEAR(Camara(1).Centro().y, centro.y, 0.1f);
}

TEST_F(VisoresEnPrograma, AFrozenViewerIsBlackAndDeaf) {
  Empieza();
  Camara().PonCongelada(true);
  const Punto2 centro = Camara().Centro();
  Mantiene(kDerecha, 5);
  EXPECT_EQ(Camara().Centro(), centro);
  Camara().Muestra(Camara().LugarActual());  // the player has nobody there
  EXPECT_EQ(Pintada().Fila(240)[320], 0);
  EXPECT_FALSE(Visores().SeVe(*mundo->BuscaBichoPorToken("UNO")));
  Camara().PonCongelada(false);
  EXPECT_NE(Pintada().Fila(240)[320], 0);
}

TEST_F(VisoresEnPrograma, AFixedRectangleHasBlackAroundIt) {
  Empieza();
  configuracion->escritorioFormatoLibre = {{100, 100, 200, 200}};
  Visores().CambiaDisposicion(6);
  const Superficie s = Pintada();
  EXPECT_EQ(s.Fila(50)[50], 0);
  EXPECT_NE(s.Fila(150)[150], 0);
}

TEST_F(VisoresEnPrograma, RainSplashesWhereSomebodyLooks) {
  std::string escenario = kEscenarioPatio;
  escenario.insert(1, " .LLOVIENDO 1 .PRIMER_TICK_LLUVIA 0 ");
  std::ofstream(carpeta / "DATA/MISIONES/YARD/YARD.MIS")
      << "[ .MUNDO [ .ESCENARIOS ( " << escenario << " ) ] " << kVisoresPatio << " ]";
  Empieza();
  const GEFondo3D& fondo = *Camara().GetEscenarioGrafico()->fondo;
  const auto cosas = [&] {
    size_t n = 0;
    for (int capa = 0; capa < kCapas; ++capa) n += fondo.GetItems(capa).size();
    return n;
  };
  const size_t enSeco = cosas();
  for (int i = 0; i < 600; ++i) mundo->Actualiza();
  Frames(15);
  EXPECT_GT(cosas(), enSeco + 8);
  EXPECT_LT(cosas(), enSeco + 25) << "they end";
  Camara().PonCongelada(true);
  Frames(10);
  EXPECT_EQ(cosas(), enSeco);
}

TEST_F(VisoresEnPrograma, ASavedGameLooksTheSame) {
  Empieza();
  Visores().CambiaDisposicion(1);
  Mantiene(kAbajo, 10);
  Camara(1).PonCamara(1);
  Frames(20);
  const Encuadre primero = Camara(0).control.GetEncuadre(), segundo = Camara(1).control.GetEncuadre();
  ASSERT_TRUE(partida->Graba("OUTPUT\\VISTA.SAV"));
  Visores().CambiaDisposicion(0);
  Mantiene(kDerecha, 10);
  gestorAplicacion->PideCargaPartida("OUTPUT\\VISTA.SAV");
  Frames(2);
  EXPECT_EQ(Visores().NumVisores(), 2);
  EXPECT_EQ(Camara(0).control.GetEncuadre(), primero);
  EXPECT_EQ(Camara(1).control.GetEncuadre(), segundo);
  EXPECT_EQ(Camara(1).GetVista()->GetCamara(), 1);
}

TEST_F(VisoresEnPrograma, ADividedScreenGoesOnWithTheFirstPictureAndThenKeepsItsPlaces) {
  Empieza();
  Camara().PasaCamara(1);
  Visores().CambiaDisposicion(1);
  EXPECT_EQ(Camara(1).GetVista()->GetCamara(), 1);
  const Punto2 segundo = Camara(1).Centro();
  const Rect &r0 = Visores().Visor(0).GetRect(), &r1 = Visores().Visor(1).GetRect();
  EXPECT_NEAR(segundo.x - Camara(0).Centro().x, r1.x - r0.x, 2);
  EXPECT_NEAR(segundo.y - Camara(0).Centro().y, r1.y - r0.y, 2);
  Mantiene(kDerecha, 10);
  gestorAplicacion->PideMenuEnJuego();
  Frames(2);
  gestorAplicacion->PideJuego();
  Frames(2);
  EXPECT_EQ(Camara(1).Centro(), segundo);
}

TEST_F(VisoresEnPrograma, AGameThatIsSavedFromTheMenuComesBackWithItsView) {
  Empieza();
  configuracion->SetModoVideo(2);
  gestorAplicacion->PideMenuEnJuego();
  Frames(2);
  gestorAplicacion->PideJuego();
  Frames(2);
  ASSERT_GT(Visores().Visor(0).GetRect().ancho, 640);
  Camara().CentraEn(Vector3{560, 540, 0});
  const Punto2 centro = Camara().Centro();
  gestorAplicacion->PideMenuEnJuego();
  Frames(2);
  ASSERT_TRUE(partida->Graba("OUTPUT\\VISTA.SAV"));
  gestorAplicacion->PideCargaPartida("OUTPUT\\VISTA.SAV");
  Frames(3);
  EXPECT_NEAR(Camara().Centro().x, centro.x, 1);
  EXPECT_NEAR(Camara().Centro().y, centro.y, 1);
}

TEST_F(VisoresEnPrograma, AMissionThatNamesNoPlaceBeginsWhereTheFirstScenarioDoes) {
  for (const char* visores : {"", ".VISORES [ .ESC NOWHERE .XYZ ( 100 100 0 ) ]"}) {
    std::ofstream(carpeta / "DATA/MISIONES/YARD/YARD.MIS")
        << "[ .MUNDO [ .ESCENARIOS ( " << kEscenarioPatio << " ) ] " << visores << " ]";
    ASSERT_NO_FATAL_FAILURE(Empieza()) << visores;
    EXPECT_TRUE(Visores().Visor(0).EsVisible({500, 500, 0})) << visores;
  }
}
