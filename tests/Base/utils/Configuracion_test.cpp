#include "Base/utils/Configuracion.h"

#include <gmock/gmock.h>

#include "Base/Plataforma/Texto.h"
#include "Base/utils/ConfiguracionFuentes.h"
#include "comun/Entorno.h"

using testing::HasSubstr;
using testing::Not;

class Ajustes : public Entorno {
 protected:
  Ajustes() { configuracion = &c; }
  ~Ajustes() override { configuracion = nullptr; }

  static constexpr const char* kFichero = "OUTPUT/BREV2.CFG";
  Configuracion c;
};

TEST_F(Ajustes, AMissingFileIsWrittenWithTheDefaults) {
  c.Inicia();
  const std::string escrito = Lee(kFichero);
  EXPECT_THAT(escrito, testing::StartsWith("[\r\n"
                                           "  .MORDAV\r\n"
                                           "  [\r\n"
                                           "    .CARAS3D 1\r\n"
                                           "    .EFECTOS_ATMOSFERICOS 1\r\n"
                                           "    .ZOOM_GUAI 1\r\n"
                                           "    .FRAMEADO_ADAPTATIVO 1\r\n"
                                           "    .NIVEL 2\r\n"
                                           "    .QUITA_PINTADO_BICHOS_ADAPTATIVO 0\r\n"
                                           "  ]\r\n"
                                           "  .INFORED\r\n"
                                           "  [\r\n"
                                           "    .VOLCADO\r\n"
                                           "    [\r\n"));
  EXPECT_THAT(escrito, HasSubstr("      .LIMITAR_A_ITEM -\r\n"
                                 "      .BICHOS_ADICIONALES\r\n"
                                 "      (\r\n"
                                 "      )\r\n"
                                 "    ]\r\n"));
  EXPECT_THAT(escrito, HasSubstr("    .VOLGENERAL 1.000000\r\n"));
  EXPECT_THAT(escrito, HasSubstr("  .ROLLING_EN_VENTANA 1\r\n"));
  EXPECT_THAT(escrito, Not(HasSubstr("ESPECIAL")));
  EXPECT_THAT(escrito, testing::EndsWith("  .ZOOMOUT_ATAJOESCENARIOS 2\r\n"
                                         "  .ULTIMAS_POS_POR_MISION\r\n"
                                         "  (\r\n"
                                         "  )\r\n"
                                         "]\r\n"));
}

TEST_F(Ajustes, SettingsSurviveARestart) {
  c.Inicia();
  c.SetNivel(1);
  c.volGeneral = 0.25f;
  c.especial = true;
  c.limitarAItem = "";
  c.bichosAdicionales = {"PERRO", "dos palabras", ".punto"};
  c.escritorioFormatoLibre = {1, -2, 3, 4};
  c.rollingDemo = {{"", true, false}, {"A B.ROL", false, true}};
  c.numRollingInicialEnDemo = 1;
  c.SetLineaMision("una misión con un nombre de más de treinta y una letras", 7);
  c.GuardaPosicionMision("TU01", {"El patio", {1234.9f, -5.5f, 0}, 2, 90.7f, 1.5f});
  c.Termina();

  Configuracion otra;
  otra.Inicia();
  EXPECT_EQ(otra.nivel, 1);
  EXPECT_FALSE(otra.zoomGuai);
  EXPECT_TRUE(otra.caras3D);
  EXPECT_EQ(otra.volGeneral, 0.25f);
  EXPECT_TRUE(otra.especial);
  EXPECT_EQ(otra.limitarAItem, "");
  EXPECT_EQ(otra.bichosAdicionales, c.bichosAdicionales);
  EXPECT_EQ(otra.escritorioFormatoLibre, c.escritorioFormatoLibre);
  EXPECT_EQ(otra.rollingDemo->at(0).fichero, "");
  EXPECT_EQ(otra.rollingDemo->at(1).fichero, "A B.ROL");
  EXPECT_TRUE(otra.rollingDemo->at(1).conCursor);
  EXPECT_EQ(otra.GetRollingInicial(), 1);
  EXPECT_EQ(otra.GetLineaMision("UNA misión con un nombre de más de treinta y una letras"), 7);
  const auto* vista = otra.GetVistaMision("tu01");
  ASSERT_TRUE(vista);
  EXPECT_EQ(vista->escenario, "El patio");
  EXPECT_EQ(vista->punto, (Vector3{1234, -5, 0}));
  EXPECT_EQ(vista->grados, 90);
  EXPECT_EQ(vista->zoom, 1.5f);
  EXPECT_EQ(otra.GetVistaMision("TU02"), nullptr);
  EXPECT_FALSE(otra.cambiada);
}

TEST_F(Ajustes, ValuesOfTheFileAreBroughtIntoRange) {
  Pon(kFichero, R"([ .MODOVIDEO 7 .NUMENTRADASCACHE 500 .MEGACACHE -5 .TIPOCPU 4 .MORDAV [ .NIVEL 9 ]
      .INFORED [ .VOLCADO [ .VOLCADO 1 ] ] .ESCRITORIO_FORMATO_LIBRE ( 1 2 3 )
      .ROLLINGDEMO ( [ .FILE a ] ) .NUM_ROLLING_INICIAL_EN_DEMO -3
      .ULTIMAS_POS_POR_MISION ( [ .MIS a .ESC b .XYZ ( 1 2 3 ) .LINEA 4 ] [ .LINEA 5 ] 6 ) ])");
  c.Inicia();
  EXPECT_EQ(c.GetResolucion(), (PuntoEntero2{1280, 1024}));
  EXPECT_EQ(c.numEntradasCache, 200);
  EXPECT_EQ(c.megaCache, 0);
  EXPECT_EQ(c.claseCpu, 3);
  EXPECT_EQ(c.nivel, 2);
  EXPECT_FALSE(c.volcado);
  EXPECT_TRUE(c.usarComprobacionCrc);
  EXPECT_FALSE(c.rollingEnVentana);
  EXPECT_FALSE(c.escritorioFormatoLibre);
  EXPECT_EQ(c.GetRollingInicial(), 0);
  EXPECT_EQ(c.GetLineaMision("a"), 4);
  EXPECT_EQ(c.GetVistaMision("a"), nullptr);
  EXPECT_FALSE(c.ConoceMision(""));
  c.Escribe();
  EXPECT_THAT(Lee(kFichero), HasSubstr(".TIPOCPU 4\r\n"));
  Pon(kFichero, "[ .TIPOCPU 3 ]");
  c.Inicia();
  EXPECT_EQ(c.claseCpu, 0);
}

TEST_F(Ajustes, AFileThatDoesNotReadIsKept) {
  for (const char* malo : {"[ .CACHE 0", "( 1 2 )"}) {
    Pon(kFichero, malo);
    testing::internal::CaptureStderr();
    c.Inicia();
    EXPECT_THAT(testing::internal::GetCapturedStderr(), HasSubstr("BREV2.CFG"));
    EXPECT_TRUE(c.cache);
    EXPECT_THAT(Lee(kFichero), testing::StartsWith("[\r\n"));
    bool guardado = false;
    for (const auto& f : std::filesystem::directory_iterator(carpeta / "OUTPUT"))
      guardado |= Lee("OUTPUT/" + f.path().filename().string()) == malo;
    EXPECT_TRUE(guardado);
  }
}

TEST_F(Ajustes, AFailedWriteIsReportedAndTriedAgain) {
  c.Inicia();
  ficheros.EsperaEscritos();
  std::filesystem::remove_all(carpeta / "OUTPUT");
  Pon("OUTPUT", "a file where the folder should be");
  testing::internal::CaptureStderr();
  c.SetModoVideo(2);
  EXPECT_EQ(ficheros.EsperaEscritos().size(), 1u);
  EXPECT_THAT(testing::internal::GetCapturedStderr(), HasSubstr("BREV2.CFG: the file can't be written"));
  std::filesystem::remove(carpeta / "OUTPUT");
  c.Termina();
  EXPECT_THAT(Lee(kFichero), HasSubstr(".MODOVIDEO 2"));
}

TEST_F(Ajustes, FontsKnowTheOrientalBlank) {
  ConfiguracionFuentes fuentes;
  Pon("DATA/FONTS/FONT.CFG", "[ .IDIOMAORIENTAL 1 .ESPACIOIDEOGRAFICOHIGHT 161 .ESPACIOIDEOGRAFICOLOW 162 ]");
  fuentes.Inicia();
  EXPECT_TRUE(fuentes.idiomaOriental);
  EXPECT_TRUE(plataforma::TextoOriental());
  EXPECT_EQ(fuentes.espacioIdeograficoAlto, 161);
  EXPECT_EQ(fuentes.espacioIdeograficoBajo, 162);
  std::filesystem::remove(carpeta / "DATA/FONTS/FONT.CFG");
  fuentes.Inicia();
  EXPECT_FALSE(fuentes.idiomaOriental);
  EXPECT_FALSE(plataforma::TextoOriental());
}
