// Every mission of the sample, left to itself.
#include "EntornoInterfaz.h"
#include "Juego/Perfiles/GestorPerfiles.h"
#include "Juego/Perfiles/ListaMisiones.h"

using MisionesMuestra = EntornoInterfaz;

TEST_F(MisionesMuestra, EachStartsWithoutAComplaintAndGoesOnTheSameAfterALoad) {
  const auto sumaTras = [](int ticks) {
    while (ticks-- > 0) partida->Actualiza(true);
    return partida->GetSuma();
  };
  ASSERT_TRUE(Arranca());
  ASSERT_GT(gestorPerfiles->Misiones().Numero(), 1);
  for (const FichaMision& ficha : gestorPerfiles->Misiones().Fichas()) {
    SCOPED_TRACE(ficha.mision.nombre);
    testing::internal::CaptureStderr();
    const bool arranca = Partida::Arranca(ficha.mision);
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
}
