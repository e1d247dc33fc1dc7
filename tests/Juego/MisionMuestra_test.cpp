// The sample's own mission, played without a screen.
#include <gtest/gtest.h>

#include <filesystem>

#include "Juego/Bicho.h"
#include "Juego/Escenario.h"
#include "Juego/Partida.h"
#include "utils/GestorNotacion.h"
#include "utils/SistemaFicheros.h"

class MisionMuestra : public testing::Test {
 protected:
  MisionMuestra() {
    std::filesystem::create_directories(salida);
    ficheros.Inicia(CARPETA_MUESTRA, salida.string() + "/");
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
