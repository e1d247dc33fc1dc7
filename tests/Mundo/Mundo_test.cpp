#include "Mundo/Mundo.h"

#include <gmock/gmock.h>

#include "EntornoMundo.h"
#include "Mundo/Bicho/Ente.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Suelo/RejillaEscenario.h"

using MundoTest = EntornoMundo;

namespace {
template <class Conjunto>
std::vector<std::string> Nombres(const Conjunto& conjunto) {
  std::vector<std::string> nombres;
  for (const Bicho* bicho : conjunto) nombres.emplace_back(bicho->token);
  return nombres;
}
}  // namespace

TEST_F(MundoTest, SetsChangeOnlyAtTheEndOfATickAndKeepTheirOrder) {
  Bicho &b = Pon("B", ".BANDO ALEMAN"), &a = Pon("A");
  mundo->RegistraBicho(b, SELE | FLAS);
  mundo->RegistraBicho(a, SELE);
  mundo->RegistraBicho(b, FLAE);  // outlined already
  EXPECT_EQ(mundo->Bichos().size(), 0u);
  EXPECT_EQ(mundo->BuscaBichoPorToken("b"), &b) << "finders know it at once";
  EXPECT_EQ(b.categorias, SELE | FLAS);

  mundo->AplicaCambios();
  EXPECT_THAT(Nombres(mundo->Conjunto(SELE)), testing::ElementsAre("B", "A"));
  EXPECT_THAT(Nombres(mundo->Alemanes()), testing::ElementsAre("B"));
  EXPECT_EQ(mundo->Conjunto(FLAE).size(), 0u);

  // Out and in again: it joins behind the others.
  mundo->DesregistraBicho(b, SELE | VISI);
  mundo->RegistraBicho(b, SELE);
  EXPECT_THAT(Nombres(mundo->Conjunto(SELE)), testing::ElementsAre("B", "A"));
  mundo->AplicaCambios();
  EXPECT_THAT(Nombres(mundo->Conjunto(SELE)), testing::ElementsAre("A", "B"));
}

TEST_F(MundoTest, TheDeadLeaveEverySetAndEveryReference) {
  Bicho& viejo = Pon("OLD", ".BANDO ALIADO");
  mundo->RegistraBicho(viejo, SELE | EJEC);
  mundo->AplicaCambios();
  Bicho& nuevo = Pon("NEW", ".BANDO ALIADO");  // dies in the tick in which it came
  mundo->RegistraBicho(nuevo, SELE);
  Ref<Bicho> visto = &viejo;

  for (Bicho* bicho : {&viejo, &nuevo, &viejo}) mundo->EliminaBicho(*bicho);
  EXPECT_EQ(mundo->BuscaBichoPorToken("OLD"), &viejo) << "alive until the end of the tick";
  mundo->EliminaPendientes();
  EXPECT_EQ(visto.Get(), nullptr);
  mundo->AplicaCambios();
  for (const auto* conjunto :
       {&mundo->Bichos(), &mundo->Conjunto(SELE), &mundo->Conjunto(EJEC), &mundo->Aliados()})
    EXPECT_EQ(conjunto->size(), 0u);
}

TEST_F(MundoTest, AnEntityThatFailsToLoadLeavesNoTrace) {
  EXPECT_FALSE(Carga(".BANDO ALIADO .COMPORTAMIENTO ( ComporBomba [ ] )"));
  mundo->AplicaCambios();
  EXPECT_EQ(mundo->Aliados().size(), 0u);
}

TEST_F(MundoTest, FindsLightEntitiesFirstAndByTheExactName) {
  Bicho& bicho = Pon("PATROL");
  auto ente = std::make_unique<Ente>();
  ente->Carga(Lee("[ .TOKEN PATROL ]"));
  Ente* e = ente.get();
  EXPECT_TRUE(mundo->AnadeEnte(std::move(ente)));
  auto doble = std::make_unique<Ente>();
  doble->Carga(Lee("[ .TOKEN PATROL ]"));
  EXPECT_FALSE(mundo->AnadeEnte(std::move(doble)));
  EXPECT_EQ(mundo->BuscaPorToken("PATROL"), e);
  EXPECT_EQ(mundo->BuscaPorToken("patrol"), &bicho);
  mundo->EliminaEnte(*e);
  mundo->EliminaPendientes();
  EXPECT_EQ(mundo->BuscaPorToken("PATROL"), &bicho);
  EXPECT_EQ(mundo->GetEscenario(-1), nullptr);
  EXPECT_EQ(mundo->BuscaEscenarioPorNombre("yard"), patio);
}

TEST_F(MundoTest, EachTickTellsAnewWhoIsToBeSeenWhereAndWhoHoldsWhat) {
  auto salas = HazEscenario("ROOMS",
                            {{.puntos = {{0, 0}, {150, 0}, {150, 400}, {0, 400}}, .zonas = {0}},
                             {.puntos = {{150, 0}, {400, 0}, {400, 400}, {150, 400}}, .zonas = {1}}},
                            {"WEST", "EAST"});
  Escenario& e = mundo->AnadeEscenario(std::move(salas));
  Bicho &aliado = Pon("A", ".BANDO ALIADO"), &aleman = Pon("G", ".BANDO ALEMAN");
  for (Bicho* bicho : {&aliado, &aleman}) mundo->RegistraBicho(*bicho, VISI);
  aliado.PonPosicion({{100, 200, 0}, e.GetSectorEnPunto({100, 200})}, 0);
  aleman.PonPosicion({{200, 200, 0}, e.GetSectorEnPunto({200, 200})}, 0);
  aliado.marcas = 0x10;
  mundo->AplicaCambios();
  mundo->Actualiza();
  EXPECT_EQ(mundo->MarcasPresentes(e.indice), 0x10u);
  EXPECT_EQ(mundo->MarcasPresentes(patio->indice), 0u);
  EXPECT_TRUE(e.Zonas()[0].conAliados && !e.Zonas()[0].conAlemanes);
  EXPECT_TRUE(e.Zonas()[1].conAlemanes && !e.Zonas()[1].conAliados);
  EXPECT_THAT(Nombres(e.Rejilla().Bichos(e.Rejilla().GetCuadricula().GetCelda({100, 200}))),
              testing::ElementsAre("A"));

  aliado.estado |= Bicho::kMuerto;
  mundo->EliminaBicho(aleman);
  mundo->Actualiza();
  EXPECT_FALSE(e.Zonas()[0].conAliados);
  mundo->Actualiza();
  EXPECT_FALSE(e.Zonas()[1].conAlemanes);
}

TEST_F(MundoTest, FindsWhoStandsAlongAWay) {
  struct Caso {
    Punto2 desde, hasta;
    std::vector<std::string> hallados;
  };
  for (const auto& [token, x, y] :
       {std::tuple{"NEAR", 20, 20}, {"MIDDLE", 500, 500}, {"FAR", 990, 990}, {"ASIDE", 500, 100}}) {
    Bicho& bicho = Pon(token);
    mundo->RegistraBicho(bicho, VISI);
    bicho.PonPosicion({{static_cast<float>(x), static_cast<float>(y), 10}, patio->GetSector(0)}, 0);
  }
  mundo->AplicaCambios();
  mundo->Actualiza();
  const Caso casos[] = {
      {{0, 0}, {1000, 1000}, {"NEAR", "MIDDLE", "FAR"}},
      {{1000, 1000}, {0, 0}, {"FAR", "MIDDLE", "NEAR"}},
      {{-500, 510}, {2000, 510}, {"MIDDLE"}},  // from outside, right across
      {{500, 0}, {500, 1000}, {"ASIDE", "MIDDLE"}},
      {{30, 30}, {30, 30}, {"NEAR"}},
      {{-10, 0}, {0, -10}, {}},
      {{-500, -500}, {-100, 900}, {}},
  };
  for (const Caso& caso : casos) {
    mundo->NuevaMarcaBichos();
    EXPECT_EQ(Nombres(mundo->BichosEnSegmento(caso.desde, caso.hasta, *patio)), caso.hallados);
    EXPECT_TRUE(mundo->BichosEnSegmento(caso.desde, caso.hasta, *patio).empty()) << "each is counted once";
  }
}

TEST_F(MundoTest, FindsWhoStandsInADirectionWidelyWhenNear) {
  const auto pon = [&](const char* token, double distancia, double grados) {
    Bicho& bicho = Pon(token);
    const Angulo a = mates::DeGrados(grados);
    bicho.PonPosicion({{static_cast<float>(500 + distancia * mates::CosenoDe(a)),
                        static_cast<float>(500 + distancia * mates::SenoDe(a)), 10},
                       patio->GetSector(0)},
                      0);
    bicho.mascaraInterfaz = kRasgoSeleccionable;
    mundo->RegistraBicho(bicho, SELE);
  };
  pon("NEAR", 60, 180 + 80);
  pon("FAR", 100, 180 + 80);
  pon("AHEAD", 100, 180 - 40);
  pon("BEHIND", 60, 10);
  mundo->AplicaCambios();
  const auto mira = [&](uint32_t mascara) {
    return Nombres(mundo->BichosEnDireccion({500, 500, 10}, patio->indice, mates::DeGrados(180), mascara));
  };
  EXPECT_THAT(mira(3), testing::ElementsAre("NEAR", "AHEAD"));
  EXPECT_THAT(mira(2), testing::IsEmpty());
}

TEST_F(MundoTest, TheGroundChangesAtOnceOrWhenEverybodyHasLeft) {
  Sector& suelo = *patio->GetSector(0);
  GestorCambiosSectores& cambios = mundo->cambiosSectores;
  cambios.ActivaFlags(suelo, Sector::kValla);
  EXPECT_TRUE(suelo.Es(Sector::kValla));
  cambios.AnadeCambioSector(suelo, &suelo, Sector::kSombra, Sector::kValla | Sector::kSombra);
  EXPECT_EQ(cambios.SectorEscape(suelo), &suelo);
  EXPECT_TRUE(suelo.Es(Sector::kValla));
  cambios.AplicaCambiosSector();
  EXPECT_TRUE(!suelo.Es(Sector::kValla) && suelo.Es(Sector::kSombra));
  EXPECT_EQ(cambios.SectorEscape(suelo), nullptr);
}

TEST_F(MundoTest, RegistersForgetTheDead) {
  Bicho &mina = Pon("MINE", ".VOLCOLISION ( Cilindro [ .RADIO 8 .ALTURA 4 ] )"), &puerta = Pon("DOOR");
  const Celda celda = patio->Rejilla().GetCuadricula().GetCelda({100, 200});
  for (int veces = 0; veces < 2; ++veces) {
    mundo->AnadeBichoARejilla(mina);
    mundo->AnadeProtegido(puerta);
    mundo->AnadeBichoEscenario(puerta);
  }
  EXPECT_EQ(patio->Rejilla().PorRadio(celda).size(), 1u);
  EXPECT_EQ(mundo->BichoEnSector(*patio->GetSector(0)), &puerta);
  for (Bicho* bicho : {&mina, &puerta}) mundo->EliminaBicho(*bicho);
  mundo->Actualiza();
  EXPECT_TRUE(patio->Rejilla().PorRadio(celda).empty() && mundo->Protegidos().empty());
  EXPECT_EQ(mundo->BichoEnSector(*patio->GetSector(0)), nullptr);
}
