#include "Plataforma/Cuadros.h"

#include <gtest/gtest.h>

#include "Plataforma/Interior.h"
#include "Plataforma/Ventana.h"

using namespace plataforma;

TEST(Cuadros, WithoutADisplayTheAnswerIsTheSafeOne) {
  if (HayPantalla()) GTEST_SKIP() << "somebody would have to answer";
  const std::pair<Botones, Respuesta> casos[] = {{Botones::Aceptar, Respuesta::Aceptar},
                                                 {Botones::SiNo, Respuesta::No},
                                                 {Botones::ReintentarCancelar, Respuesta::Cancelar},
                                                 {Botones::AnularReintentarIgnorar, Respuesta::Anular}};
  testing::internal::CaptureStderr();
  for (const auto& [botones, respuesta] : casos)
    EXPECT_EQ(Cuadro("Falta 100%\xF1", "Aviso", botones, Icono::Error), respuesta);
  EXPECT_NE(testing::internal::GetCapturedStderr().find("Aviso: Falta 100%ñ"), std::string::npos);

  RespondeCuadros({Respuesta::Reintentar, Respuesta::Si});
  EXPECT_EQ(Cuadro("", "", Botones::ReintentarCancelar, Icono::Error), Respuesta::Reintentar);
  EXPECT_EQ(Cuadro("", "", Botones::SiNo, Icono::Pregunta), Respuesta::Si);
}

TEST(VentanaReal, ABoxEndsWhenTheSystemAsksTheProgramToEnd) {
  if (!HayPantalla()) GTEST_SKIP() << "no display";
  ASSERT_TRUE(CreaVentana("Prueba"));
  SDL_Event e{};
  e.type = SDL_QUIT;
  SDL_PushEvent(&e);
  EXPECT_EQ(Cuadro("?", "Prueba", Botones::SiNo, Icono::Pregunta), Respuesta::No);
  bool cierre = false;
  for (Aviso a; Siguiente(a);) cierre |= a.tipo == Suceso::Cierre;
  EXPECT_TRUE(cierre);
  DestruyeVentana();
}
