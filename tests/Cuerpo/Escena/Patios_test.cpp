// The sample's yard in its three missions: streamed, whole and as a mesh.
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Jugador/Partida/Partida.h"
#include "Medios/EngineGrafico/GEItemDibujo.h"
#include "Medios/EngineGrafico/GEObjetoSprite.h"
#include "Medios/EngineGrafico/VistaFondo.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Superficie.h"
#include "comun/Carpetas.h"
#include "comun/Entorno.h"
#include "comun/Png.h"

namespace {

constexpr int kAncho = 130, kAlto = 100;
constexpr Vector3 kArroyo{800, -70, 0}, kCajon{288, 490, 45};

class Patios : public Entorno, public testing::WithParamInterface<const char*> {
 protected:
  void SetUp() override {
    ficheros.Inicia(CarpetaMuestra());
    ASSERT_TRUE(Partida::Arranca({GetParam(), "IS"}));
    patio = gestorEscenarios->GetEscenarioGrafico(0);
    ASSERT_TRUE(patio->fondo);
    patio->fondo->clima = nullptr;
  }
  ~Patios() override { Partida::Termina(); }

  Superficie Mira(const Vector3& donde, float zoom = 1) {
    VistaFondo& vista = patio->fondo->CreaVista();
    vista.PonTamano(kAncho, kAlto);
    vista.PonCamara(patio->camaraDefecto);
    vista.PonPosicion({}, zoom);
    vista.CentraEnPunto(donde);
    Superficie s(kAncho, kAlto);
    for (const Superficie nada = s; s == nada;) {  // until its tiles are there
      gestorEscenarios->PreparaFrame();
      gestorEscenarios->ActualizaFrame();
      vista.Pinta(AreaDibujo(s), ++sello);
    }
    patio->fondo->DestruyeVista(vista);
    return s;
  }

  void PonCajon(bool si) {
    patio->PonDestrozo(patio->IndiceElemento("CAJON"), si);
    patio->PonBloque("CAJON", si);
  }

  EscenarioGrafico* patio = nullptr;
  int sello = 0;
};

TEST_P(Patios, HasABrookAndACrateThatComesAndGoes) {
  Superficie hoja(4 * kAncho, kAlto);
  int sitio = 0;
  const auto pon = [&](const Superficie& s) { hoja.Copia(kAncho * sitio++, 0, s, 0, 0, kAncho, kAlto); };
  pon(Mira(kArroyo));
  pon(Mira(kArroyo, 0.5f));
  for (const bool cajon : {true, false}) {
    pon(Mira(kCajon, 2));
    PonCajon(!cajon);
  }
  EXPECT_TRUE(MuestraImagen(hoja, std::string("Patio") + GetParam(), 100));
}

// Meshes have no water but what is painted on them.
TEST_P(Patios, ItsWaterMovesAndNothingElse) {
  const Superficie arroyo = Mira(kArroyo), cajon = Mira(kCajon);
  patio->fondo->CreaVista().PonCamara(0);  // its clock runs while anybody looks
  for (int i = 0; i < 5; ++i) gestorEscenarios->ActualizaTick();
  EXPECT_EQ(Mira(kArroyo) == arroyo, patio->Es3D());
  EXPECT_TRUE(Mira(kCajon) == cajon);
}

TEST_P(Patios, TheCrateHidesWhatIsBehindItWhileItIsThere) {
  constexpr uint16_t kMarca = 0xF81F;
  GraficoPixels figura;
  figura.Crea(3, 3, 16);
  std::fill_n(figura.Fila<uint16_t>(0), 9, kMarca);
  auto sprite = std::make_unique<GEObjetoSprite>();
  sprite->PonGrafico(&figura);
  GEItemDibujo& item = patio->fondo->CreaItem(0);
  item.PonParte(0, std::move(sprite));
  item.plano.PonCilindro(2, 4);
  const ProyeccionVista& vista = patio->fondo->GetVista(patio->camaraDefecto)->proyeccion;
  item.Coloca(vista.DesproyectaAltura(vista.Proyecta({288, 490, 57}), 42));
  const auto seVe = [&] {
    const Superficie s = Mira(kCajon);
    return std::count(s.Fila(0), s.Fila(kAlto), kMarca);
  };
  EXPECT_EQ(seVe(), 0);
  PonCajon(false);
  EXPECT_EQ(seVe(), 9);
  patio->fondo->DestruyeItem(item);
}

INSTANTIATE_TEST_SUITE_P(Muestra, Patios, testing::Values("IS", "LLUVIA", "GIRO"),
                         [](const auto& p) { return p.param; });

}  // namespace
