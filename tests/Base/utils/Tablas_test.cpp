// The tables that text files hold: tuning parameters, the player's texts, the developer's variables.
#include <gmock/gmock.h>

#include "Base/Plataforma/Cuadros.h"
#include "Base/Plataforma/Texto.h"
#include "Base/utils/FicheroVariables.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Base/utils/TablaCadenas.h"
#include "comun/Entorno.h"

using testing::HasSubstr;

class Tablas : public Entorno {};

TEST_F(Tablas, GlobalParameters) {
  Pon("DATA/PARGLOBAL.DAT", R"([ .RED [ .TICKS_COLCHON_RED_REMOTA 3 ] .COMPOR [ .ACUBIERTO 1 ]
      .TICKS_ARMAMENTO [ .RIFLE_NUM_TICKS_RECARGANDO 5 .RIFLE_NUM_TICKS_PREPARANDO_APUNTAR_T_MEDIO 8 ]
      .SONIDOS_LOGICOS [ .INFO_RADIO ( ( RAD1 7 ) ( RAD 8 ) ( RADIO 9 ) ( a ) ) ]
      .DATOS_POR_NOMBRE ( ( tiempo INT 12 ) ( TIEMPO FLOAT 1.5 ) ( ) ( vida float 2.5 ) ( texto STR "a b" )
        ( si BOOL 1 ) ( raro QUE 5 ) ) ])");
  ParametrosGlobales p;
  p.Carga();
  EXPECT_EQ(p.ticksColchonRedRemota, 3);
  EXPECT_TRUE(p.acubierto);
  EXPECT_EQ(p.rifle.recarga, 5);
  EXPECT_EQ(p.rifle.apuntar, (std::array{0, 8, 0}));
  ASSERT_EQ(p.infoRadio.size(), 4u);
  EXPECT_EQ(p.infoRadio[0].id, Id4("RAD1"));
  EXPECT_EQ(p.infoRadio[1].id, Id4("____"));
  EXPECT_EQ(p.infoRadio[2].valor, 9);
  EXPECT_EQ(p.infoRadio[3].id, 0u);

  EXPECT_EQ(p.IndiceDato("TIEMPO"), 0);
  EXPECT_EQ(p.Dato("TIEMPO").ComoEntero(), 12);
  EXPECT_EQ(p.IndiceDato("VIDA"), 3);
  EXPECT_EQ(p.Dato(3).ComoReal(), 2.5f);
  EXPECT_EQ(p.Dato(3).ComoEntero(), 2);
  EXPECT_EQ(p.Dato("texto").texto, "a b");
  EXPECT_TRUE(p.Dato("si").ComoBool());
  EXPECT_EQ(p.Dato("raro").ComoEntero(), 0);
  for (const char* nombre : {"nada", ""}) EXPECT_EQ(p.IndiceDato(nombre), -1);
  EXPECT_EQ(p.Dato(-1).ComoReal(), 0);
  EXPECT_EQ(p.Dato(99).texto, "");

  std::filesystem::remove(carpeta / "DATA/PARGLOBAL.DAT");
  testing::internal::CaptureStderr();
  p.Carga();
  EXPECT_THAT(testing::internal::GetCapturedStderr(), HasSubstr("PARGLOBAL.DAT is missing"));
  EXPECT_EQ(p.rifle.recarga, 0);
  EXPECT_EQ(p.IndiceDato("TIEMPO"), -1);
}

TEST_F(Tablas, TextsOfThePlayer) {
  Pon("DATA/STR/GLOBAL.STR",
      "ICD1 Insert the disc   \r\n\r\nABC\r\nVAC1\r\nICD1 again\nPEGAtexto\nCOME one   # "
      "comment\r\nUNO1\nDOS2 two\rTAB1 a\t \r\n" +
          std::string("LARG ") + std::string(300, 'x'));
  TablaCadenas t;
  ASSERT_TRUE(t.Carga("DATA\\STR\\GLOBAL.STR"));
  const std::pair<const char*, std::string> casos[] = {{"ICD1", "Insert the disc"},
                                                       {"VAC1", ""},
                                                       {"PEGA", "exto"},
                                                       {"COME", "one   "},
                                                       {"UNO1", ""},
                                                       {"DOS2", "two"},
                                                       {"TAB1", "a\t"},
                                                       {"LARG", std::string(255, 'x')},
                                                       {"ABC", " "},
                                                       {"", " "}};
  for (const auto& [id, texto] : casos) EXPECT_EQ(t.GetTextoPorClave(id), texto) << id;
  EXPECT_TRUE(t.Tiene(IdTextoDe("VAC1")));
  EXPECT_FALSE(t.Tiene(IdTextoDe("ABC")));
  // In the game's code, and as editors write it, of which some begin with a mark.
  for (const char* fichero : {"SENO Se\xF1or", "SENO Se\xC3\xB1or", "\xEF\xBB\xBFSENO Se\xC3\xB1or",
                              "OTRO Se\xF1or\nSENO Se\xC3\xB1or"}) {
    Pon("DATA/STR/OTRA.STR", fichero);
    ASSERT_TRUE(t.Carga("DATA\\STR\\OTRA.STR"));
    EXPECT_EQ(t.GetTextoPorClave("SENO"), "Se\xF1or");
  }
  // A word before a quotation mark may look like UTF-8, but of letters that the game doesn't have.
  Pon("DATA/STR/OTRA.STR", "SENO Se\xF1or\nCAFE CAF\xC9\xBB\nIRAL Caf\u00e9 \u2192 bar");
  ASSERT_TRUE(t.Carga("DATA\\STR\\OTRA.STR"));
  EXPECT_EQ(t.GetTextoPorClave("CAFE"), "CAF\xC9\xBB");
  EXPECT_EQ(t.GetTextoPorClave("IRAL"), "Caf\xE9 ? bar");
  // A short oriental word may look like UTF-8, but not the file that it stands in.
  plataforma::PonTextoOriental(true);
  Pon("DATA/STR/OTRA.STR", "SENO \xD0\xA1\nOTRO \xD6\xD0");
  ASSERT_TRUE(t.Carga("DATA\\STR\\OTRA.STR"));
  EXPECT_EQ(t.GetTextoPorClave("SENO"), "\xD0\xA1");
  plataforma::PonTextoOriental(false);
  EXPECT_FALSE(t.Carga("DATA\\STR\\NADA.STR"));
  EXPECT_EQ(t.GetTextoPorClave("ICD1"), " ");
}

TEST_F(Tablas, Variables) {
  const std::string largo(60, 'n');
  Pon("DATA/VAR.DAT",
      "# comment\r\nint  Edad 5 -1 10\r\nFLOAT Peso 1.239 0 -12345678901\r\nBool Si TRUE\r\nbool No yes\r\n"
      "Cadena A   dos  palabras\r\nint " +
          largo + " 123456789012\r\ncadena " + largo + "x fin\r\nINT\r\n");
  FicheroVariables v;
  v.Carga("DATA\\VAR.DAT");
  for (int vuelta = 0; vuelta < 2; ++vuelta) {
    EXPECT_EQ(v.GetEntero("EDAD"), 5);
    EXPECT_EQ(v.GetReal("peso"), vuelta ? 1.24f : 1.239f);
    EXPECT_TRUE(v.GetBool("si"));
    EXPECT_FALSE(v.GetBool("no"));
    EXPECT_EQ(*v.GetCadena("a"), "dos  palabras");
    EXPECT_EQ(v.GetCadena("edad"), nullptr);
    EXPECT_EQ(v.GetEntero(largo), -1097262572);
    EXPECT_EQ(*v.GetCadena(largo + "x"), "fin");
    EXPECT_EQ(v.GetEntero("nada"), -1);
    EXPECT_EQ(v.Variables().size(), 7u);
    ASSERT_TRUE(v.Escribe());
    v.Carga("DATA\\VAR.DAT");
  }
  EXPECT_THAT(
      Lee("DATA/VAR.DAT"),
      HasSubstr(
          "-\r\n"
          "int        Edad                                                     5          -1          10\r\n"
          "float      Peso                                                  1.24        0.00 "
          "-12345678848.00\r\n"
          "bool       Si                                                    true\r\n"));
  EXPECT_EQ(VariableEntero("edad"), 0) << "there is no table of the game's";
}

TEST_F(Tablas, VariablesSayWhenTheyCannotBeSaved) {
  Pon("DATA/VAR.DAT", "int A 1 0 2\r\n");
  FicheroVariables v;
  v.Carga("DATA\\VAR.DAT");
  std::filesystem::permissions(carpeta / "DATA/VAR.DAT", std::filesystem::perms::owner_read);
  v.BuscaVariable("a")->valor = 2;
  plataforma::RespondeCuadros({plataforma::Respuesta::Aceptar});
  EXPECT_FALSE(v.Escribe());
  EXPECT_EQ(Lee("DATA/VAR.DAT"), "int A 1 0 2\r\n");
  EXPECT_EQ(v.GetEntero("A"), 2);
}
