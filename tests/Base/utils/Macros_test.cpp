// Macro calls inside the text notation.
#include <gmock/gmock.h>

#include "Base/utils/AlmacenMacros.h"
#include "comun/Entorno.h"

using testing::HasSubstr;

class Macros : public Entorno {
 protected:
  void PonMacro(const std::string& nombre, std::string_view texto) {
    Pon("DATA/MACROS/" + nombre + ".MAC", texto);
  }

  // The expanded tree as text, or the report.
  std::string Lee(std::string_view texto, AlmacenMacros* almacen = nullptr) {
    testing::internal::CaptureStderr();
    const auto arbol = notacion.LeeTexto(texto, almacen);
    std::string vuelta = testing::internal::GetCapturedStderr();
    if (arbol) arbol->Raiz().EscribeTexto(vuelta);
    return vuelta;
  }
};

TEST_F(Macros, FillParametersIntoTheBody) {
  PonMacro("CAJA",
           "# comment --- with dashes\r\n"
           "\r\n"
           "\tword IGNORED\r\n"
           "word NOMBRE\r\n"
           "word VIDA 100\r\n"
           "word * NOTA\r\n"
           "word * OTRA un *dos\r\n"
           "---\r\n"
           "( $nombre $VIDA [ .nota $NOTA*/* .otra ( $OTRA ) ] ) the rest is ignored");
  PonMacro("MISMALINEA", "word A --- [ .a $A ] ");
  const struct {
    const char *texto, *vuelta;
  } casos[] = {
      {"MACRO CAJA NOMBRE x NOTA 7 ENDMACRO", "( x 100 [ .nota 7*/* .otra ( un *dos ) ] ) "},
      {"( 0 MACRO \"caja\" nombre\n( ( 1 ) 2 ) VIDA [ .a () ] NOTA 7 SOBRA 1 ENDMACRO 9 )",
       "( 0 ( ( ( 1 ) 2 ) [ .a ( ) ] [ .nota 7*/* .otra ( un *dos ) ] ) 9 ) "},
      {"MACRO CAJA NOMBRE ( MACRO MISMALINEA A 3 ENDMACRO ) NOTA 7 ENDMACRO",
       "( ( [ .a 3 ] ) 100 [ .nota 7*/* .otra ( un *dos ) ] ) "},
      {"MACRO MISMALINEA A \"two words\" ENDMACRO", "[ .a \"two words\" ] "},
      {"MACRO MISMALINEA A ( \"1) first\" # 2)\n 3 ) ENDMACRO", "[ .a ( \"1) first\" 3 ) ] "},
  };
  for (const auto& c : casos) EXPECT_THAT(Lee(c.texto), HasSubstr(c.vuelta)) << c.texto;
}

// The letter is one byte in the game's code, and two as most editors write it.
TEST_F(Macros, AndWhoCallsThemMayBeWrittenInUtf8) {
  PonMacro("SALUDO", "word A\n---\n( \xC3\xB1 $A )");
  Pon("DATA/X.MIS", "( \xC3\xB1 MACRO SALUDO A \xC3\xB1 ENDMACRO )");
  std::string vuelta;
  notacion.CargaFichero("DATA\\X.MIS")->Raiz().EscribeTexto(vuelta);
  EXPECT_EQ(vuelta, "( \xF1 ( \xF1 \xF1 ) ) ");
}

TEST_F(Macros, KeepConditionalSectionsByTheArgumentsPassed) {
  PonMacro("SI", "x A\nx B\n---\n( 0 $$A a $A $$ $$!A no-a $$ $$B b $$\n )");
  EXPECT_EQ(Lee("MACRO SI ENDMACRO"), "( 0 no-a ) ");
  EXPECT_EQ(Lee("MACRO SI A 1 ENDMACRO"), "( 0 a 1 ) ");
  EXPECT_EQ(Lee("MACRO SI A 1 b 2 ENDMACRO"), "( 0 a 1 b ) ");
}

TEST_F(Macros, ChooseArgumentsByDifficulty) {
  PonMacro("VIDA", "x V\n---\n( $V )");
  const struct {
    int dificultad;
    const char *argumento, *vuelta;
  } casos[] = {
      {0, "( 100 50 200 )", "( 50 ) "},
      {1, "( 100 50 200 )", "( 100 ) "},
      {2, "( 100 50 200 )", "( 200 ) "},
      {3, "( 100 50 200 )", "( ( 100 50 200 ) ) "},
      {0, "( a \"two words\" b )", "( \"two words\" ) "},
      {0, "( a [ .x MACRO VIDA V 3 ENDMACRO ] )", "( [ .x ( 3 ) ] ) "},
      {2, "( 100 50 )", "( ( 100 50 ) ) "},
      {2, "7", "( 7 ) "},
  };
  for (const auto& c : casos) {
    notacion.dificultad = [&] { return c.dificultad; };
    EXPECT_EQ(Lee(std::string("MACRO VIDA V<L@> ") + c.argumento + " ENDMACRO"), c.vuelta) << c.argumento;
  }
}

TEST_F(Macros, FailTheWholeReadAtTheLineOfTheCall) {
  PonMacro("UNO", "x A\n---\n( $A )");
  PonMacro("PEGADO", "x A\n---\n( $A)");
  PonMacro("MALA", "x A\n---\n( ( $A )");
  PonMacro("SINCUERPO", "x A\n");
  PonMacro("SEMUERDE", "---\n( MACRO SEMUERDE ENDMACRO )");
  PonMacro("CRECE", "x A\n---\nMACRO CRECE A ( $A $A $A $A $A $A $A $A ) ENDMACRO");
  PonMacro("ELIGE", "x A 1\n---\nMACRO ELIGE A< ( MACRO ELIGE ENDMACRO MACRO ELIGE ENDMACRO ) ENDMACRO");
  Pon("FUERA.MAC", "---\n1");
  const struct {
    std::string texto;
    const char* informe;
  } casos[] = {
      {"MACRO ( ) ENDMACRO", "No he encontrado el nombre de fichero del la macro"},
      {"MACRO UNO ( ) ENDMACRO", "Buscaba un nombre de parametro y no lo encontre"},
      {"MACRO UNO A ( ( 1 ) ENDMACRO", "El parametro de la macro no tiene valor"},
      {"MACRO UNO A 1", "No he encontrado 'ENDMACRO'"},
      {"MACRO UNO A \"two words ENDMACRO", "a parameter of UNO or its ENDMACRO"},
      {"MACRO UNO ENDMACRO", "Error expansion macro UNO: it needs a value for A"},
      {"MACRO PEGADO A 1 ENDMACRO", "Error expansion macro"},
      {"MACRO MALA A 1 ENDMACRO", "No he encontrado ')'"},
      {"MACRO NINGUNA ENDMACRO", "Error al cargar macro"},
      {"MACRO SINCUERPO ENDMACRO", "Error al cargar macro"},
      {"MACRO \"..\\..\\FUERA\" ENDMACRO", "Error al cargar macro"},
      {"MACRO " + std::string(250, 'x') + " ENDMACRO", "Error al cargar macro"},
      {"MACRO SEMUERDE ENDMACRO", "Error expansion macro"},
      {"MACRO CRECE A 1 ENDMACRO", "Error expansion macro"},
      {"MACRO ELIGE ENDMACRO", "Error expansion macro"},
  };
  for (const auto& c : casos) {
    const std::string informe = Lee("(\n\n" + c.texto);
    EXPECT_THAT(informe, HasSubstr(c.informe)) << c.texto;
    EXPECT_THAT(informe, HasSubstr("text, line 3")) << c.texto;
  }
}

// Whatever macros make of an argument, its author looks for it where he has written it.
TEST_F(Macros, ArgumentsKeepTheirLine) {
  PonMacro("FUERA", "x A\n---\n[ .b\n\nMACRO DENTRO C ( $A ) ENDMACRO ]");
  PonMacro("DENTRO", "x C\n---\n( 1\n$C )");
  EXPECT_THAT(Lee("(\nMACRO FUERA A\n( 2\n] ) ENDMACRO )"), HasSubstr("text, line 4: "));
}

TEST_F(Macros, StayInTheStoreOnceLoaded) {
  AlmacenMacros almacen;
  EXPECT_THAT(Lee("MACRO M ENDMACRO", &almacen), HasSubstr("Error al cargar macro"));
  PonMacro("M", "---\n1");
  EXPECT_EQ(Lee("MACRO M ENDMACRO", &almacen), "1 ");
  PonMacro("M", "---\n2");
  EXPECT_EQ(Lee("MACRO m ENDMACRO", &almacen), "1 ");
  EXPECT_EQ(Lee("MACRO M ENDMACRO"), "2 ");
  almacen.Vacia();
  EXPECT_EQ(Lee("MACRO M ENDMACRO", &almacen), "2 ");
}

TEST_F(Macros, WhoeverPassesAnUnknownParameterIsToldWhere) {
  PonMacro("DENTRO", "word A 1\n---\n( $A )");
  PonMacro("FUERA", "word A 1\n---\n( MACRO DENTRO B 2 ENDMACRO )");
  EXPECT_EQ(Lee("(\nMACRO FUERA a 2 ENDMACRO )"),
            "WAR: text, line 2: the macro DENTRO has no parameter B\n( ( ( 1 ) ) ) ");
}

TEST_F(Macros, WhatABracketTooManyLeavesOutIsToldOnce) {
  PonMacro("CORTA", "---\n[ .A 1 ]\n] .B 2 ]");
  const std::string vuelta = Lee("( MACRO CORTA ENDMACRO MACRO CORTA ENDMACRO )");
  EXPECT_THAT(vuelta, HasSubstr("the macro CORTA: nothing is read from line 3 "));
  EXPECT_EQ(std::ranges::count(vuelta, '\n'), 1);
}
