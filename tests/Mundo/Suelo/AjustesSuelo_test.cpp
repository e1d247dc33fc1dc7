#include "Mundo/Suelo/AjustesSuelo.h"

#include <gtest/gtest.h>

#include "Mundo/Suelo/RejillaSectores.h"
#include "comun/Entorno.h"
#include "comun/Suelos.h"

namespace {

class AjustesSuelo : public Entorno {
 protected:
  AjustesSuelo() {
    EscritorSEC::Suelo rio = Losa(0, 0, 100, 100, 5), orilla = Losa(100, 0, 200, 100, 5);
    rio.suelo = TipoSuelo::Agua;
    orilla.suelo = TipoSuelo::Orilla;
    rio.zonas = {0};
    suelo = HazEscenario("TOWN", {rio, orilla, Losa(200, 0, 300, 100, 7)}, {"RIVER"});
  }
  void Lee(const std::string& claves) {
    LeeAjustesSuelo(notacion.LeeTexto("[ " + claves + " ]")->Raiz(), *suelo);
  }

  std::unique_ptr<Escenario> suelo;
};

TEST_F(AjustesSuelo, WaterFlowsWhereTheMissionSays) {
  Lee(R"(.CORRIENTES [
      .ZONAS ( [ .ZONA RIVER .CORRIENTE ( DESDE_PUNTO [ .XYZ ( 50 0 0 ) .VEL 2.9 ] ) ] )
      .LINEAS ( [ .P0 ( 0 500 ) .P1 ( 9 500 ) .VEL 3 ] [ .P0 ( 150 0 ) .P1 ( 150 -9 ) .VEL 1 ] ) ])");
  const auto corriente = [&](Punto2 p) { return suelo->GetSectorEnPunto(p)->corriente; };
  EXPECT_EQ(corriente({50, 50}), 2 << 6 | 16) << "up";
  EXPECT_EQ(corriente({150, 50}), 1 << 6 | 48) << "down, by the nearer line";
  EXPECT_EQ(corriente({250, 50}), 0) << "no water";
}

TEST_F(AjustesSuelo, MoversSlideAlongLines) {
  Lee(R"(.LINEAS_DE_ROCE ( [ .POS0 ( 10 10 5 ) .POS1 ( 30 10 5 ) .GIRO_PERMITIDO ANTICLOCK ]
                           [ .POS0 ( 270 10 7 ) .POS1 ( 290 10 7 ) .GIRO_PERMITIDO clock ] ))");
  for (const auto& [x, giro] :
       {std::pair(30.0f, LineaRoce::Giro::Antihorario), {290.0f, LineaRoce::Giro::Ambos}}) {
    const auto lineas = suelo->RejillaDeSectores().LineasEnCuadrado({x, 10}, 1);
    ASSERT_EQ(lineas.size(), 1u);
    EXPECT_EQ(lineas[0]->hasta.x, x);
    EXPECT_EQ(lineas[0]->giro, giro);
  }
}

}  // namespace
