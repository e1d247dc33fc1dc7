// Closed doors.
#include "Gente/Acciones/EntornoAcciones.h"
#include "Mundo/Bicho/DatosPuerta.h"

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

TEST_F(PuertasCerradas, AWalkLeadsThroughOneThatAnybodyCanOpenAndEndsBeforeALockedOne) {
  for (const bool cerrada : {false, true}) {
    const char* const llave = cerrada ? ".BLOQUEADA 1 .GROSOR 4" : ".GROSOR 4";
    ASSERT_TRUE(Juega("ALMACEN", {{".GROSOR 4", llave}}));
    Corre(2);
    VeA(142, 480);
    HastaQueAcabe();
    EXPECT_EQ(DistanciaA(Quien(), 142, 480) < 3, !cerrada);
    EXPECT_LT(DistanciaA(Quien(), 142, 480), 80) << "as near as he gets";
  }
}

TEST_F(PuertasCerradas, TheWayToADoorThatLeadsElsewhereMayLeadThroughAnother) {
  ASSERT_TRUE(Juega("ALMACEN"));
  Quien().MueveA(En(142, 480), 0);
  Corre(2);
  Sobre(USA_TRANSFER, "COBERTIZO");
  HastaQueAcabe();
  EXPECT_EQ(Quien().GetEscenario(), 1);
}

// On his way to a place, and to a thing.
TEST_F(PuertasCerradas, WhoFindsOneShutInHisFaceOpensIt) {
  ASSERT_TRUE(Juega("ALMACEN", {{"( AUGoTo [ ] )", "( AUGoTo [ ] ) ( AUCoger [ ] )"},
                                {"[ .TOKEN ESCALA", "MACRO BOTELLA X 142 Y 480 ENDMACRO [ .TOKEN ESCALA"}}));
  for (const bool aCoger : {false, true}) {
    SCOPED_TRACE(aCoger);
    Quien().MueveA(En(142, 380), 0);
    Quien("PUERTA_CASA").Mensaje(CodigoMensaje::ABRE_PUERTA);
    Corre(60);
    aCoger ? Sobre(COGE_BICHO, "BOTELLA") : VeA(142, 480);
    Hasta([] { return DistanciaA(Quien(), 142, 434) < 35; });
    Quien("PUERTA_CASA").Mensaje(CodigoMensaje::CIERRA_PUERTA);
    HastaQueAcabe();
    EXPECT_LT(DistanciaA(Quien(), 142, 480), aCoger ? 20 : 3);
  }
}

TEST_F(PuertasCerradas, WhoIsSentToWhereTheLeafWillStandGoesInAndStopsBesideIt) {
  ASSERT_TRUE(Juega("ALMACEN"));
  Corre(2);
  VeA(122, 455);
  HastaQueAcabe();
  EXPECT_LT(DistanciaA(Quien(), 122, 455), 12);
}

TEST_F(PuertasCerradas, WhoSetsOutWhileAGateIsStillBeingDrawnUpGoesThrough) {
  ASSERT_TRUE(Juega("PRESA"));
  Corre(2);
  Quien("PUENTE").MueveA(En(60, 650), 0);  // the guard behind it
  Quien().MueveA(En(280, 350), 0);
  Quien("CANCELA").Mensaje(CodigoMensaje::ENCENDER);
  Corre(5);
  VeA(360, 350);
  HastaQueAcabe();
  EXPECT_LT(DistanciaA(Quien(), 360, 350), 3);
}
