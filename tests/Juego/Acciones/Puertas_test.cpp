// Doors that don't open by themselves.
#include "Juego/Acciones/EntornoAcciones.h"
#include "Juego/Bicho/DatosPuerta.h"

class PuertasCerradas : public EntornoAcciones {};

TEST_F(PuertasCerradas, WhoBreaksOneDownRunsOnThroughIt) {
  ASSERT_TRUE(Juega("ALMACEN", {{"( AUUsarEscala [ ] )", "( AUDerribarPuerta [ ] )"}}));
  Corre(2);
  Sobre(DERRIBAR_PUERTA, "COBERTIZO");
  HastaQueAcabe();
  EXPECT_TRUE(Quien("COBERTIZO").Datos<DatosPuerta>()->derribada);
  EXPECT_EQ(Quien().GetEscenario(), 1);
  EXPECT_FALSE(Quien().GetPuertaAsociada());
}
