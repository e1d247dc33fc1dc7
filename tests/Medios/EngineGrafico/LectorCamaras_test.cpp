#include "Medios/EngineGrafico/LectorCamaras.h"

#include <gmock/gmock.h>

#include "../../../sample/herramientas/EscritorCAM.h"

namespace {

using testing::ElementsAre;

std::span<const uint8_t> Bytes(const std::string& s) {
  return {reinterpret_cast<const uint8_t*>(s.data()), s.size()};
}

// Three cameras of 4 x 2 pixels, told apart by their origins. The second has water and pieces.
EscritorCAM Ejemplo(uint32_t version) {
  EscritorCAM e(version, {{0, 0, 0}, {255, 0, 0}, {0, 255, 0}});
  e.objetos = {{{1, 2, 3}, {{-1, -1}, {1, -1}, {1, 1}, {-1, 1}}, 0, 25}, {{4, 5, 6}, {}, 7, 60}};
  for (const float x : {10.0f, 20.0f, 30.0f})
    e.camaras.push_back({{x, 0}, 90, 40, 4, 2, {1, 1, 2, 2, 2, 2, 1, 1}, {}, {}});
  e.camaras[1].agua = {0, 1, 2, 0, 0, 0, 0, 1};
  const MascaraEnBytes llena{2, 2, {2, 2, 2, 2}};
  e.camaras[1].piezas = {{0, 0, 0, llena}, {0, 2, 0, llena}, {1, 1, 0, llena}, {0, 0, 0, llena}};
  return e;
}

}  // namespace

TEST(LectorCamaras, EveryVersionSaysTheSame) {
  for (const uint32_t version : {0u, 1u, 2u, 3u}) {
    SCOPED_TRACE(version);
    const std::string bytes = Ejemplo(version).Bytes();
    const auto lector = LectorCamaras::Abre(Bytes(bytes), "test");
    ASSERT_TRUE(lector);
    std::vector<CamaraFondo> camaras = lector->LeeCamaras();
    ASSERT_EQ(camaras.size(), 3u);
    for (size_t i = 0; i < 3; ++i) {
      EXPECT_EQ(camaras[i].vista.proyeccion.origen.x, 10.0f * static_cast<float>(i + 1));
      EXPECT_EQ(camaras[i].especial, i == 2);
      EXPECT_TRUE(lector->Carga(camaras[i], 2, false));
    }
    const std::vector<ObjetoProfundidad> objetos = lector->LeeObjetos();
    ASSERT_EQ(objetos.size(), 2u);
    EXPECT_EQ(objetos[0].posicion, (Vector3{1, 2, 3}));
    EXPECT_EQ(objetos[0].plano.GetPuntos()->size(), 4u);
    EXPECT_EQ(objetos[0].plano.GetTecho().Altura({}), 25);
    EXPECT_EQ(objetos[1].plano.GetCilindro()->radio, 7);
    EXPECT_EQ(objetos[1].plano.GetCilindro()->altura, 60);

    const CamaraFondo& c = camaras[1];
    EXPECT_EQ(c.piezas.size(), 4u);
    std::vector<size_t> grupos;
    for (const GrupoPiezas& g : c.grupos) grupos.push_back(c.Piezas(g).size());
    EXPECT_THAT(grupos, ElementsAre(2, 1, 1));
    EXPECT_EQ(c.grupos[0].rect, (Rect{0, 0, 4, 2}));

    EXPECT_EQ(c.agua.Ancho(), 4);
    std::vector<int> clases;
    for (const GraficoFondo::Tramo& t : c.agua.Fila(0)) clases.push_back(t.clase);
    EXPECT_THAT(clases, ElementsAre(0, 1, 2, 0));
    EXPECT_EQ(c.imagen.Vacio(), version > 0);
    if (version == 0) {
      const uint16_t rojo = Color565(255, 0, 0), verde = Color565(0, 255, 0);
      EXPECT_THAT(std::span(c.imagen.Fila<uint16_t>(0), 4), ElementsAre(rojo, 0, verde, verde));
    }
  }
}

TEST(LectorCamaras, DamageStaysWhereItIs) {
  EscritorCAM e = Ejemplo(2);
  e.camaras[1].piezas[1].objeto = 9;  // of nothing
  const std::string bytes = e.Bytes();
  const auto lector = LectorCamaras::Abre(Bytes(bytes), "test");
  CamaraFondo camara = std::move(lector->LeeCamaras()[1]);
  EXPECT_TRUE(lector->Carga(camara, 2, false));
  ASSERT_EQ(camara.piezas.size(), 4u) << "the others keep their numbers";
  EXPECT_EQ(camara.piezas[1].Sitio().ancho, 0);
  EXPECT_EQ(camara.grupos.size(), 3u);

  // A picture whose two sizes disagree.
  std::string entera = Ejemplo(0).Bytes();
  const size_t cabecera = entera.find(std::string("\4\0\0\0\2\0\0\0\0\0\0\0", 12));
  ASSERT_NE(cabecera, std::string::npos);
  ++entera[cabecera + 12];
  const auto otro = LectorCamaras::Abre(Bytes(entera), "test");
  int buenas = 0;
  for (CamaraFondo& c : otro->LeeCamaras()) buenas += otro->Carga(c, 2, false);
  EXPECT_EQ(buenas, 2);

  EXPECT_FALSE(LectorCamaras::Abre(Bytes(bytes).first(100), "test"));
  EXPECT_FALSE(LectorCamaras::Abre(Bytes("\4\0\0\0"), "test"));
}
