// The sample's own mission, played without a screen.
#include <gtest/gtest.h>

#include <filesystem>

#include "Base/utils/GestorNotacion.h"
#include "Base/utils/SistemaFicheros.h"
#include "Jugador/Partida/Partida.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Ordenes/ControlPersonajes.h"
#include "Mundo/Ordenes/Oyente.h"
#include "Mundo/Suelo/Escenario.h"
#include "comun/Carpetas.h"

class MisionMuestra : public testing::Test {
 protected:
  MisionMuestra() {
    std::filesystem::create_directories(salida);
    ficheros.Inicia(CarpetaMuestra(), salida.string() + "/");
    sistemaFicheros = &ficheros;
    gestorNotacion = &notacion;
  }
  ~MisionMuestra() override {
    Partida::Termina();
    std::filesystem::remove_all(salida);
    sistemaFicheros = nullptr;
    gestorNotacion = nullptr;
  }

  static uint32_t Corre(int ticks) {
    for (int i = 0; i < ticks; ++i) partida->Actualiza(true);
    return partida->GetSuma();
  }

 private:
  std::filesystem::path salida =
      std::filesystem::temp_directory_path() / ("brev-muestra-" + std::to_string(getpid()));
  SistemaFicheros ficheros;
  GestorNotacion notacion;
};

TEST_F(MisionMuestra, TheMissionRunsIsSavedAndGoesOn) {
  ASSERT_TRUE(Partida::Arranca({"IS", "IS"}));
  Escenario* patio = mundo->BuscaEscenarioPorNombre("exterior");
  ASSERT_TRUE(patio);
  const Bicho* brevane = mundo->BuscaBichoPorToken("brevane");
  ASSERT_TRUE(brevane);
  EXPECT_EQ(brevane->GetSector(), patio->GetSectorBajoPunto(brevane->GetPosicion()));
  const int salidaMision = patio->IndiceZona("SALIDA");
  EXPECT_FALSE(brevane->GetSector()->EnZona(salidaMision));
  EXPECT_TRUE(patio->GetSectorEnPunto({100, 500})->EnZona(salidaMision)) << "the house's room";

  Corre(40);
  ASSERT_TRUE(partida->Graba("OUTPUT\\IS.SAV"));
  const uint32_t despues = Corre(500);
  ASSERT_TRUE(Partida::Carga("OUTPUT\\IS.SAV"));
  EXPECT_EQ(Corre(500), despues);
}

// Near an enemy he walks warily.
TEST_F(MisionMuestra, AnOrderGivenRightAfterALoadGoesAsItWouldHaveGone) {
  ASSERT_TRUE(Partida::Arranca({"IS", "IS"}));
  const auto anda = [] {
    Bicho& brevane = *mundo->BuscaBichoPorToken("BREVANE");
    PosicionMundo meta = brevane.GetLugar();
    meta.punto.x += 30;
    partida->ordenes.Emite(brevane, {VerboOrden::VETE_A_PUNTO, false, 0, operandos::Punto{meta}});
    return Corre(3);
  };
  const Bicho& guardia = *mundo->BuscaBichoPorToken("GUARDIA1");
  PosicionMundo junto = guardia.GetLugar();
  junto.punto = junto.punto + Vector3{0, 60, 0};
  ASSERT_TRUE(mundo->BuscaBichoPorToken("BREVANE")->MueveA(junto, 0));
  Corre(2);
  ASSERT_TRUE(partida->Graba("OUTPUT\\IS.SAV"));
  const uint32_t despues = anda();
  ASSERT_TRUE(Partida::Carga("OUTPUT\\IS.SAV"));
  EXPECT_EQ(anda(), despues);
}

TEST_F(MisionMuestra, TheSquadTakesOrdersAloneAndInANetworkGame) {
  ControlPersonajes control;
  controlPersonajes = &control;
  std::vector<Orden> oidas;
  for (bool enRed : {false, true}) {
    control.enRed = enRed;
    ASSERT_TRUE(Partida::Arranca({"IS", "IS"}));
    Bicho& brevane = *mundo->BuscaBichoPorToken("BREVANE");
    ASSERT_TRUE(brevane.SetComportamiento(std::make_unique<Oyente>(oidas)));
    const PosicionMundo junto = mundo->BuscaBichoPorToken("GUARDIA1")->GetLugar();

    oidas.clear();
    partida->ordenes.Emite(brevane, {VerboOrden::VETE_A_PUNTO, true, 0, operandos::Punto{junto}});
    const auto lote = partida->ordenes.VaciaCola();
    EXPECT_EQ(lote.ordenes, enRed ? 1u : 0u);
    DespachadorOrdenes().Ejecuta(lote.bytes, lote.ordenes);

    ASSERT_EQ(oidas.size(), 1u);
    EXPECT_EQ(oidas[0].verbo, VerboOrden::VETE_A_PUNTO);
    EXPECT_TRUE(oidas[0].modificador);
    EXPECT_EQ(std::get<operandos::Punto>(oidas[0].operandos).punto, junto);
  }
  controlPersonajes = nullptr;
}
