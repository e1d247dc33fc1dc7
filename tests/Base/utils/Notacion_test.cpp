// The text notation: what reads, how values convert, and what is refused.
#include <gmock/gmock.h>

#include "Base/utils/FicheroAPrueba.h"
#include "comun/Entorno.h"

using testing::ElementsAre;
using testing::HasSubstr;

class Notacion : public Entorno {
 protected:
  // The tree written back as text; "error: ..." when the text doesn't read.
  std::string Vuelta(std::string_view texto) {
    testing::internal::CaptureStderr();
    const auto arbol = notacion.LeeTexto(texto);
    const std::string informe = testing::internal::GetCapturedStderr();
    if (!arbol) return informe;
    std::string vuelta;
    arbol->Raiz().EscribeTexto(vuelta);
    return vuelta;
  }
};

TEST_F(Notacion, ReadsEveryConstruct) {
  const struct {
    const char *texto, *vuelta;
  } casos[] = {
      {"[ .A 1 .B ( 2 3 ) ]", "[ .A 1 .B ( 2 3 ) ] "},
      {"()", "( ) "},
      {"[]", "[ ] "},
      {"(a\"b c\"(d)[.e f])", "( a \"b c\" ( d ) [ .e f ] ) "},
      {"[ .a 1 ] ] ( nothing reads this", "[ .a 1 ] "},
      {"[ . x .a 1.5 .b /c/* .A *d ]", "[ . x .a 1.5 .b /c/* .A *d ] "},
      {"( macro \"MACRO\" \"ENDMACRO\" \"\" \".x\" \"/*\" \"a#b\" )",
       "( macro \"MACRO\" \"ENDMACRO\" \"\" \".x\" \"/*\" \"a#b\" ) "},
      {"( a#comment ) \n/* one /* two */ still ) */ b # end\r) # no line break", "( a b ) "},
  };
  for (const auto& c : casos) EXPECT_EQ(Vuelta(c.texto), c.vuelta) << c.texto;
  EXPECT_EQ(Vuelta(std::string(300, 'x')), std::string(255, 'x') + " ");
  EXPECT_EQ(Vuelta('"' + std::string(300, 'x') + "\""), std::string(255, 'x') + " ");
}

TEST_F(Notacion, SaysWhereATextIsCut) {
  const std::string bien(255, 'x'), larga(256, 'x');
  testing::internal::CaptureStderr();
  notacion.LeeTexto("( " + bien + "\n\"" + bien + "\"\n" + larga + "\n\"" + larga + "\" )", nullptr,
                    "a file");
  const std::string informe = testing::internal::GetCapturedStderr();
  EXPECT_EQ(std::ranges::count(informe, '\n'), 2);
  EXPECT_THAT(informe, HasSubstr("a file, line 3: "));
  EXPECT_THAT(informe, HasSubstr("a file, line 4: "));
}

TEST_F(Notacion, SaysWhereABracketTooManyEndsAText) {
  const auto informe = [this](std::string_view texto) {
    testing::internal::CaptureStderr();
    EXPECT_TRUE(notacion.LeeTexto(texto, nullptr, "a file"));
    return testing::internal::GetCapturedStderr();
  };
  EXPECT_THAT(informe("[ .A 1 ]\n]\n.B 2 ]"), HasSubstr("a file, line 2: nothing is read"));
  EXPECT_EQ(informe("[ .A 1 ]\n# the end\n\x1A"), "");
}

TEST_F(Notacion, RefusesDamagedTextsWithTheirLine) {
  std::string muchos = "[";
  for (int i = 0; i < 100; ++i) muchos += "\n.k" + std::to_string(i) + " 0";
  const struct {
    std::string texto;
    const char* informe;
  } casos[] = {
      {"", "line 1: Buscaba [ ,( o Valor y no lo encontre"},
      {"( a\n]", "line 2: Buscaba [ ,( o Valor y no lo encontre"},
      {"( a\n( b )", "line 2: No he encontrado ')'"},
      {"( a /* b )", "line 1: No he encontrado ')'"},
      {"[\n.a 1\n2 ]", "line 3: Esperaba un tag o ']' y no le he encontrado"},
      {"[ .a 1", "line 1: Esperaba un tag o ']' y no le he encontrado"},
      {"[ .a 1\n.b 2\n.a 3\n]", "line 3: Tag duplicado"},
      {muchos + "\n.k7 1 \n]", "line 102: Tag duplicado"},
      {"( a\r\n\"b\r\n\" )", "line 2: Encontre \\n,\\r, o el final y no encontre las comillas finales"},
      {std::string(1001, '('), "too many"},
      {std::string(500000, '['), "Esperaba un tag"},
  };
  for (const auto& c : casos) EXPECT_THAT(Vuelta(c.texto), HasSubstr(c.informe)) << c.texto.substr(0, 100);
  EXPECT_EQ(Vuelta(std::string(1000, '(') + std::string(1000, ')')).size(), 4000u);
}

TEST_F(Notacion, ConvertsValues) {
  const struct {
    const char* texto;
    float real;
    int32_t entero;
    bool logico;
  } casos[] = {
      {"2.7", 2.7f, 2, true},  {"-3", -3, -3, true},       {"\" +12abc\"", 12, 12, true},
      {"1e3", 1000, 1, true},  {"0x10", 0, 0, false},      {"inf", 0, 0, false},
      {"nan", 0, 0, false},    {"true", 0, 0, false},      {"+-5", 0, 0, false},
      {"0.9", 0.9f, 0, false}, {"\".5\"", 0.5f, 0, false}, {"4294967297", 4294967296.0f, 1, true},
      {"1e-999", 0, 1, true},  {"( 5 )", 0, 0, false},
  };
  for (const auto& c : casos) {
    const auto arbol = notacion.LeeTexto(c.texto);
    ASSERT_TRUE(arbol) << c.texto;
    EXPECT_EQ(arbol->Raiz().ComoReal(), c.real) << c.texto;
    EXPECT_EQ(arbol->Raiz().ComoEntero(), c.entero) << c.texto;
    EXPECT_EQ(arbol->Raiz().ComoBool(), c.logico) << c.texto;
  }
  const std::pair<const char*, Angulo> angulos[] = {{"90", 0x40000000}, {"-90", 0xC0000000}, {"360", 0},
                                                    {"720", 0},         {"1", 11930464},     {"1e30", 0}};
  for (const auto& [grados, angulo] : angulos)
    EXPECT_EQ(notacion.LeeTexto(grados)->Raiz().ComoAnguloBinario(), angulo) << grados;
}

TEST_F(Notacion, GettersTakeTheDefaultOnlyForAnAbsentKey) {
  const auto arbol = notacion.LeeTexto(R"([
    .lista ( 1 2 ) .tres ( 1 2 3 ) .si 1 .palabra yes .registro [ .a 1 ]
    .VERTICES ( ( 1 2 ) ( 3 4 5 ) ( 6.5 7 ) )
    .largo 1234567890123456789012345678901234567890 ])");
  const auto& r = arbol->Raiz();
  EXPECT_EQ(r.GetEntero("SI", 7), 7);
  EXPECT_TRUE(r.GetBool("si"));
  EXPECT_FALSE(r.GetBool("palabra", true));
  EXPECT_EQ(r.GetCadena("lista", "x"), "");
  EXPECT_EQ(r.GetCadena("nada", "x"), "x");
  EXPECT_EQ(r.GetNombre32("largo"), "1234567890123456789012345678901");
  EXPECT_EQ(r.GetNombre32("registro", "x"), "");
  EXPECT_EQ(r.GetVector3("lista", {9, 9, 9}), (Vector3{}));
  EXPECT_EQ(r.GetVector3("tres"), (Vector3{1, 2, 3}));
  EXPECT_EQ(r.GetVector3("nada", {9, 9, 9}), (Vector3{9, 9, 9}));
  EXPECT_EQ(r.GetPunto2("lista"), (Punto2{1, 2}));
  EXPECT_EQ(r.GetPuntoEntero2("tres", {9, 9}), (PuntoEntero2{}));
  EXPECT_EQ(r.GetPoligono(), (std::vector<Punto2>{{1, 2}, {0, 0}, {6.5f, 7}}));
  EXPECT_TRUE(r.GetHijo("registro")->GetPoligono().empty());

  const auto& lista = *r.GetHijo("lista");
  EXPECT_EQ(lista.GetHijoPorIndice(-1), nullptr);
  EXPECT_EQ(lista.GetHijoPorIndice(2), nullptr);
  EXPECT_EQ(lista.GetHijo("a"), nullptr);
  EXPECT_EQ(r.GetHijoPorIndice(0), nullptr);
  EXPECT_EQ(r.NumHijos(), 0);
}

TEST_F(Notacion, LoadsFilesByLogicalName) {
  Pon("DATA/A.MSB", "[ .a 1 ]");
  EXPECT_EQ(notacion.CargaFichero("DATA\\A.MSB")->Raiz().GetEntero("a"), 1);
  EXPECT_EQ(notacion.CargaFichero("DATA\\B.MSB"), nullptr);
}

TEST_F(Notacion, WhatItsReadersCannotMakeSenseOfIsFound) {
  const auto arbol = notacion.LeeTexto(
      "[ .A 1 .B ( [ .NOMBRE uno .X 1 ] ( Clase [ .Y 1 .Z [ .W 1 ] ] ) [ .V 1 ] [ .NOMBRE uno ] )"
      " .C [ .U 1 ] .D 1 .E 2OO .F 1e3 .G 2OO .H 7 ]");
  const ElementoNotacion& raiz = arbol->Raiz();
  for (const char* clave : {"A", "E", "F", "G"}) raiz.GetReal(clave);
  raiz.GetBool("H");
  raiz.GetHijo("G")->DaPorLeido();
  raiz.GetHijo("B")->GetHijoPorIndice(2)->DaPorLeido();
  raiz.GetHijo("C");
  std::vector<std::string> claves;
  raiz.ListaSinLeer("", claves);
  EXPECT_THAT(claves, ElementsAre("nobody reads B uno/X", "nobody reads B 2 Clase/Y",
                                  "nobody reads B 2 Clase/Z", "B has two of them: uno", "nobody reads C/U",
                                  "nobody reads D", "E is no number: 2OO", "1 or 0 is due, not H 7"));
}

TEST_F(Notacion, WhoWritesAPointWithoutOneOfItsNumbersIsToldWhere) {
  PonFicheroAPrueba("DATA\\X.MIS", "[\n.P ( 1 22 )\n.Q ( 1 22 ) .R ( 1 2 3 )\n]");
  testing::internal::CaptureStderr();
  notacion.LeeTexto("[ .P ( 1 22 ) ]")->Raiz().GetVector3("P");
  PonFicheroAPrueba("", "");
  EXPECT_EQ(testing::internal::GetCapturedStderr(), "WAR: ( 1 22 ) should be 3 numbers (X.MIS, line 2, 3)\n");
}
