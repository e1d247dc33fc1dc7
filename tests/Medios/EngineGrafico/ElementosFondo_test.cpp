/*
 * Checks how switched-on elements change the sprites and pieces that a camera shows. The fixture
 * builds a small file in memory; Lee reads it, the tests switch elements on and off, and Sprites
 * and Apagadas report on one of two cameras. Both helpers call Aplica first, so they show the
 * state of that moment. A camera starts from the file's opening lists, and the active elements
 * then make their changes one after another.
 */
#include "Medios/EngineGrafico/ElementosFondo.h"

#include <gmock/gmock.h>

#include "../../../sample/herramientas/EscritorFDES.h"
#include "Medios/EngineGrafico/CamaraFondo.h"

namespace {

using testing::ElementsAre;
using Lista = EscritorFDES::Lista;

// Two cameras with four pieces each, three sprites named by where they stand, and three elements.
class Elementos : public testing::Test {
 protected:
  Elementos() {
    GraficoRLE g;
    g.Empieza(1);
    const uint8_t indice = 1;
    const ClaseTramo lleno = ClaseTramo::Lleno;
    g.AnadeFila(&indice, &lleno);
    escritor.graficos.AnadePaleta("P", {{}, {255, 0, 0}});
    escritor.graficos.AnadeGrafico("G", g, 0);
    for (int i = 0; i < 3; ++i) escritor.sprites.push_back({0, {static_cast<float>(i), 0, 0}});
    // The four lists of a camera are sprites to take away, sprites to add, pieces to switch off
    // and pieces to switch on. Camera 0 so begins with sprite 0 and without piece 3.
    escritor.alPrincipio = {{{}, {0}, {3}, {}}, {}};
    escritor.elementos = {{"Puerta", {{{0}, {1}, {0}, {3}}, {{}, {2}, {1}, {}}}},
                          {"Puente", {{{}, {1, 2}, {1}, {}}, {}}},
                          {"Farola", {{{}, {0}, {}, {0}}, {}}}};
    for (CamaraFondo& c : camaras) c.piezas.resize(4);
    camaras[1].indice = 1;
  }

  bool Lee(std::string bytes) {
    return elementos.Lee({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}, "test");
  }

  std::vector<int> Sprites(size_t i = 0) {
    elementos.Aplica(camaras[i]);
    std::vector<int> s;
    for (const SpriteFondo& x : camaras[i].sprites) s.push_back(static_cast<int>(x.posicion.x));
    return s;
  }
  std::vector<int> Apagadas(size_t i = 0) {
    // The tests call this right after Sprites on the same camera, so a second Aplica must not add
    // anything twice.
    elementos.Aplica(camaras[i]);
    std::vector<int> s;
    for (size_t p = 0; p < 4; ++p)
      if (!camaras[i].piezas[p].activa) s.push_back(static_cast<int>(p));
    return s;
  }

  EscritorFDES escritor;
  ElementosFondo elementos;
  std::array<CamaraFondo, 2> camaras;
};

TEST_F(Elementos, ComeAndGoOverWhatTheFileBeginsWith) {
  ASSERT_TRUE(Lee(escritor.Bytes()));
  EXPECT_THAT(Sprites(), ElementsAre(0));
  EXPECT_THAT(Apagadas(), ElementsAre(3));

  const int puerta = elementos.BuscaPorNombre("PUERTA"), puente = elementos.BuscaPorNombre("puente");
  EXPECT_TRUE(elementos.Activa(puerta));
  EXPECT_FALSE(elementos.Activa(puerta));
  EXPECT_THAT(Sprites(), ElementsAre(1));
  EXPECT_THAT(Apagadas(), ElementsAre(0));
  EXPECT_THAT(Sprites(1), ElementsAre(2));
  EXPECT_THAT(Apagadas(1), ElementsAre(1));

  EXPECT_TRUE(elementos.Activa(puente));
  EXPECT_TRUE(elementos.Activa(elementos.BuscaPorNombre("Farola")));
  // Puerta leaves sprite 1, Puente adds 2 but not 1 again, and Farola puts 0 at the end. Farola
  // also brings back piece 0, which Puerta had switched off.
  EXPECT_THAT(Sprites(), ElementsAre(1, 2, 0));
  EXPECT_THAT(Apagadas(), ElementsAre(1)) << "the last one has its way";
  EXPECT_TRUE(elementos.Desactiva(puerta));
  EXPECT_FALSE(elementos.Desactiva(puerta));
  // Built anew from the opening lists: sprite 0 is back, Puente adds 1 and 2, and Farola's 0 is
  // already there.
  EXPECT_THAT(Sprites(), ElementsAre(0, 1, 2));
  EXPECT_THAT(Apagadas(), ElementsAre(1, 3));

  camaras[0].especial = true;
  // Aplica leaves a special camera alone, or sprites would be here again.
  camaras[0].sprites.clear();
  EXPECT_TRUE(Sprites().empty());
  EXPECT_EQ(elementos.BuscaPorNombre("Torre"), -1);
  EXPECT_FALSE(elementos.Activa(-1));
  EXPECT_FALSE(elementos.Activa(3));
}

TEST_F(Elementos, AreOnFromTheStartWhereTheFileSaysSo) {
  escritor.activos = {1, 99};
  escritor.elementos[1].camaras[0] = {{77}, {1, 88}, {66}, {55}};  // numbers of nothing
  ASSERT_TRUE(Lee(escritor.Bytes()));
  EXPECT_THAT(elementos.Activos(), ElementsAre(1));
  EXPECT_THAT(Sprites(), ElementsAre(0, 1));
  EXPECT_TRUE(elementos.Desactiva(1));
  EXPECT_THAT(Sprites(), ElementsAre(0));
}

TEST_F(Elementos, ADamagedFileChangesNothing) {
  std::string bytes = escritor.Bytes();
  EXPECT_FALSE(Lee(bytes.substr(0, bytes.size() - 1)));
  EXPECT_EQ(elementos.BuscaPorNombre("Puerta"), -1);
  EXPECT_TRUE(Sprites().empty());
  bytes[5] = '2';
  EXPECT_FALSE(Lee(bytes));
}

}  // namespace
