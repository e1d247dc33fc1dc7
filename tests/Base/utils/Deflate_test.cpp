#include <gmock/gmock.h>

#include <numeric>
#include <random>

#include "Base/utils/CompresorDeflate.h"
#include "Base/utils/Crc32.h"
#include "Base/utils/DescompresorInflate.h"
#include "Base/utils/FicheroMemoria.h"
#include "comun/Carpetas.h"
#include "comun/DiscoLleno.h"
#include "comun/Entorno.h"

using testing::ElementsAre;
using Bytes = std::vector<uint8_t>;

namespace {

Bytes Comprime(const Bytes& datos, size_t trozo) {
  FicheroMemoria fichero;
  CompresorDeflate compresor;
  compresor.Abre(fichero);
  for (size_t i = 0; i < datos.size(); i += trozo)
    compresor.Escribe(datos.data() + i, std::min(trozo, datos.size() - i));
  EXPECT_TRUE(compresor.Cierra());
  return {fichero.Datos().begin(), fichero.Datos().end()};
}

// None when the file is refused.
std::optional<Bytes> Descomprime(const Bytes& comprimidos, size_t trozo = 1000) {
  FicheroMemoria fichero(comprimidos);
  DescompresorInflate descompresor;
  if (!descompresor.Abre(fichero)) return std::nullopt;
  Bytes datos;
  for (size_t leidos = trozo; leidos == trozo;) {
    datos.resize(datos.size() + trozo);
    leidos = descompresor.Lee(datos.data() + datos.size() - trozo, trozo);
    datos.resize(datos.size() - trozo + leidos);
  }
  return datos;
}

Bytes Palabras(size_t n, uint32_t cuantas) {
  std::mt19937 azar(cuantas);
  Bytes datos;
  while (datos.size() < n) {
    const uint32_t palabra = azar() % cuantas * 2654435761u;
    for (int i = 0; i < 4; ++i) datos.push_back(static_cast<uint8_t>(palabra >> 8 * i));
    if (azar() % 100 == 0) datos.insert(datos.end(), azar() % 600, ' ');
  }
  datos.resize(n);
  return datos;
}

Bytes DeTexto(std::string_view t) { return {t.begin(), t.end()}; }

class DeflateTest : public Entorno {};

}  // namespace

TEST(Crc32, GoesOnFromAnyPoint) {
  const Bytes datos = Palabras(1000, 1u << 30);
  for (const size_t n : {0, 1, 15, 16, 17, 999})
    EXPECT_EQ(ActualizaCrc(ActualizaCrc(0, std::span(datos).first(n)), std::span(datos).subspan(n)),
              ActualizaCrc(0, datos));
  EXPECT_EQ(ActualizaCrc(0, DeTexto("abc")), 0x352441C2u);
  EXPECT_EQ(ActualizaCrc(0, DeTexto("123456789 and more than one step")), 0x322A185Au);
}

TEST(Deflate, WhatWasWrittenIsReadBackInAnyAmounts) {
  Bytes rampa(100'000);
  std::iota(rampa.begin(), rampa.end(), 0);
  const std::pair<const char*, Bytes> casos[] = {
      {"one byte", {7}},
      {"a ramp", rampa},
      {"zeros over several windows", Bytes(700'000)},
      {"few words over several windows", Palabras(700'000, 50)},
      {"many words", Palabras(300'000, 20'000)},
      {"noise", Palabras(50'000, ~0u)},
  };
  for (const auto& [que, datos] : casos) {
    const Bytes comprimidos = Comprime(datos, datos.size());
    EXPECT_TRUE(Comprime(datos, 977) == comprimidos) << que;
    for (const size_t trozo : {7, 32'768, 1'000'000})
      EXPECT_TRUE(Descomprime(comprimidos, trozo) == datos) << que;
  }
}

TEST(Deflate, TheFileBeginsWithTheSumOfTheData) {
  EXPECT_THAT(Bytes(Comprime(DeTexto("abc"), 3)).at(0), 0xC2);
  const Bytes vacio = Comprime({}, 1);
  EXPECT_EQ(Bytes(vacio.begin(), vacio.begin() + 4), Bytes(4));
  EXPECT_EQ(vacio[4] & 7, 5) << "a last block with codes of its own";
  EXPECT_EQ(Descomprime(vacio), Bytes{});
}

TEST(Deflate, ReadsWhatAnotherCompressorWrote) {
  std::ifstream f(CarpetaPruebas() + "/../../fuzz/corpus/DescompresorInflate/other_compressor",
                  std::ios::binary);
  const auto datos = Descomprime({std::istreambuf_iterator<char>(f), {}});
  ASSERT_TRUE(datos);
  EXPECT_EQ(datos->size(), 4364u);
}

TEST(Deflate, PastTheEndThereAreZeros) {
  FicheroMemoria fichero(Comprime(DeTexto("abc"), 3));
  DescompresorInflate descompresor;
  ASSERT_TRUE(descompresor.Abre(fichero));
  char letras[6] = "-----";
  EXPECT_EQ(descompresor.Lee(letras, 5), 3u);
  EXPECT_EQ(std::string(letras, 5), std::string("abc\0\0", 5));
  EXPECT_EQ(descompresor.Lee(letras, 5), 0u);
}

TEST(Deflate, NoDamageGoesUnnoticed) {
  const Bytes datos = Palabras(3000, 100), comprimidos = Comprime(datos, 3000);
  for (size_t i = 0; i < comprimidos.size(); ++i) {
    EXPECT_FALSE(Descomprime({comprimidos.begin(), comprimidos.begin() + static_cast<long>(i)})) << i;
    Bytes otros = comprimidos;
    otros[i] ^= 0x10;
    EXPECT_EQ(Descomprime(otros).value_or(datos), datos) << i;  // the last byte has spare bits
  }
}

TEST_F(DeflateTest, AFullDiskIsReported) {
  const Bytes datos = Palabras(50'000, ~0u);
  for (const bool lleno : {false, true}) {
    const auto fichero = ficheros.Abre("OUTPUT\\A.SAV", ModoFichero::Escritura);
    CompresorDeflate compresor;
    compresor.Abre(*fichero);
    compresor.Escribe(datos.data(), datos.size());
    std::optional<DiscoLleno> disco;
    if (lleno) disco.emplace();
    EXPECT_EQ(compresor.Cierra() && fichero->Cierra(), !lleno);
  }
}
