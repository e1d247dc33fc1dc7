#include "Mundo/Ordenes/ControlPersonajes.h"

#include <gtest/gtest.h>

TEST(ControlPersonajes, WhoPlaysAloneCommandsEveryone) {
  ControlPersonajes control;
  control.conexion = {.jugador = 7, .anfitrion = false};
  control.PonDueno("ESPIA", 9);
  EXPECT_TRUE(control.PuedoControlar("ESPIA"));
  EXPECT_TRUE(control.EsJugadorPrincipal());
  EXPECT_EQ(control.IdJugadorLocal(), 0);
}

TEST(ControlPersonajes, TogetherEachCommandsHisOwn) {
  ControlPersonajes control;
  control.enRed = true;
  control.conexion = {.jugador = 7, .anfitrion = false};
  control.EmpiezaCooperativa({9, 9, 7, 7, 9, 9, 9, 9, ControlPersonajes::kNadie, 9});
  EXPECT_TRUE(control.PuedoControlar("brevane"));
  EXPECT_FALSE(control.PuedoControlar("ESPIA"));
  EXPECT_FALSE(control.PuedoControlar("CANELO"));
  EXPECT_TRUE(control.PuedoControlar("GUARD_3"));
  EXPECT_EQ(control.GetDueno("GUARD_3"), ControlPersonajes::kNadie);
  EXPECT_FALSE(control.EsJugadorPrincipal());

  control.PonDueno("Canelo", 7);
  EXPECT_TRUE(control.PuedoControlar("CANELO"));

  control.EmpiezaVersus(1, 0);
  EXPECT_TRUE(control.PuedoControlar("ESPIA")) << "the sides decide, not the owners of an earlier game";
  EXPECT_TRUE(control.BandoUno());

  control.Limpia();
  EXPECT_TRUE(control.PuedoControlar("ESPIA"));
  EXPECT_EQ(control.GetDueno("ESPIA"), 9);
}
