#include "Base/utils/LineaOrdenes.h"

#include <gtest/gtest.h>

TEST(LineaOrdenes, NamesAndValues) {
  const struct {
    std::string_view texto, nombre, palabra;
    bool existe = true;
  } casos[] = {
      {"-Em MIS.LST -warp  M01  ", "em", "MIS.LST"},
      {"-Em MIS.LST -warp  M01  ", "Warp", "M01"},
      {"-Warp IS PATIO", "Warp", "IS"},
      {"-a-b", "A", "b"},
      {"--Warp IS", "-Warp", "IS"},
      {"-ip my-host-2 -host", "ip", "my-host-2"},
      {"-ip my-host-2 -host", "host", ""},
      {"-ip my-host-2", "host", "", false},
      {"x -NoDraw", "NoDraw", ""},
      {"-Warp A -Warp B", "Warp", "A"},
      {"Warp A", "Warp", "", false},
      {"", "", "", false},
  };
  for (const auto& caso : casos) {
    SCOPED_TRACE(caso.texto);
    const LineaOrdenes linea(caso.texto);
    EXPECT_EQ(linea.Existe(caso.nombre), caso.existe);
    EXPECT_EQ(linea.Palabra(caso.nombre), caso.palabra);
  }
  EXPECT_EQ(LineaOrdenes("-playername  Big Joe -host").Valor("playername"), "Big Joe");
  const char* const argumentos[] = {"/opt/my-game -x/brevantos2", "-Rolling", "A\u00d1O.ROL"};
  const LineaOrdenes linea(3, argumentos);
  EXPECT_FALSE(linea.Existe("x/brevantos2"));
  EXPECT_EQ(linea.Palabra("Rolling"), "A\xd1O.ROL");  // in the game's own code
}
