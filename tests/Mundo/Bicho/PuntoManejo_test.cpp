#include "Mundo/Bicho/PuntoManejo.h"

#include "Base/utils/FlujoMemoria.h"
#include "comun/Entorno.h"

using PuntoManejoTest = Entorno;

TEST_F(PuntoManejoTest, EachTypeReadsWhatItNeeds) {
  struct Caso {
    std::string_view definicion;
    bool bien;
  };
  const Caso casos[] = {
      {"[ .TIPO APROXIMACION ]", true},
      {"[ .TIPO aproximacion ]", false},
      {"[ ]", false},
      {"[ .TIPO SOLIDO_SIMPLE_CON_ALTURA .ALTURA_Z 3 ]", true},
      {"[ .TIPO SOLIDO_SIMPLE_CON_ALTURA ]", false},
      {"[ .TIPO SOLIDO_SIMPLE_ASEGURA_LLEGADA_CON_ANGULO ]", false},
      {"[ .TIPO ZODIAC .PUNTOS ( [ .POS ( 1 2 3 ) ] ) ]", true},
      {"[ .TIPO ZODIAC .PUNTOS ( ) ]", false},
      {"[ .TIPO ASCENSOR .POS_ABAJO ( 1 2 3 ) .POS_ARRIBA ( 1 2 9 ) ]", true},
      {"[ .TIPO ASCENSOR .POS_ABAJO ( 1 2 3 ) ]", false},
      {"[ .TIPO ESCONDITE ]", true},
  };
  for (const Caso& caso : casos) {
    const auto arbol = notacion.LeeTexto(caso.definicion);
    EXPECT_EQ(PuntoManejo().Lee(arbol->Raiz()), caso.bien) << caso.definicion;
  }

  const auto arbol =
      notacion.LeeTexto("[ .TIPO PRECONFIGURADO .PUNTOS ( [ .POS ( 1 2 3 ) .ASIENTO 4 ] [ .POS ( 1 ) ] ) ]");
  PuntoManejo manejo;
  ASSERT_TRUE(manejo.Lee(arbol->Raiz()));
  ASSERT_EQ(manejo.puntos.size(), 2u);
  EXPECT_EQ(manejo.puntos[0].posicion, (Vector3{1, 2, 3}));
  EXPECT_EQ(manejo.puntos[0].asiento, 0) << "only vehicles have seats";
  EXPECT_EQ(manejo.puntos[1].posicion, Vector3());
}
