#include "Base/Plataforma/Cuadros.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "Base/Plataforma/Interior.h"
#include "Base/Plataforma/SelectorFichero.h"
#include "Base/Plataforma/Ventana.h"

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

TEST(Cuadros, AFileChooserWalksTheFoldersAndAnswersWhatExists) {
  namespace fs = std::filesystem;
  const fs::path raiz = fs::temp_directory_path() / ("brev-elige-" + std::to_string(getpid()));
  fs::create_directories(raiz / "OUTPUT/CAPTURAS");
  std::ofstream(raiz / "OUTPUT/A.ROL") << "x";
  const std::string salida = raiz.string() + "/OUTPUT/";
  using Nombres = std::vector<std::string>;

  SelectorFichero fichero(raiz.string() + "\\OUTPUT\\CAPTURAS\\GONE\\B.ROL", false);  // what is there of it
  EXPECT_EQ(fichero.Carpeta(), salida + "CAPTURAS/");
  EXPECT_EQ(fichero.Elegido(), std::nullopt);
  fichero.Entra("..");
  EXPECT_EQ(fichero.Carpetas(), (Nombres{"..", "CAPTURAS"}));
  EXPECT_EQ(fichero.Ficheros(), Nombres{"A.ROL"});
  EXPECT_EQ(fichero.Elegido(), std::nullopt);
  fichero.nombre = "A.ROL";
  EXPECT_EQ(fichero.Elegido(), salida + "A.ROL");

  SelectorFichero carpeta(raiz.string() + "/OUTPUT", true);
  EXPECT_TRUE(carpeta.Ficheros().empty());
  carpeta.Entra("CAPTURAS");
  EXPECT_EQ(carpeta.Elegido(), salida + "CAPTURAS/");
  fs::remove_all(raiz);
}

TEST(VentanaReal, ABoxEndsWhenTheSystemAsksTheProgramToEnd) {
  if (!HayPantalla()) GTEST_SKIP() << "no display";
  ASSERT_TRUE(CreaVentana("Prueba"));
  SDL_Event e{};
  e.type = SDL_QUIT;
  SDL_PushEvent(&e);
  EXPECT_EQ(Cuadro("?", "Prueba", Botones::SiNo, Icono::Pregunta), Respuesta::No);
  SDL_PushEvent(&e);
  EXPECT_EQ(Elige("Prueba", "/", true), std::nullopt);
  bool cierre = false;
  for (Aviso a; Siguiente(a);) cierre |= a.tipo == Suceso::Cierre;
  EXPECT_TRUE(cierre);
  DestruyeVentana();
}
