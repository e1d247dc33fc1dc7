// What the reader of sector files makes of a ground, and of a damaged one.
#include <cstring>

#include "Mundo/Suelo/RejillaSectores.h"
#include "comun/Entorno.h"
#include "comun/Suelos.h"

namespace {

using Opcion = BordeSector::Opcion;

// Two slabs side by side, the second one higher by so much at its ends.
struct Paso {
  float abajo, arriba;
  std::unique_ptr<Escenario> escenario;
  BordeSector *sube, *baja;

  Paso(EscritorSEC::Suelo izquierda, EscritorSEC::Suelo derecha)
      : escenario(HazEscenario("STEP", {std::move(izquierda), std::move(derecha)})) {
    Sector &a = *escenario->GetSector(0), &b = *escenario->GetSector(1);
    sube = a.BordeHacia(b);
    baja = b.BordeHacia(a);
  }
  explicit Paso(float altura) : Paso(Losa(0, 0, 100, 40), Losa(100, 0, 200, 40, altura)) {}
};

uint32_t U32(const std::string& bytes, size_t donde) {
  uint32_t v;
  std::memcpy(&v, bytes.data() + donde, 4);
  return v;
}
void Pon(std::string& bytes, size_t donde, uint32_t v) { std::memcpy(bytes.data() + donde, &v, 4); }

}  // namespace

TEST(CargadorEscenarios, SectorsComeWithTheirFloorsZonesAndNeighbours) {
  EscritorSEC::Suelo rampa = Losa(100, 0, 200, 40);
  rampa.opciones = Sector::kTransitable | Sector::kSombra;
  rampa.a = 0.5f;
  rampa.c = -49.9f;
  rampa.terreno = 5;
  rampa.suelo = TipoSuelo::Orilla;
  rampa.zonas = {1, 0};
  const auto escenario = HazEscenario("YARD", {Losa(0, 0, 100, 40, 11.97f), rampa}, {"GATE", "EXIT"});
  EXPECT_EQ(escenario->nombre, "YARD");
  EXPECT_EQ(escenario->IndiceZona("EXIT"), 1);
  EXPECT_EQ(escenario->IndiceZona("exit"), -1);
  Sector &a = *escenario->GetSector(0), &b = *escenario->GetSector(1);
  EXPECT_EQ(a.c, 12);  // level floors snap to whole heights, slopes don't
  EXPECT_EQ(b.c, -49.9f);
  EXPECT_FLOAT_EQ(b.GetAltura({150, 20}), 25.1f);
  EXPECT_EQ(b.centro.x, 150);
  EXPECT_FLOAT_EQ(b.centro.z, 25.1f);
  EXPECT_EQ(b.terreno, Terreno::Madera);
  EXPECT_EQ(b.suelo, TipoSuelo::Orilla);
  EXPECT_TRUE(b.EnZona(1) && b.EnZona(0) && !b.EnZona(2) && !b.EnZona(-1) && !b.EnZona(200));
  EXPECT_FALSE(a.EnZona(0));
  BordeSector* entre = a.BordeHacia(b);
  ASSERT_TRUE(entre);
  EXPECT_EQ(entre->gemelo, b.BordeHacia(a));
  EXPECT_EQ(entre->gemelo->gemelo, entre);
  EXPECT_EQ(entre->inicio, entre->gemelo->fin);
  EXPECT_EQ(escenario->limites.maxX, 200);
  EXPECT_FLOAT_EQ(escenario->alturaMaxima, 50.1f);
}

TEST(CargadorEscenarios, StepsTellWhatCanBeClimbed) {
  struct {
    float altura;
    bool encaramable, escala, gancho;
  } casos[] = {{34, false, false, false}, {35, true, false, false}, {50, true, false, false},
               {51, false, false, false}, {60, false, true, false}, {61, false, true, true}};
  for (const auto& caso : casos) {
    SCOPED_TRACE(caso.altura);
    const Paso paso(caso.altura);
    EXPECT_EQ(paso.sube->escalon, caso.altura);
    EXPECT_EQ(paso.baja->escalon, caso.altura);
    EXPECT_EQ((paso.sube->opciones & Opcion::kEncaramable) != 0, caso.encaramable);
    EXPECT_EQ((paso.baja->opciones & Opcion::kEncaramable) != 0, caso.encaramable);
    EXPECT_FALSE(paso.sube->opciones &
                 (Opcion::kBajada | Opcion::kEscalaDesplegable | Opcion::kGanchoColgable));
    EXPECT_TRUE(paso.baja->opciones & Opcion::kBajada);
    EXPECT_EQ((paso.baja->opciones & Opcion::kEscalaDesplegable) != 0, caso.escala);
    EXPECT_EQ((paso.baja->opciones & Opcion::kGanchoColgable) != 0, caso.gancho);
  }
  EXPECT_EQ(Paso(0.1f).sube->escalon, 0);
}

TEST(CargadorEscenarios, WaterSlopesAndMarksChangeWhatCanBeClimbed) {
  EscritorSEC::Suelo agua = Losa(0, 0, 100, 40);
  agua.suelo = TipoSuelo::Agua;
  const Paso orilla(agua, Losa(100, 0, 200, 40, 45));
  EXPECT_FALSE(orilla.baja->opciones & Opcion::kEncaramable);
  EXPECT_TRUE(orilla.baja->opciones & Opcion::kEscalaDesplegable);

  EscritorSEC::Suelo cruzada = Losa(100, 0, 200, 40);  // 40 below at one end, 40 above at the other
  cruzada.opciones = Sector::kTransitable;
  cruzada.b = 2;
  cruzada.c = -40;
  const Paso giro(Losa(0, 0, 100, 40), cruzada);
  EXPECT_EQ(giro.sube->escalon, 40);
  EXPECT_FALSE(giro.sube->opciones & Opcion::kEncaramable);

  EscritorSEC::Suelo marcada = Losa(100, 0, 200, 40, 40);
  marcada.bordes = Opcion::kNoEncaramable | Opcion::kEscalable;
  const Paso lisa(Losa(0, 0, 100, 40), marcada);
  EXPECT_FALSE(lisa.sube->opciones & Opcion::kEncaramable);
  EXPECT_TRUE(lisa.sube->opciones & Opcion::kEscalable);  // both sides can be climbed, or none
}

// A bridge over a road that passes below it; fields on both sides; a lower floor under the bridge.
TEST(CargadorEscenarios, WhatLiesUnderARoofKnowsIt) {
  const auto doble = [](EscritorSEC::Suelo losa) {
    losa.opciones |= Sector::kDoble;
    return losa;
  };
  const auto escenario =
      HazEscenario("BRIDGE", {Losa(0, 0, 100, 100), Losa(100, 0, 200, 100), Losa(200, 0, 300, 100),
                              doble(Losa(90, 20, 210, 60, 50)), doble(Losa(120, 30, 180, 50, 20))});
  ASSERT_EQ(escenario->SectoresDobles().size(), 2);
  const auto cubierto = [&](int i) { return escenario->GetSector(i)->Es(Sector::kCubierto); };
  EXPECT_TRUE(cubierto(0) && cubierto(1) && cubierto(2) && cubierto(4));
  EXPECT_FALSE(cubierto(3));

  const auto justo =
      HazEscenario("ROOF", {Losa(0, 0, 100, 100), Losa(100, 0, 200, 100), doble(Losa(0, 0, 100, 100, 50))});
  EXPECT_TRUE(justo->GetSector(0)->Es(Sector::kCubierto));
  EXPECT_FALSE(justo->GetSector(1)->Es(Sector::kCubierto));  // only touches it
}

TEST(CargadorEscenarios, AFileMayBringItsGridSortedByHeight) {
  EscritorSEC escritor("GRID");
  escritor.Anade(Losa(0, 0, 50, 50, 0));
  escritor.Anade(Losa(0, 0, 50, 50, 30));
  std::string bytes = escritor.Bytes();
  EXPECT_EQ(LeeSEC(bytes)->GetSectorEnPunto({10, 10})->c, 0);

  Pon(bytes, 0, 1);
  const auto con = [&](std::initializer_list<uint32_t> palabras) {
    std::string todo = bytes;
    for (const uint32_t p : palabras) todo.append(reinterpret_cast<const char*>(&p), 4);
    return LeeSEC(todo);
  };
  constexpr uint32_t kHash = Id4("HASH"), kHas2 = Id4("HAS2");
  for (const auto& escenario : {con({kHash, 0, 1, 1, 2, 0, 1}), con({kHas2, 2, 0, 1, 1, 2, 0, 1}),
                                con({kHas2, 0, 0, 1, 1, 2, 0, 1})}) {
    ASSERT_TRUE(escenario);
    EXPECT_EQ(escenario->GetSectorEnPunto({10, 10})->c, 30);
  }
  // One that is damaged or doesn't fit is made anew from the sectors.
  for (const auto& escenario : {con({kHash, 0, 1, 1, 2, 0, 2}),     // a sector that isn't there
                                con({kHash, 0, 2, 1, 1, 0, 1, 1}),  // more columns than the ground has
                                con({kHas2, 3, 0, 1, 1, 2, 0, 1}), con({kHash, 0, 1, 1, 2, 0}),
                                con({Id4("HUSH"), 0, 1, 1, 2, 0, 1})}) {
    ASSERT_TRUE(escenario);
    EXPECT_EQ(escenario->GetSectorEnPunto({10, 10})->c, 0);
  }
}

TEST(CargadorEscenarios, DamagedFilesFailWithTheirNameAndReason) {
  EscritorSEC escritor("YARD", {"GATE"});
  escritor.Anade(Losa(0, 0, 100, 40));
  escritor.Anade(Losa(100, 0, 200, 40));
  const std::string bueno = escritor.Bytes();
  constexpr size_t kCuentas = 12 + 32 + 32, kPuntos = kCuentas + 16, kBordes = kPuntos + 6 * 8,
                   kSectores = kBordes + 8 * 20;
  ASSERT_EQ(U32(bueno, kCuentas), 6);
  ASSERT_EQ(U32(bueno, kSectores), 4);

  struct {
    const char* que;
    size_t donde;
    uint32_t valor;
  } casos[] = {
      {"format", 4, 2},
      {"zones", 8, 129},
      {"points", kCuentas, 0x20000000},
      {"edges", kCuentas + 4, 7},
      {"upper sectors", kCuentas + 12, 3},
      {"no sector below", kCuentas + 12, 2},
      {"a coordinate", kPuntos, 0x7FC00000},
      {"point of an edge", kBordes, 6},
      {"neighbour", kBordes + 12, 2},
      {"neighbour before the first", kBordes + 12, 0xFFFFFFFE},
      {"edges of a sector", kSectores, 9},
      {"edge of a sector", kSectores + 72, 8},
      {"size of the ground", kSectores + 60, 0x47800000},  // 65536
  };
  for (const auto& caso : casos) {
    SCOPED_TRACE(caso.que);
    std::string malo = bueno;
    Pon(malo, caso.donde, caso.valor);
    testing::internal::CaptureStderr();
    EXPECT_FALSE(LeeSEC(malo));
    EXPECT_NE(testing::internal::GetCapturedStderr().find("ERR: test"), std::string::npos);
  }
  for (size_t n = 0; n < bueno.size(); n += 13) EXPECT_FALSE(LeeSEC(bueno.substr(0, n))) << n;

  std::string raro = bueno;
  Pon(raro, kSectores + 12, 0x7FC00000);  // the slope of a level floor
  const auto escenario = LeeSEC(raro);
  ASSERT_TRUE(escenario);
  EXPECT_EQ(escenario->GetSector(0)->a, 0);
}

TEST(CargadorEscenarios, OfTooManyZonesTheFirstAreKept) {
  std::vector<std::string> nombres;
  for (int i = 0; i < 130; ++i) nombres.push_back("Z" + std::to_string(i));
  const auto escenario = HazEscenario("YARD", {Losa(0, 0, 100, 40)}, nombres);
  ASSERT_TRUE(escenario);
  EXPECT_EQ(escenario->IndiceZona("Z127"), 127);
  EXPECT_EQ(escenario->IndiceZona("Z128"), -1);
}

TEST(Cuadricula, HasAsManyCellsAsASectorFileOfThatSize) {
  EXPECT_EQ(Cuadricula(Limites{-100.1f, 0, 26.9f, 64}).Columnas(), 2);
}

using CargadorDeFichero = Entorno;

TEST_F(CargadorDeFichero, FilesAreFoundByTheirLogicalNames) {
  EscritorSEC escritor("YARD");
  escritor.Anade(Losa(0, 0, 100, 40));
  Pon("DATA/YARD.SEC", escritor.Bytes());
  const auto escenario = CargaEscenario("DATA\\yard.sec");
  ASSERT_TRUE(escenario);
  EXPECT_EQ(escenario->fichero, "DATA\\yard.sec");  // as saved games will ask for it
  EXPECT_FALSE(CargaEscenario("DATA\\NONE.SEC"));
}
