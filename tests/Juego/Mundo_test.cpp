#include "Juego/Mundo.h"

#include <gmock/gmock.h>

#include "EntornoMundo.h"
#include "Juego/Ente.h"

using MundoTest = EntornoMundo;

namespace {
std::vector<std::string> Nombres(const ConjuntoDiferido<Bicho>& conjunto) {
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
  EXPECT_FALSE(Carga(".BANDO ALIADO .COMPORTAMIENTO ( ComporPuerta [ ] )"));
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
