#include "Base/utils/FlujoMemoria.h"

#include <gmock/gmock.h>

#include "comun/Entorno.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Every kind of field, saved and loaded by the same routine.
struct Registro {
  uint8_t byte = 0;
  bool si = false;
  int32_t entero = 0;
  Vector3 punto;
  std::string texto;
  Nombre32 nombre;
  std::vector<Punto2> puntos;
  bool operator==(const Registro&) const = default;

  void Serializa(FlujoMemoria& flujo) {
    flujo.Etiqueta("REG1");
    flujo.Campos(byte, si, entero, punto);
    flujo.Relleno(100);
    flujo.Cadena(texto);
    flujo.Nombre(nombre);
    flujo.Puntos(puntos);
  }
};

Registro Lleno() { return {7, true, -5, {1, 2, 3}, "a text", "A_NAME", {{1, 2}, {3, 4}}}; }

class PartidaTest : public Entorno {};

}  // namespace

TEST(FlujoMemoria, TextsAreALengthThatCountsTheirZero) {
  FlujoEscritura flujo;
  std::string texto = "ABC", vacio;
  flujo.Cadena(texto);
  flujo.Cadena(vacio);
  EXPECT_THAT(flujo.Datos(), ElementsAre(4, 0, 0, 0, 'A', 'B', 'C', 0, 1, 0, 0, 0, 0));

  FlujoLectura lectura({0, 0, 0, 0, 3, 0, 0, 0, 'x', 0, 'y', 200, 0, 0, 0, 'z'});
  lectura.Cadena(texto);
  EXPECT_EQ(texto, "");
  lectura.Cadena(texto);
  EXPECT_EQ(texto, "x");
  EXPECT_FALSE(lectura.Fallo());
  lectura.Cadena(texto);
  EXPECT_TRUE(lectura.Fallo());
}

TEST(FlujoMemoria, TextsInMessagesEndWithAZero) {
  FlujoEscritura flujo;
  std::string texto = "ABC", vacio;
  flujo.CadenaConCero(texto);
  flujo.CadenaConCero(vacio);
  EXPECT_THAT(flujo.Datos(), ElementsAre('A', 'B', 'C', 0, 0));

  FlujoLectura lectura({'x', 0, 'y'});
  lectura.CadenaConCero(texto);
  EXPECT_EQ(texto, "x");
  EXPECT_FALSE(lectura.Fallo());
  lectura.CadenaConCero(texto);
  EXPECT_TRUE(lectura.Fallo());
  EXPECT_EQ(texto, "");
}

TEST(FlujoMemoria, LoadsWhatItSavedAndNoticesEveryCut) {
  FlujoEscritura escritura;
  Registro original = Lleno();
  original.Serializa(escritura);
  EXPECT_EQ(original, Lleno());

  const std::vector<uint8_t> bytes(escritura.Datos().begin(), escritura.Datos().end());
  for (size_t n = 0; n <= bytes.size(); ++n) {
    FlujoLectura lectura({bytes.begin(), bytes.begin() + static_cast<long>(n)});
    Registro copia;
    copia.Serializa(lectura);
    EXPECT_EQ(lectura.Fallo(), n < bytes.size()) << n;
    EXPECT_EQ(copia == original, n == bytes.size()) << n;
  }
}

TEST(FlujoMemoria, TheFirstErrorStays) {
  FlujoLectura lectura({255, 255, 255, 255, 1, 2, 3, 4});
  EXPECT_EQ(lectura.Cuenta(0, 8), 0u);
  const std::string motivo = lectura.Motivo();
  int32_t entero = 5;
  lectura.Campo(entero);
  lectura.Etiqueta("REG1");
  EXPECT_EQ(entero, 0);
  EXPECT_EQ(lectura.Motivo(), motivo);
  EXPECT_NE(motivo, "");
}

TEST_F(PartidaTest, SavedGamesKeepTheirFrame) {
  FlujoEscritura escritura;
  uint16_t valor = 0x4241;
  escritura.Campo(valor);
  const std::string fichero = escritura.ComoFichero();
  EXPECT_EQ(fichero.substr(0, 10), std::string("SAVT\2\0\0\0AB", 10));
  EXPECT_EQ(fichero.size(), 14u) << "a checksum follows";

  Pon("OUTPUT/A.SAV", fichero);
  auto lectura = FlujoLectura::CargaDeFichero("OUTPUT\\A.SAV");
  ASSERT_TRUE(lectura);
  valor = 0;
  lectura->Campo(valor);
  EXPECT_EQ(valor, 0x4241);
  EXPECT_EQ(lectura->Restan(), 0u);

  escritura.Falla("no room");
  EXPECT_EQ(escritura.ComoFichero(), "");
  EXPECT_EQ(FlujoEscritura().ComoFichero(), "");
}

TEST_F(PartidaTest, RefusesWhatIsNoWholeSavedGame) {
  using namespace std::string_literals;
  for (const std::string& bytes : {""s, "SAV"s, "SAVT\0\0\0\0"s, "SAVU\1\0\0\0A"s, "SAVT\2\0\0\0A"s,
                                   "SAVT\1\0\0\0ACRC?"s, "SAVT\xFF\xFF\xFF\xFF"s}) {
    Pon("OUTPUT/A.SAV", bytes);
    EXPECT_FALSE(FlujoLectura::CargaDeFichero("OUTPUT\\A.SAV")) << bytes;
  }
}
