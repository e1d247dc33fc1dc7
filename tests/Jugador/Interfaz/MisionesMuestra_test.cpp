// Every mission of the sample, left to itself.
#include <filesystem>

#include "EntornoInterfaz.h"
#include "comun/Carpetas.h"

using MisionesMuestra = EntornoInterfaz;

TEST_F(MisionesMuestra, EachStartsWithoutAComplaintAndGoesOnTheSameAfterALoad) {
  const auto sumaTras = [](int ticks) {
    while (ticks-- > 0) partida->Actualiza(true);
    return partida->GetSuma();
  };
  ASSERT_TRUE(Arranca());
  int cuantas = 0;
  for (const auto& fichero : std::filesystem::directory_iterator(CarpetaMuestra() + "DATA/MISIONES/IS")) {
    if (fichero.path().extension() != ".MIS") continue;
    ++cuantas;
    const NombreMision mision{fichero.path().stem().string(), "IS"};
    SCOPED_TRACE(mision.nombre);
    testing::internal::CaptureStderr();
    const bool arranca = Partida::Arranca(mision);
    EXPECT_TRUE(arranca);
    if (arranca) {
      const uint32_t antes = sumaTras(137);
      EXPECT_TRUE(partida->Graba("OUTPUT\\T.SAV"));
      const uint32_t despues = sumaTras(500);
      EXPECT_TRUE(Partida::Carga("OUTPUT\\T.SAV"));
      EXPECT_EQ(sumaTras(0), antes);
      EXPECT_EQ(sumaTras(500), despues);
    }
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
  }
  EXPECT_GT(cuantas, 1);
}
