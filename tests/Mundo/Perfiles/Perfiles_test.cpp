#include "EntornoMisiones.h"
#include "Mundo/Perfiles/FicheroPerfiles.h"
#include "Mundo/Perfiles/GestorPerfiles.h"
#include "Mundo/Perfiles/Perfil.h"
#include "comun/DiscoLleno.h"

namespace {

constexpr auto kFacil = Dificultad::Facil, kNormal = Dificultad::Normal, kDificil = Dificultad::Dificil;

class PerfilesTest : public EntornoMisiones {
 protected:
  PerfilesTest() {
    gestorPerfiles = &perfiles;
    perfil = &activo;
    perfiles.Inicia();
    activo.Activa(0);
  }
  ~PerfilesTest() override {
    gestorPerfiles = nullptr;
    perfil = nullptr;
  }

  // At the three difficulties: - unreached, R reached, o offered.
  std::string Estado(const NombreMision& mision, const GestorPerfiles& de) {
    const ProgresoMision* m = de.BuscaPorId(0)->BuscaMision(mision);
    std::string letras;
    if (m)
      for (const EstadoMision estado : m->estado) letras += "-Ro"[static_cast<int>(estado)];
    return letras;
  }
  std::string Estado(const NombreMision& mision) { return Estado(mision, perfiles); }

  ResultadoMision Resultado(int puntos, TiempoMision tiempo, int cargas = 0) {
    ResultadoMision r;
    r.estadisticas[0] = puntos;
    r.medalla = puntos / 10;
    r.cargas = cargas;
    r.tiempo = tiempo;
    return r;
  }

  GestorPerfiles perfiles{misiones};
  Perfil activo;
};

}  // namespace

TEST_F(PerfilesTest, TheFirstStartHasAProfileWithTwoMissionsOnOffer) {
  ASSERT_EQ(perfiles.Perfiles().size(), 1u);
  EXPECT_EQ(perfiles.Perfiles()[0].nombre, "Player");
  EXPECT_EQ(Estado(kA), "RRR");
  EXPECT_EQ(Estado(kB), "ooo");
  EXPECT_EQ(Estado(kC), "ooo");
  EXPECT_EQ(Estado(kA1), "");
  EXPECT_EQ(Estado(kT), "");
}

TEST_F(PerfilesTest, WinningOpensTheNextMissionAtThisDifficultyAndTheEasierOnes) {
  perfiles.SetDificultad(kNormal);
  activo.mision = kA;
  activo.RegistraResultado(Resultado(50, {0, 20, 0}));
  EXPECT_EQ(Estado(kB), "RRo");
  EXPECT_EQ(Estado(kT), "") << "a lesson is no part of the campaign";
  activo.RegistraResultado(Resultado(50, {0, 20, 0}), true);  // with its side mission
  EXPECT_EQ(Estado(kA1), "RR-");
}

TEST_F(PerfilesTest, WhoeverBeginsWithALessonIsOfferedAsMuchAndAResultOfOthersKeepsTheScore) {
  perfiles.MarcaMision(0, kT);
  activo.mision = kA;
  activo.RegistraResultado(Resultado(50, {0, 20, 0}));
  EXPECT_EQ(Estado(kC), "ooo");
  EXPECT_EQ(activo.GetProgreso()->total[kFacil], 50);
  ProgresoPerfil suyo = *activo.GetProgreso();
  suyo.RegistraResultado(kB, Resultado(70, {0, 1, 0}), {}, kFacil, false, misiones);  // a guest's
  EXPECT_EQ(suyo.total[kFacil], 50);
}

TEST_F(PerfilesTest, ALostFileOfProfilesCostsNoSavedGame) {
  Pon("OUTPUT/P0002003.SAV", "x");
  std::filesystem::remove(carpeta / "OUTPUT/PERFILES.DAT");
  GestorPerfiles otra(misiones);
  otra.Inicia();
  ASSERT_EQ(otra.Perfiles().size(), 1u);
  EXPECT_EQ(otra.Perfiles()[0].id, 2);
  EXPECT_TRUE(sistemaFicheros->Existe("OUTPUT\\P0002003.SAV"));
}

TEST_F(PerfilesTest, TheBestResultStays) {
  activo.mision = kA;
  const struct {
    ResultadoMision resultado;
    TiempoMision mejor;
    int puntos, cargas;
  } casos[] = {{Resultado(50, {0, 20, 10}, 7), {0, 20, 10}, 50, 7},
               {Resultado(40, {0, 20, 9}, 9), {0, 20, 9}, 50, 7},
               {Resultado(60, {1, 0, 0}, 3), {0, 20, 9}, 60, 3}};
  for (const auto& caso : casos) {
    activo.RegistraResultado(caso.resultado);
    const ProgresoMision& m = *activo.GetProgreso()->BuscaMision(kA);
    EXPECT_EQ(m.mejorTiempo[kFacil], caso.mejor);
    EXPECT_EQ(m.estadisticas[0][kFacil], caso.puntos);
    EXPECT_EQ(m.cargas[kFacil], caso.cargas);
    EXPECT_EQ(activo.GetProgreso()->total[kFacil], caso.puntos);
    EXPECT_FALSE(m.mejorTiempo[kNormal]);
  }
  EXPECT_EQ(activo.GetProgreso()->totalAnterior[kFacil], 50);
  EXPECT_EQ(activo.GetProgreso()->SumaMedallas(kFacil), 6);

  activo.mision = kT;  // only main missions count
  activo.RegistraResultado(Resultado(900, {0, 1, 0}));
  EXPECT_EQ(activo.GetProgreso()->total[kFacil], 60);
}

TEST_F(PerfilesTest, EverythingIsThereTheNextTime) {
  perfiles.SetDificultad(kDificil);
  const int otro = perfiles.CreaPerfil("Otro");
  perfiles.SetDificultadPerfil(otro, kNormal);
  perfiles.MarcaMision(0, kC);  // a mission for which the file has no number
  perfiles.MarcaRecogido(0, 129);
  perfiles.DescribeSlot(0, 9, {"one", "", "three"});
  perfiles.MarcaRapidaGanada(otro, kA);

  GestorPerfiles leidos(misiones);
  leidos.Inicia();
  ASSERT_EQ(leidos.Perfiles().size(), 2u);
  EXPECT_EQ(leidos.GetDificultad(), kDificil);
  EXPECT_EQ(leidos.BuscaPorId(otro)->dificultad, kNormal);
  EXPECT_EQ(leidos.IdDe("OTRO"), otro);
  for (const NombreMision& mision : {kA, kB, kC}) EXPECT_EQ(Estado(mision, leidos), Estado(mision));
  EXPECT_EQ(Estado(kC), "RRR");
  EXPECT_TRUE(leidos.BuscaPorId(0)->Recogido(129));
  EXPECT_FALSE(leidos.BuscaPorId(0)->Recogido(128));
  EXPECT_EQ(leidos.BuscaPorId(0)->slots[9], (ProgresoPerfil::Textos{"one", "", "three"}));
  EXPECT_EQ(leidos.BuscaPorId(otro)->rapidaGanada, kA);
}

TEST_F(PerfilesTest, AWinThatCouldntBeWrittenIsOnceThereIsRoom) {
  activo.mision = kA;
  {
    const DiscoLleno lleno;
    activo.RegistraResultado(Resultado(50, {0, 20, 0}));
    ficheros.EsperaEscritos();
  }
  perfiles.MarcaMision(0, kA);  // is marked already
  GestorPerfiles otra(misiones);
  otra.Inicia();
  EXPECT_EQ(Estado(kB, otra), "Roo");
}

TEST_F(PerfilesTest, TheFileHasAFixedLayout) {
  perfiles.SetDificultad(kNormal);
  const std::string fichero = Lee("OUTPUT/PERFILES.DAT");
  const auto entero = [&](size_t donde) {
    int32_t valor;
    std::memcpy(&valor, &fichero[donde], 4);
    return valor;
  };
  EXPECT_EQ(fichero.substr(0, 4), "0REP");
  EXPECT_EQ(entero(4), 1);   // next id
  EXPECT_EQ(entero(8), 1);   // difficulty
  EXPECT_EQ(entero(12), 1);  // profiles
  EXPECT_EQ(fichero.substr(24, 6), "Player");
  EXPECT_EQ(entero(46), 2);  // missions with a number of their own: TU01 and TU02
  constexpr size_t kMision = 47 * 4;
  EXPECT_EQ(entero(50 + kMision), 1);
  EXPECT_EQ(entero(50 + kMision + 4), 1);
  EXPECT_EQ(entero(50 + 2 * kMision), 5);  // words of collected things
}

TEST_F(PerfilesTest, ADamagedFileIsKeptAndItsGoodProfilesServe) {
  perfiles.CreaPerfil("Segundo");
  std::string fichero = Lee("OUTPUT/PERFILES.DAT");
  fichero.resize(fichero.find("Segundo") + 100);
  Pon("OUTPUT/PERFILES.DAT", fichero);
  GestorPerfiles leidos(misiones);
  leidos.Inicia();
  ASSERT_EQ(leidos.Perfiles().size(), 2u);
  EXPECT_EQ(leidos.Perfiles()[0].nombre, "Player");
  EXPECT_EQ(leidos.Perfiles()[1].nombre, "Player");  // a new one beside it
  EXPECT_EQ(leidos.Perfiles()[1].id, 2);
  EXPECT_EQ(Lee("OUTPUT/PERFILES.DAT.BAD1"), fichero);

  for (const char* partida : {"OUTPUT/P0000003.SAV", "OUTPUT/P0001003.SAV"}) Pon(partida, "game");
  Pon("OUTPUT/PERFILES.DAT", fichero);
  GestorPerfiles otra(misiones);
  otra.Inicia();
  ASSERT_EQ(otra.Perfiles().size(), 2u);
  EXPECT_EQ(otra.Perfiles()[1].id, 1) << "with the saved games of the one who is lost";
}

TEST_F(PerfilesTest, ANewProfileDoesntInheritSavedGames) {
  const int id = perfiles.CreaPerfil("Otro");
  activo.Activa(id);
  EXPECT_EQ(Perfil::FicheroSlot(id, 7), "OUTPUT\\P0001007.SAV");
  Pon("OUTPUT/P0001007.SAV", "game");
  EXPECT_TRUE(activo.HaySlot(7));
  perfiles.BorraPerfil(id);
  EXPECT_EQ(activo.id, -1);
  ASSERT_EQ(perfiles.CreaPerfil("Nuevo"), id);
  activo.Activa(id);
  EXPECT_FALSE(activo.HaySlot(7));
  EXPECT_EQ(Lee("OUTPUT/P0001007.SAV.BAD1"), "game");

  Pon("OUTPUT/P0000007.SAV", "game");
  for (const int borrado : {0, id}) perfiles.BorraPerfil(borrado);
  GestorPerfiles otra(misiones);
  otra.Inicia();
  activo.Activa(otra.Perfiles().at(0).id);
  EXPECT_FALSE(activo.HaySlot(7)) << "nor does the one who comes after the last";
}

TEST_F(PerfilesTest, WhoeverPlayedLastComesFirst) {
  for (const char* nombre : {"Ana", "Luis"}) perfiles.CreaPerfil(nombre);
  activo.Activa(perfiles.IdDe("Ana"));
  GestorPerfiles otra(misiones);
  otra.Inicia();
  std::string orden;
  for (const ProgresoPerfil& p : otra.Perfiles()) orden += p.nombre + " ";
  EXPECT_EQ(orden, "Ana Player Luis ");
}
