#include "Medios/EngineGrafico/TablaAgua.h"

#include <gtest/gtest.h>

#include "../../../sample/herramientas/EscritorH2O.h"
#include "Base/utils/LineaOrdenes.h"
#include "Base/utils/Matematica.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/GraficoPlanos.h"
#include "Medios/LibreriaGrafica/Superficie.h"
#include "Medios/LibreriaGrafica/TransformacionColor.h"

namespace {

constexpr int kAncho = 120, kAlto = 80;

// A texture that says where one is in it: its index is half its column.
EscritorH2O Ejemplo(const ProyeccionVista& vista) {
  EscritorH2O e;
  EscritorH2O::Paleta& p = e.paletas.emplace_back();
  for (int i = 0; i < 65536; ++i) p.texeles.push_back(static_cast<uint8_t>(i % 256 / 2));
  for (size_t i = 0; i < 256; ++i) p.colores[i] = static_cast<uint16_t>(i);
  const Rect todo{0, 0, kAncho, kAlto};
  e.AnadeCamara(vista, todo, {});
  e.AnadeCamara(vista, todo,
                {{"ESTANQUE", 0, {20, 20}, {90, 70}, 16, 1}, {"CANAL", 0, {95, 20}, {110, 70}, 16, 1}});
  return e;
}

class Agua : public testing::Test {
 protected:
  Agua() {
    std::vector<uint8_t> tabla(4 * kAlto, 0), fila{1, kAncho};
    capa.Carga(kAncho, kAlto, tabla, fila);
  }

  void Lee(const std::string& bytes) {
    tabla = TablaAgua::LeeBytes({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}, "test");
  }
  // The texture's column at a place of the picture; below 0 where there is no water.
  int En(int x, int y, uint32_t momento, bool conLuz = false) {
    tabla->Prepara(1, momento, conLuz);
    capa.planos.clear();
    for (const MallaAgua& m : tabla->Mallas(1)) capa.planos.push_back(&m.plano);
    Superficie s(kAncho, kAlto);
    s.Limpia(255, 255, 255);
    AreaDibujo(s).PintaGrafico(0, 0, &capa);
    return s.Fila(y)[x] == 0xFFFF ? -1 : 2 * s.Fila(y)[x];
  }

  const ProyeccionVista vista{0, 1u << 30, {0, kAlto, 0}};  // from straight above
  std::optional<TablaAgua> tabla;
  GraficoPlanos capa;
};

TEST_F(Agua, LiesInThePictureAndFlows) {
  Lee(Ejemplo(vista).Bytes());
  ASSERT_TRUE(tabla);
  ASSERT_EQ(tabla->Mallas(1).size(), 2u);
  EXPECT_TRUE(tabla->Mallas(0).empty());
  EXPECT_TRUE(tabla->Mallas(7).empty());
  EXPECT_EQ(En(10, 40, 0), -1);
  EXPECT_EQ(En(92, 40, 0), -1);
  EXPECT_NE(En(100, 40, 0), -1);
  for (int x = 21; x < 88; x += 4)
    for (int y = 12; y < 59; y += 5) EXPECT_NEAR(En(x, y, 50), x, 10) << x << " " << y;  // waves of 7

  tabla->PonVelocidad(1, "ESTANQUE y mas", {2, 0});
  for (const uint32_t momento : {10u, 40u, 1000000u})
    EXPECT_NEAR((En(50, 40, momento) - 50 - static_cast<int>(2 * momento % 256) + 384) % 256, 128, 11);
  EXPECT_NEAR(En(100, 40, 40), 100, 10) << "the other one stands";
}

TEST_F(Agua, AllOfItFlowsWhenTheCommandLineSaysSo) {
  LineaOrdenes opciones("-AvanceAgua");
  lineaOrdenes = &opciones;
  Lee(Ejemplo(vista).Bytes());
  lineaOrdenes = nullptr;
  EXPECT_NEAR(En(100, 40, 40), 140, 10);
}

TEST_F(Agua, TakesTheColoursOfTheLight) {
  Lee(Ejemplo(vista).Bytes());
  const int dia = En(50, 40, 3);
  EXPECT_EQ(En(50, 40, 3, true), dia);
  TransformacionColor noche;
  noche.Inicia({{7, {{0, 0}, {255, 0}}}}, TransformacionColor::Tipo::Curvas);
  tabla->PonLuz(noche);
  EXPECT_EQ(En(50, 40, 3), dia);
  EXPECT_EQ(En(50, 40, 3, true), 0);
}

TEST_F(Agua, ADamagedStretchIsLeftOut) {
  std::string bytes = Ejemplo(vista).Bytes();
  const size_t malla = bytes.find("ESTANQUE");
  ASSERT_NE(malla, std::string::npos);
  bytes[malla + 32] = 9;  // an unknown palette
  Lee(bytes);
  ASSERT_TRUE(tabla);
  ASSERT_EQ(tabla->Mallas(1).size(), 1u);
  EXPECT_EQ(tabla->Mallas(1)[0].nombre, "CANAL");
  Lee(bytes.substr(0, 60000));
  EXPECT_FALSE(tabla);
}

}  // namespace
