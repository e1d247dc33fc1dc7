#include <gmock/gmock.h>

#include <set>
#include <sstream>

#include "comun/Altavoz.h"
#include "comun/Carpetas.h"
#include "comun/Entorno.h"

namespace {

using enum CategoriaSonido;
using testing::ElementsAre;

std::vector<int16_t> Rampa(size_t instantes) {
  std::vector<int16_t> muestras(instantes);
  for (size_t i = 0; i < instantes; ++i) muestras[i] = static_cast<int16_t>(1 + i % 30011);
  return muestras;
}

std::string Bucles(uint32_t cuantos, uint32_t primero, uint32_t ultimo) {
  EscritorBytes e;
  for (const uint32_t campo : {0u, 0u, 0u, 0u, 0u, 0u, 0u, cuantos, 0u, 0u, 0u, primero, ultimo, 0u, 0u})
    e.Entero(campo);
  return EscritorWAV::Trozo("smpl", e.bytes);
}

struct Sonidos : Entorno, Altavoz {
  Sonidos() {
    Pon("DATA/SONIDOS/SONIDOS.LIS", "* CORT CORTO\r\n* LARG LARGO\r\n* TRES CORTO NINGUNO LARGO\r\n");
    Pon("DATA/SONIDOS/CORTO.WAV", Llano(100));
    Pon("DATA/SONIDOS/LARGO.WAV", Llano(kSegundo));
    Inicia();
  }
  static uint32_t Toca(std::string_view id, const AjustesSonido& ajustes) {
    return gestorSonidosStatic->Reproduce(Id4(id), ajustes);
  }
  static int Canal(uint32_t manejador) { return gestorSonidosStatic->Canal(manejador); }
};

}  // namespace

TEST_F(Sonidos, AFileTellsItsLengthAndLoop) {
  const auto con = [](std::string antes, std::string despues) {
    return EscritorWAV{.antes = antes, .despues = despues}.Bytes(Rampa(1000));
  };
  const struct {
    std::string bytes;
    size_t longitud, inicioBucle;
  } casos[] = {{con(EscritorWAV::Trozo("LIST", "seven!!"), ""), 2000, 0},
               {con("", Bucles(1, 100, 899)), 1800, 200},
               {con("", Bucles(2, 100, 899)), 2000, 0},
               {con(Bucles(1, 100, 899), ""), 2000, 0},
               {con("", Bucles(1, 5000, 0xFFFFFFFF)), 2000, 0},
               {con("", "").substr(0, 44 + 501), 500, 0},
               {con("", "").substr(0, 40), 0, 0}};
  for (const auto& c : casos) {
    Pon("T.WAV", c.bytes);
    LectorWav lector;
    EXPECT_EQ(lector.Abre("t"), c.longitud > 0) << &c - casos;
    EXPECT_EQ(lector.Cabecera().longitud, c.longitud) << &c - casos;
    EXPECT_EQ(lector.Cabecera().inicioBucle, c.inicioBucle) << &c - casos;
  }
}

TEST_F(Sonidos, TheListIsReadFromEachAsterisk) {
  GestorDatosSonido lista;
  lista.LeeLista("notes * PIST ONE  TWO.WAV\r\n*pi-t *LLV1 RAIN\n* PIST AGAIN\n*NADA\n*AB");
  EXPECT_THAT(lista.Nombres(Id4("PIST")), ElementsAre("ONE", "TWO"));
  EXPECT_THAT(lista.Nombres(Id4("LLV1")), ElementsAre("RAIN"));
  EXPECT_THAT(lista.Nombres(Id4("pi-t")), ElementsAre());
  EXPECT_FALSE(lista.DaMuestra(Id4("NADA")));
}

TEST_F(Sonidos, NoVariantComesTwiceInARow) {
  std::map<const MuestraSonido*, int> veces;
  const MuestraSonido* anterior = gestorDatosSonido->DaMuestra(Id4("TRES")).get();
  for (int i = 0; i < 90; ++i) {
    const MuestraSonido* muestra = gestorDatosSonido->DaMuestra(Id4("TRES")).get();
    EXPECT_NE(muestra, std::exchange(anterior, muestra));
    ++veces[muestra];
  }
  EXPECT_EQ(veces.size(), 2u);  // the missing file has no turn, or the sound would fail now and then
  EXPECT_FALSE(veces.contains(nullptr));
}

TEST_F(Sonidos, ALoopWaitsForAChannelOfItsCategory) {
  const uint32_t corto = Toca("CORT", {Manejado}), largo = Toca("LARG", {Manejado});
  EXPECT_EQ(Toca("CORT", {Manejado}), 0u);
  const uint32_t bucle = Toca("CORT", {Manejado, true}), otro = Toca("CORT", {Indefinido});
  EXPECT_THAT((std::array{Canal(corto), Canal(largo), Canal(bucle), Canal(otro)}), ElementsAre(0, 1, -1, 8));
  Escucha(200);
  EXPECT_FALSE(gestorSonidosStatic->Existe(corto));
  EXPECT_EQ(Canal(bucle), 0);
  Escucha(2 * kSegundo);
  EXPECT_EQ(Nivel(), kNivel);
}

TEST_F(Sonidos, AQuietLoopYieldsAndAPausedOneStaysSilent) {
  const uint32_t flojo = Toca("CORT", {Manejado, true, 0.08f}), fuerte = Toca("CORT", {Manejado, true});
  const uint32_t corto = Toca("CORT", {Manejado});
  EXPECT_EQ(Canal(corto), 0);
  gestorSonidosStatic->Pausa(flojo);
  gestorSonidosStatic->SetVolumen(fuerte, 0.04f);
  EXPECT_THAT((std::array{Canal(flojo), Canal(fuerte)}), ElementsAre(1, -1));
  Escucha(200);
  EXPECT_EQ(Nivel(), 0);
  gestorSonidosStatic->SetVolumen(fuerte, 1);
  EXPECT_EQ(Nivel(), kNivel);
}

TEST_F(Sonidos, AStreamPlaysItsFileToTheSample) {
  const std::vector<int16_t> larga = Rampa(3 * kSegundo + 77);
  Pon("DATA/SONIDOS/VOZ.WAV", EscritorWAV().Bytes(larga));
  const uint32_t id = gestorSonidosStream->Abre("voz", false, 1, 2000);
  std::vector<int16_t> esperado(larga.begin() + 1000, larga.end());
  EXPECT_TRUE(Escucha(esperado.size() - 1).derecha == std::vector(esperado.begin(), esperado.end() - 1));
  EXPECT_TRUE(StreamSonando(id));
  EXPECT_THAT(Escucha(3).derecha, ElementsAre(larga.back(), 0, 0));
  EXPECT_FALSE(StreamSonando(id));
  EXPECT_EQ(gestorSonidosStream->Abre("voz", false, 1, 2 * larga.size()), 0u);

  Pon("DATA/SONIDOS/RONDA.WAV", EscritorWAV{.despues = Bucles(1, 100, 899)}.Bytes(Rampa(1000)));
  LanzaStreamEnBucle("RONDA", 1);
  const std::vector<int16_t> oido = Escucha(5 * kSegundo).izquierda;
  for (size_t i = 0; i < oido.size(); ++i) ASSERT_EQ(oido[i], 1 + (i < 100 ? i : 100 + (i - 100) % 800)) << i;
  for (int i = 1; i <= 8; ++i) EXPECT_EQ(LanzaSonidoStream("VOZ", 1) != 0, i < 8);
}

TEST_F(Sonidos, WhatIsPutAsideGoesOnWhereItWas) {
  Pon("DATA/SONIDOS/VOZ.WAV", EscritorWAV().Bytes(Rampa(1000)));
  LanzaSonidoStream("VOZ", 1);
  Toca("LARG", {});
  Escucha(10);
  {
    const SilencioSonido silencio;
    EXPECT_EQ(Nivel(), 0);
    Toca("LARG", {});
  }
  EXPECT_EQ(Escucha(1).izquierda[0], kNivel + 11);
}

TEST_F(Sonidos, WithoutADeviceNothingLasts) {
  dispositivo.Cierra();
  EXPECT_FALSE(gestorSonidosStatic->Existe(Toca("LARG", {.bucle = true})));
  EXPECT_EQ(LanzaSonidoStream("LARGO", 1), 0u);
}

// Every file is heard, leaves room for others, and neither begins, ends nor loops with a click.
TEST_F(Sonidos, TheSamplesAreQuietAndClean) {
  std::filesystem::remove_all(carpeta / "DATA/SONIDOS");
  std::filesystem::create_directory_symlink(CarpetaMuestra() + "DATA/SONIDOS", carpeta / "DATA/SONIDOS");
  ASSERT_TRUE(Inicia());
  std::istringstream lista(Lee("DATA/SONIDOS/SONIDOS.LIS"));
  std::set<std::string> ficheros{"M_MENU", "M_DEFECT"};
  for (std::string palabra; lista >> palabra;)
    if (palabra == "*" && lista >> palabra)
      for (const std::string& nombre : gestorDatosSonido->Nombres(Id4(palabra))) ficheros.insert(nombre);
  for (const std::string& nombre : ficheros) {
    LectorWav lector;
    ASSERT_TRUE(lector.Abre("DATA\\SONIDOS\\" + nombre)) << nombre;
    const uint32_t id = LanzaStreamEnBucle(nombre, 1);
    const std::vector<int16_t> oido = Escucha(lector.Cabecera().longitud / 2 + 1).izquierda;
    ParaSonidoStream(id);
    int pico = 0, salto = 0;
    for (size_t i = 1; i + 1 < oido.size(); ++i) {
      pico = std::max(pico, std::abs(oido[i]));
      salto = std::max(salto, std::abs(oido[i] - oido[i - 1]));
    }
    EXPECT_THAT(pico, testing::AllOf(testing::Gt(1000), testing::Lt(20000))) << nombre;
    EXPECT_LE(std::abs(oido.back() - oido[oido.size() - 2]), salto) << nombre;
  }
}
