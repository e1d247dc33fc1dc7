#include "Mundo/Perfiles/ListaMisiones.h"

#include "EntornoMisiones.h"

TEST_F(EntornoMisiones, AMissionListTellsWhoAndWhat) {
  ASSERT_EQ(misiones.Numero(), 5);  // an entry without a name counts for nothing
  const FichaMision& a = *misiones.GetMision(0);
  EXPECT_EQ(a.mision, kA);
  EXPECT_EQ(a.titulo, "The first one");
  EXPECT_EQ(a.aliados, (std::vector<Nombre32>{"BREVANE", "CANELO"}));
  EXPECT_EQ(a.claves[Dificultad::Normal], "sesam");
  EXPECT_EQ(misiones.GetMision(2)->rolling, "demo.rol");
  EXPECT_EQ(misiones.GetMision(4)->tipo, TipoMision::Tutorial);
  EXPECT_EQ(misiones.GetMision(-1), nullptr);
  EXPECT_EQ(misiones.GetMision(5), nullptr);

  EXPECT_EQ(misiones.IndiceDe({"tu01a", "Tu01"}), 1);
  EXPECT_EQ(misiones.IndiceDe({"TU01A", "TU01A"}), -1);
  EXPECT_EQ(misiones.IndiceDeClave("SESAM"), 0);
  EXPECT_EQ(misiones.IndiceDeClave("ab"), 2);
  EXPECT_EQ(misiones.IndiceDeClave(""), -1);
}

TEST_F(EntornoMisiones, TheCampaignGoesOnBehindItsSideMissions) {
  const struct {
    int posicion, siguiente, secundaria;
  } casos[] = {{0, 2, 1}, {1, 2, -1}, {2, 3, -1}, {4, -1, -1}, {-1, -1, -1}, {5, -1, -1}};
  for (const auto& caso : casos) {
    EXPECT_EQ(misiones.SiguientePrincipal(caso.posicion), caso.siguiente) << caso.posicion;
    EXPECT_EQ(misiones.Secundaria(caso.posicion), caso.secundaria) << caso.posicion;
  }
}

TEST_F(EntornoMisiones, FurtherListsAreAdded) {
  Pon("DATA/MISIONES/OTRAS.DAT", "( [ .MIS OTRA ] )");
  misiones.Carga(false, "otras.dat");
  EXPECT_EQ(misiones.IndiceDe({"OTRA", "OTRA"}), 5);
  misiones.Carga(true);
  EXPECT_EQ(misiones.Numero(), 0);  // the demo's list, which isn't there
}

TEST(Dificultad, HasNames) {
  for (const Dificultad d : kDificultades) EXPECT_EQ(DificultadPorNombre(NombreDificultad(d)), d);
  EXPECT_EQ(DificultadPorNombre("dificil"), Dificultad::Dificil);
  EXPECT_EQ(DificultadPorNombre("otra"), Dificultad::Facil);
}
