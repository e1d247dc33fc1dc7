#include "Mundo/Bicho/Referencias.h"
#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Bicho/Ente.h"
#include "Mundo/Bicho/ReferenciaPosicionBicho.h"
#include "Mundo/EntornoMundo.h"

using Referencias = EntornoMundo;

TEST_F(Referencias, AWatchedPlaceOutlivesTheCreature) {
  auto bicho = Carga("");
  ReferenciaPosicionBicho vigilado, copia;
  vigilado.SetBicho(bicho.get());
  vigilado.marca = true;
  copia = vigilado;
  EXPECT_EQ(copia, vigilado);
  EXPECT_TRUE(copia.marca);

  const Vector3 antes = bicho->GetPosicion();
  bicho->PonPosicion({{5, 5, 10}, patio->GetSector(0)}, 0);
  EXPECT_EQ(vigilado.GetPosicion().punto, antes);
  vigilado.ActualizaPosicion();
  EXPECT_EQ(vigilado.GetPosicion().punto, (Vector3{5, 5, 10}));
  EXPECT_EQ(vigilado.IndiceEscenario(), 0);

  bicho.reset();
  EXPECT_EQ(vigilado.GetBicho(), nullptr);
  EXPECT_EQ(vigilado.GetPosicion().punto, (Vector3{5, 5, 10}));
  copia = vigilado;
  EXPECT_EQ(copia.GetPosicion(), PosicionMundo());
  EXPECT_EQ(vigilado.IndiceEscenario(), -1);
}

TEST_F(Referencias, ListsAreSortedByExchange) {
  Bicho &a = Pon("A", "", 300), &b = Pon("B", "", 100), &c = Pon("C", "", 200);
  ListaReferencias lista(3);
  lista[0].SetBicho(&a);
  lista[1].SetBicho(&b);
  lista[2].SetBicho(&c);
  Ordena(lista,
         [](const auto& x, const auto& y) { return x.GetPosicion().punto.x > y.GetPosicion().punto.x; });
  EXPECT_EQ(lista[0].GetBicho(), &b);
  EXPECT_EQ(lista[1].GetBicho(), &c);
  EXPECT_EQ(lista[2].GetBicho(), &a);
}

TEST_F(Referencias, SavedOnesTellApartWhoSharesAName) {
  Bicho &guardia = Pon("GUARD"), &otro = Pon("Guard"), &tercero = Pon("GUARD");
  for (Bicho* bicho : {&guardia, &otro, &tercero, static_cast<Bicho*>(nullptr)}) {
    FlujoEscritura flujo;
    Ref<Bicho> ref = bicho;
    SerializaRef(flujo, ref);
    FlujoLectura lectura({flujo.Datos().begin(), flujo.Datos().end()});
    Ref<Bicho> leida = &guardia;
    SerializaRef(lectura, leida);
    EXPECT_EQ(leida.Get(), bicho);
  }
}

TEST_F(Referencias, TheGroundIsSavedByItsIndexes) {
  Sector* sector = patio->GetSector(0);
  BordeSector* borde = &sector->bordes[2];
  FlujoEscritura flujo;
  SerializaRef(flujo, sector);
  SerializaRef(flujo, borde);
  FlujoLectura lectura({flujo.Datos().begin(), flujo.Datos().end()});
  Sector* otroSector = nullptr;
  BordeSector* otroBorde = nullptr;
  SerializaRef(lectura, otroSector);
  SerializaRef(lectura, otroBorde);
  EXPECT_EQ(otroSector, sector);
  EXPECT_EQ(otroBorde, borde);

  for (const auto& [numero, escenario] : {std::pair{1, 0}, {0, 1}, {-2, 0}}) {
    FlujoEscritura mala;
    int32_t n = numero, e = escenario;
    mala.Campos(n, e);
    FlujoLectura leida({mala.Datos().begin(), mala.Datos().end()});
    otroSector = sector;
    SerializaRef(leida, otroSector);
    EXPECT_EQ(otroSector, nullptr) << numero << " " << escenario;
    EXPECT_FALSE(leida.Fallo());
  }
}

TEST_F(Referencias, ALightEntityNeedsAName) {
  Ente ente;
  EXPECT_FALSE(ente.Carga(Lee("[ .TIPO 3 ]")));
  EXPECT_FALSE(ente.Cargado());
  EXPECT_TRUE(ente.Carga(Lee("[ .TOKEN PATROL .TIPO 3 ]")));
  EXPECT_EQ(ente.Tipo(), 3);
}
