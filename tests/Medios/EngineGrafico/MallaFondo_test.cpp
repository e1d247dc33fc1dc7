#include "Medios/EngineGrafico/MallaFondo.h"

#include <gtest/gtest.h>

#include "../../../sample/herramientas/EscritorIBM.h"
#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/GEFondo3D.h"
#include "Medios/EngineGrafico/GEItemDibujo.h"
#include "Medios/EngineGrafico/GELuz.h"
#include "Medios/EngineGrafico/GEObjetoSprite.h"
#include "Medios/EngineGrafico/VistaFondo.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Superficie.h"
#include "Medios/LibreriaGrafica/TransformacionColor.h"
#include "comun/Entorno.h"

namespace {

constexpr int kAncho = 240, kAlto = 200;
constexpr uint16_t kSuelo = Color565(0, 255, 0), kMuro = Color565(255, 0, 0), kCielo = 0x1234,
                   kGente = 0xFFFF;

// A floor from (-100, -100) to (100, 100) and a wall across it, 4 thick and 30 high, which can be taken away.
EscritorIBM Cuarto() {
  EscritorIBM e;
  for (const Rgb color : {Rgb{0, 255, 0}, Rgb{255, 0, 0}}) {
    EscritorIBM::Material& m = e.materiales.emplace_back();
    m.ancho = m.alto = 8;
    m.colores.fill(color);
    m.texeles.assign(64, 0);
  }
  const auto cara = [](uint32_t material, std::vector<Vector3> puntos) {
    EscritorIBM::Cara c{{}, material};
    for (const Vector3& p : puntos) c.esquinas.push_back({p});
    return c;
  };
  e.grupos.push_back({"Suelo", {cara(0, {{-100, -100, 0}, {100, -100, 0}, {100, 100, 0}, {-100, 100, 0}})}});
  const float x = 60, y0 = -2, y1 = 2, z = 30;
  e.grupos.push_back({"MURO",
                      {cara(1, {{-x, y0, 0}, {x, y0, 0}, {x, y0, z}, {-x, y0, z}}),
                       cara(1, {{x, y1, 0}, {-x, y1, 0}, {-x, y1, z}, {x, y1, z}}),
                       cara(1, {{-x, y0, z}, {x, y0, z}, {x, y1, z}, {-x, y1, z}}),
                       cara(1, {{x, y0, 0}, {x, y1, 0}, {x, y1, z}, {x, y0, z}}),
                       cara(1, {{-x, y1, 0}, {-x, y0, 0}, {-x, y0, z}, {-x, y1, z}})}});
  return e;
}

class Malla : public Entorno {
 protected:
  void Carga(const std::string& bytes, const TransformacionColor* luz = nullptr) {
    Pon("CUARTO.IBM", bytes);
    ASSERT_TRUE(fondo.CargaMalla("CUARTO.IBM", luz));
    fondo.colorFondo = kCielo;
  }

  // How often a colour is seen when one looks at the middle of the floor.
  int Cuenta(uint16_t color, int grados, float escala = 1, float zoom = 1) {
    VistaFondo& vista = fondo.CreaVista();
    vista.PonTamano(kAncho, kAlto);
    vista.PonAngulos(mates::DeGrados(grados), mates::DeGrados(40));
    vista.PonZoom(zoom);
    vista.PonPosicion({}, escala);
    vista.CentraEnPunto({0, 0, 0});
    Superficie s(kAncho, kAlto);
    vista.Pinta(AreaDibujo(s), ++sello);
    fondo.DestruyeVista(vista);
    int n = 0;
    for (int y = 0; y < kAlto; ++y) n += static_cast<int>(std::count(s.Fila(y), s.Fila(y) + kAncho, color));
    return n;
  }

  GEFondo3D fondo;
  int sello = 0;
};

TEST_F(Malla, IsSeenFromAllSides) {
  for (const bool conGrupos : {true, false}) {
    Carga(Cuarto().Bytes(conGrupos));
    const double seno = std::sin(40 * mates::kPi / 180), coseno = std::cos(40 * mates::kPi / 180);
    const int muro = static_cast<int>(120 * (30 * coseno + 4 * seno));
    for (const int grados : {0, 180}) EXPECT_NEAR(Cuenta(kMuro, grados), muro, 130);
    EXPECT_NEAR(Cuenta(kMuro, 90), 120 * seno * 4 + 30 * coseno * 4, 60);
    EXPECT_NEAR(Cuenta(kMuro, 0, 0.5f), muro / 4, 70);
    EXPECT_NEAR(Cuenta(kMuro, 0, 1, 2), muro, 130) << "drawn twice as large, then made smaller";
    EXPECT_NEAR(Cuenta(kSuelo, 0) + Cuenta(kMuro, 0), 200 * 200 * seno, 300);
    EXPECT_EQ(Cuenta(kSuelo, 0) + Cuenta(kMuro, 0) + Cuenta(kCielo, 0), kAncho * kAlto);
  }
}

TEST_F(Malla, ItsGroupsComeAndGo) {
  Carga(Cuarto().Bytes());
  const int grupo = fondo.GetMalla()->BuscaGrupo("muro");
  ASSERT_EQ(grupo, 1);
  EXPECT_EQ(fondo.GetMalla()->BuscaGrupo("RUINA"), -1);
  fondo.GetMalla()->alFondo = 1u << grupo;
  EXPECT_EQ(Cuenta(kMuro, 0), 0) << "the floor covers it";
  fondo.GetMalla()->alFondo = 0;
  fondo.GetMalla()->visibles &= ~(uint64_t{1} << grupo);
  EXPECT_EQ(Cuenta(kMuro, 0), 0);
  EXPECT_GT(Cuenta(kSuelo, 0), 0);
}

TEST_F(Malla, HidesWhoStandsBehind) {
  Carga(Cuarto().Bytes());
  GraficoPixels figura;
  figura.Crea(8, 32, 16);
  std::fill_n(figura.Fila<uint16_t>(0), 8 * 32, kGente);
  figura.puntoX = 4;
  figura.puntoY = 32;
  GEItemDibujo& item = fondo.CreaItem(0);
  auto sprite = std::make_unique<GEObjetoSprite>();
  sprite->PonGrafico(&figura);
  item.PonParte(0, std::move(sprite));
  item.plano.PonCilindro(4, 40);

  for (const float zoom : {1.0f, 2.0f}) {
    item.Coloca({0, -12, 0});
    EXPECT_EQ(Cuenta(kGente, 0, 1, zoom), 8 * 32);
    EXPECT_LT(Cuenta(kGente, 180, 1, zoom), 8 * 32);
    item.Coloca({0, 12, 0});
    EXPECT_LT(Cuenta(kGente, 0, 1, zoom), 8 * 32 * 3 / 4);
    EXPECT_GT(Cuenta(kGente, 0, 1, zoom), 8 * 6) << "the head looks over it";
    EXPECT_EQ(Cuenta(kGente, 180, 1, zoom), 8 * 32);
    item.Coloca({0, 0, 30});
    EXPECT_EQ(Cuenta(kGente, 0, 1, zoom), 8 * 32) << "on top of it";
    item.Coloca({80, 12, 0});
    EXPECT_EQ(Cuenta(kGente, 0, 1, zoom), 8 * 32) << "beside it";
  }

  // The far end of a door's leaf before the wall
  item.Coloca({-20, -6, 0});
  item.largo = 40;
  figura.puntoX = -16;
  EXPECT_EQ(Cuenta(kGente, 30), 8 * 32);
  EXPECT_LT(Cuenta(kGente, 150), 8 * 6);

  // Open, seen from its edge: its hinge lies deep in the wall
  item.Coloca({0, 6, 0});
  item.angulo = mates::DeGrados(270);
  figura.puntoX = 4;
  EXPECT_EQ(Cuenta(kGente, 0), 8 * 32);
}

TEST_F(Malla, TakesTheLight) {
  TransformacionColor noche;
  noche.Inicia({{7, {{0, 0}, {255, 128}}}}, TransformacionColor::Tipo::Curvas);
  Carga(Cuarto().Bytes(), &noche);
  EXPECT_EQ(Cuenta(kSuelo, 0), 0);
  EXPECT_GT(Cuenta(Color565(0, 128, 0), 0), 1000);

  fondo.PonLuz(&noche, false);
  fondo.PonModoLuz(1);
  const GELuz lampara(fondo, {0, -50, 200}, {0, -50, 0}, 20);
  for (const float zoom : {1.0f, 2.0f}) EXPECT_NEAR(Cuenta(kSuelo, 0, 1, zoom), 450, 150) << "as by day";
}

TEST_F(Malla, SwaysUnderWater) {
  Carga(Cuarto().Bytes());
  const int quieto = Cuenta(kSuelo, 0, 2);
  fondo.ondulado = true;
  EXPECT_LT(Cuenta(kSuelo, 0, 2), quieto - kAlto) << "its left edge moves in";
}

TEST_F(Malla, ADamagedFileFails) {
  const std::string bytes = Cuarto().Bytes();
  const auto lee = [](std::string b) {
    return MallaFondo::LeeBytes({reinterpret_cast<const uint8_t*>(b.data()), b.size()}, "test", nullptr) !=
           nullptr;
  };
  EXPECT_TRUE(lee(bytes));
  EXPECT_FALSE(lee(bytes.substr(0, bytes.size() - 1)));
  EXPECT_FALSE(lee("2" + bytes.substr(1)));
  EscritorIBM e = Cuarto();
  e.grupos.resize(64);
  EXPECT_FALSE(lee(e.Bytes())) << "too many groups";
}

}  // namespace
