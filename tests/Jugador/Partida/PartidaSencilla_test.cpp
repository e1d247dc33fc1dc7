#include "Base/utils/ParametrosGlobales.h"
#include "EntornoPartida.h"
#include "Mundo/Bicho/Bicho.h"

class PartidaSencilla : public EntornoPartida {
 protected:
  PartidaSencilla() {
    Pon("DATA/PARGLOBAL.DAT", "[ .DATOS_POR_NOMBRE ( ( GRABACARGASENCILLO INT 1 ) ) ]");
    parametros.Carga();
    parametrosGlobales = &parametros;
  }
  ~PartidaSencilla() override {
    Partida::Termina();
    parametrosGlobales = nullptr;
  }
  ParametrosGlobales parametros;
};

TEST_F(PartidaSencilla, StartsTheMissionAnewWithEverybodyWhereHeWas) {
  ASSERT_TRUE(Arranca(R"(.BICHOS ( [ .TOKEN UNO .POS [ .ESC YARD .XYZ ( 100 200 10 ) ] ]
                                   [ .TOKEN DOS .POS [ .ESC YARD .XYZ ( 300 200 10 ) ] ] ))"));
  Bicho* uno = mundo->BuscaBichoPorToken("UNO");
  uno->MueveA({{500, 600, 10}, uno->GetSector()}, 77);
  uno->vida = 42;
  mundo->EliminaBicho(*mundo->BuscaBichoPorToken("DOS"));
  partida->Actualiza(true);
  ASSERT_TRUE(partida->Graba("OUTPUT\\A.SAV"));

  ASSERT_TRUE(Partida::Carga("OUTPUT\\A.SAV"));
  EXPECT_EQ(partida->GetTick(), 0);
  partida->Actualiza(true);
  uno = mundo->BuscaBichoPorToken("UNO");
  EXPECT_EQ(uno->GetPosicion(), (Vector3{500, 600, 10}));
  EXPECT_EQ(uno->GetAngulo(), 77u);
  EXPECT_EQ(uno->vida, 42);
  EXPECT_EQ(mundo->BuscaBichoPorToken("DOS"), nullptr);

  std::string bytes = Lee("OUTPUT/A.SAV");
  bytes[bytes.size() / 2] ^= 1;
  Pon("OUTPUT/A.SAV", bytes);
  EXPECT_FALSE(Partida::Carga("OUTPUT\\A.SAV"));
  EXPECT_EQ(mundo->BuscaBichoPorToken("UNO"), uno);
}
