// The binary notation: the same answers as the text form, selectors, and damaged files.
#include "NotacionBinaria.h"

#include <gmock/gmock.h>

#include <set>

#include "comun/Carpetas.h"
#include "comun/Entorno.h"

using testing::HasSubstr;

class Binaria : public Entorno {
 protected:
  std::unique_ptr<ArbolNotacion> Lee(std::string_view bytes) {
    return notacion.LeeBytes({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
  }

  // Walks a text and asks both trees about each of its values.
  void Compara(LectorNotacion& lector, Token primero, const ElementoNotacion& a, const ElementoNotacion& b) {
    ASSERT_EQ(a.NumHijos(), b.NumHijos());
    ASSERT_EQ(a.EsRegistro(), b.EsRegistro());
    ASSERT_EQ(a.EsTexto(), b.EsTexto());
    EXPECT_EQ(a.ComoReal(), b.ComoReal());
    EXPECT_EQ(a.ComoEntero(), b.ComoEntero());
    if (primero == Token::AbreLista) {
      int i = 0;
      for (Token t = lector.Toma(); t != Token::CierraLista; t = lector.Toma(), ++i)
        Compara(lector, t, *a.GetHijoPorIndice(i), *b.GetHijoPorIndice(i));
    } else if (primero == Token::AbreRegistro) {
      while (lector.Toma() == Token::Miembro) {
        const auto *hijoA = a.GetHijo(lector.Texto()), *hijoB = b.GetHijo(lector.Texto());
        ASSERT_TRUE(hijoA && hijoB) << lector.Texto();
        Compara(lector, lector.Toma(), *hijoA, *hijoB);
      }
    } else if (NotacionBinaria::EsNumero(lector.Texto())) {
      EXPECT_EQ(a.ComoBool(), b.ComoBool());
    } else {
      EXPECT_EQ(a.ComoTexto(), b.ComoTexto());
      EXPECT_EQ(a.ComoNombre32(), b.ComoNombre32());
    }
  }

  void ComparaFormas(const ArbolNotacion& texto) {
    std::string escrito;
    texto.Raiz().EscribeTexto(escrito);
    const auto binario = Lee(NotacionBinaria::DeTexto(escrito));
    ASSERT_TRUE(binario);
    LectorNotacion lector(escrito.c_str());
    Compara(lector, lector.Toma(), texto.Raiz(), binario->Raiz());
  }
};

TEST_F(Binaria, AnswersLikeTheText) {
  ComparaFormas(
      *notacion.LeeTexto(R"([ .nombre "dos palabras" .vacio "" . 1 .lista ( 1 -2.5 ( ) [ ] ( a ) 1e3 )
      .grande 123456789 .mucho 0.1 .NOMBRE 12abc .v ( 1 2 3 ) ])"));
}

TEST_F(Binaria, AnswersLikeTheTextForAllSampleData) {
  static const std::set<std::string> kNotacion = {".MSB", ".MIS", ".ANI", ".AN2", ".CFG", ".DAT"};
  ASSERT_TRUE(ficheros.Inicia(CarpetaMuestra()));  // for its macros
  for (const auto& f : std::filesystem::recursive_directory_iterator(CarpetaMuestra())) {
    const auto ruta = f.path();
    if (!f.is_regular_file() || !kNotacion.contains(ruta.extension()) || ruta.filename() == "VAR.DAT")
      continue;
    SCOPED_TRACE(ruta);
    std::ifstream fichero(ruta, std::ios::binary);
    const auto texto = notacion.LeeTexto(std::string(std::istreambuf_iterator<char>(fichero), {}));
    ASSERT_TRUE(texto);
    ComparaFormas(*texto);
  }
}

TEST_F(Binaria, NumbersAndTextsKeepTheirOwnConversions) {
  NotacionBinaria b;
  b.nodos = {{'I', 0}, {'N', b.Numero(2.75f)}, {'N', b.Numero(-0.5f)}, {'N', b.Numero(NAN)}, {'C', 0}};
  b.elementos = {1, 2, 3, 4};
  b.listas = {{4, 0}};
  b.Guarda(b.textos, "1");
  const auto arbol = Lee(b.Bytes() + "trailing bytes are allowed");
  const struct {
    int32_t entero;
    bool logico;
    const char *texto, *nombre;
  } casos[] = {
      {2, true, "2.750000", ""}, {0, true, "-0.500000", ""}, {0, true, "nan", ""}, {1, false, "1", "1"}};
  for (int i = 0; i < 4; ++i) {
    const auto& nodo = *arbol->Raiz().GetHijoPorIndice(i);
    EXPECT_EQ(nodo.ComoEntero(), casos[i].entero);
    EXPECT_EQ(nodo.ComoBool(), casos[i].logico);
    EXPECT_EQ(nodo.ComoTexto(), casos[i].texto);
    EXPECT_EQ(nodo.ComoNombre32(), casos[i].nombre);
  }
}

TEST_F(Binaria, SelectorsFollowTheDifficulty) {
  NotacionBinaria b;
  // The root stands for (1 2 3), the list's own selector for (1 2), and the last one for itself.
  b.nodos = {{'I', 0},           {'M', 1},           {'M', 2},          {'M', 3},
             {'N', b.Numero(1)}, {'N', b.Numero(2)}, {'N', b.Numero(3)}};
  b.elementos = {1, 2, 3, /**/ 4, 5, 6, /**/ 4, 5, /**/ 3};
  b.listas = {{3, 0}, {3, 3}, {2, 6}, {1, 8}};
  const auto arbol = Lee(b.Bytes());
  int dificultad = 0;
  notacion.dificultad = [&] { return dificultad; };
  for (dificultad = 0; dificultad < 3; ++dificultad) {
    EXPECT_EQ(arbol->Raiz().GetHijoPorIndice(0)->ComoEntero(), dificultad + 1);
    EXPECT_EQ(arbol->Raiz().GetHijoPorIndice(1)->ComoEntero(), std::min(dificultad + 1, 2));
    EXPECT_EQ(arbol->Raiz().GetHijoPorIndice(2)->ComoEntero(), 0);
    EXPECT_FALSE(arbol->Raiz().GetHijoPorIndice(2)->EsTexto());
  }
}

TEST_F(Binaria, LeadsNowhereOutsideItsTables) {
  NotacionBinaria b;
  b.nodos = {{'T', 0}, {'I', 0}, {'I', 1}, {'I', 9}, {'C', 999}, {'N', b.Numero(7)}};
  b.nombres = std::string("cortada\0larga\0nada\0texto\0perdido", 32);
  b.miembros = {{0, 1}, {8, 2}, {14, 3}, {19, 4}, {25, 99}, {999, 5}};
  b.registros = {{1000, 0}};
  b.elementos = {5, 99, 5, 5};
  b.listas = {{4, 0}, {0xFFFFFFFF, 2}};
  const auto arbol = Lee(b.Bytes());
  const auto& r = arbol->Raiz();
  EXPECT_EQ(r.GetHijo("cortada")->NumHijos(), 1);
  EXPECT_EQ(r.GetHijo("cortada")->GetHijoPorIndice(1), nullptr);
  EXPECT_EQ(r.GetPunto2("larga"), (Punto2{7, 7}));
  EXPECT_EQ(r.GetHijo("nada")->NumHijos(), 0);
  EXPECT_EQ(r.GetCadena("texto", "x"), "");
  EXPECT_EQ(r.GetHijo("perdido"), nullptr);
  EXPECT_EQ(r.GetEntero(""), 7);
  EXPECT_EQ(r.GetHijo("CORTADA"), nullptr);
}

TEST_F(Binaria, RefusesDamagedFiles) {
  const std::string bueno = NotacionBinaria::DeTexto("[ .a ( 1 x ) ]");
  ASSERT_TRUE(Lee(bueno));
  const auto informe = [&](const std::string& bytes) {
    testing::internal::CaptureStderr();
    EXPECT_FALSE(Lee(bytes));
    return testing::internal::GetCapturedStderr();
  };
  for (size_t n = 4; n < bueno.size(); ++n)
    EXPECT_THAT(informe(bueno.substr(0, n)), HasSubstr("ERR: data: damaged binary notation"));
  std::string otro = bueno;
  otro[8] = 'X';
  EXPECT_THAT(informe(otro), HasSubstr("no known kind"));
  EXPECT_THAT(informe(NotacionBinaria().Bytes()), HasSubstr("no nodes"));
  EXPECT_EQ(Lee("BSM")->Raiz().ComoTexto(), "BSM");
}
