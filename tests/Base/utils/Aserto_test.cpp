#include "Base/utils/Aserto.h"

#include <gtest/gtest.h>

#include "Base/Plataforma/Cuadros.h"

using plataforma::Respuesta;

TEST(Aserto, GoesOnOrEndsAsThePersonChooses) {
  static int avisos = 0;
  aserto::PonAntesDelCuadro([] { ++avisos; });
  plataforma::RespondeCuadros({Respuesta::Ignorar, Respuesta::Reintentar});
  const int uno = 1;
  ASERTO(uno == 1);
  EXPECT_EQ(avisos, 0);
  ASERTO(uno == 2);
  ASERTO(uno == 2, "one isn't two");
  EXPECT_EQ(avisos, 2);
  aserto::PonAntesDelCuadro(nullptr);

  EXPECT_EXIT(ASERTO(uno == 2), testing::ExitedWithCode(3), "uno == 2");
  EXPECT_EXIT(aserto::Fatal("no memory"), testing::ExitedWithCode(3), "no memory");
}
