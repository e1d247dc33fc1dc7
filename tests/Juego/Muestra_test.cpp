// The sample's yard, as the map tool makes it.
#include "comun/Entorno.h"
#include "comun/Suelos.h"

TEST(Muestra, TheYardLeadsFromItsGateIntoTheHouse) {
  SistemaFicheros ficheros;
  ASSERT_TRUE(ficheros.Inicia(CARPETA_MUESTRA));
  sistemaFicheros = &ficheros;
  const auto patio = CargaEscenario("DATA\\MISIONES\\IS\\PATIO.SEC");
  sistemaFicheros = nullptr;
  ASSERT_TRUE(patio);
  EXPECT_EQ(patio->nombre, "EXTERIOR");

  Sector *fuera = patio->GetSectorEnPunto({820, 270}), *umbral = patio->GetSectorEnPunto({142, 434}),
         *cuarto = patio->GetSectorEnPunto({142, 500});
  ASSERT_TRUE(fuera && umbral && cuarto);
  EXPECT_TRUE(fuera->EnZona(patio->IndiceZona("PORTON")));
  EXPECT_TRUE(cuarto->EnZona(patio->IndiceZona("SALIDA")));
  // Along the way, then through the door.
  EXPECT_EQ(patio->GetSectorAlFinalDeSegmento({820, 270}, {142, 270}, fuera),
            patio->GetSectorEnPunto({142, 270}));
  EXPECT_EQ(patio->GetSectorAlFinalDeSegmento({142, 270}, {142, 500}, patio->GetSectorEnPunto({142, 270})),
            cuarto);
  EXPECT_EQ(umbral->GetAltura({142, 434}), 0);
  EXPECT_EQ(patio->GetSectorEnPunto({100, 434})->GetAltura({100, 434}), 56);  // the wall beside it
}
