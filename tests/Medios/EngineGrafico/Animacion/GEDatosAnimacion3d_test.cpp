#include "Medios/EngineGrafico/Animacion/GEDatosAnimacion3d.h"

#include "../../../../sample/herramientas/EscritorABI.h"
#include "Medios/EngineGrafico/Animacion/GestorDatosAnimacion3d.h"
#include "comun/Entorno.h"
#include "comun/Persona.h"

namespace {

std::span<const uint8_t> Bytes(const std::string& s) {
  return {reinterpret_cast<const uint8_t*>(s.data()), s.size()};
}

CanalAnimacion3d Canal() {
  const Cuaternion medio = Cuaternion::DeEje({0, 0, 1}, 1);
  return {{{0, {0, 0, 0}}, {10, {10, 0, 0}}, {20, {0, 0, 0}}}, {{0, {}}, {10, medio}, {20, {}}}};
}

}  // namespace

TEST(Animacion3d, BlendsBetweenKeysAndAroundLoops) {
  const CanalAnimacion3d canal = Canal();
  TablaCanales3d t;
  t.dePartes = {&canal, nullptr};
  const struct {
    float frame;
    bool bucle;
    float x;
  } casos[] = {{-1, false, 0}, {0, false, 0}, {2.5f, false, 2.5f}, {15, false, 5},
               {30, false, 0}, {15, true, 5}, {19, true, 1},       {-5, true, 5}};
  for (const auto& c : casos)
    EXPECT_FLOAT_EQ(t.GetPosicion(0, {c.frame, 20, c.bucle}).x, c.x) << c.frame << c.bucle;
  EXPECT_NEAR(t.GetRotacion(0, {5}).z, std::sin(0.25), 1e-3);
  EXPECT_EQ(t.GetPosicion(1, {5}), Vector3());
  EXPECT_EQ(t.GetRotacion(1, {5}), Cuaternion());

  // A single key holds for the whole loop.
  const CanalAnimacion3d quieto{{{0, {3, 0, 0}}}, {}};
  t.dePartes = {&quieto};
  EXPECT_EQ(t.GetPosicion(0, {7, 10, true}).x, 3);
}

TEST(GEDatosAnimacion3d, ReadsEveryVersion) {
  const auto original = Persona();
  ASSERT_TRUE(original);
  ParametrosDibujo3d p;
  PosePartes3d una, otra;
  for (const VersionModelo& version : kVersionesModelo)
    for (const bool reduce : {false, true}) {
      SCOPED_TRACE(std::string(version.letras) + (reduce ? " reduced" : ""));
      const std::string fichero = EscritorABI(original->modelo, original->animaciones, version).Bytes();
      GEDatosAnimacion3d d;
      ASSERT_TRUE(d.Lee(Bytes(fichero), "test", reduce));
      ASSERT_EQ(d.animaciones.Numero(), original->animaciones.Numero());
      EXPECT_EQ(d.modelo.malla.BuscaParte("bip01 HEAD"), version.nombresPartes ? 6 : -1);
      EXPECT_EQ(d.modelo.malla.BuscaFila("sombra"), version.nombresFilas ? 1 : -1);
      EXPECT_EQ(d.modelo.malla.filas[0].esquinas[9].u, original->modelo.malla.filas[0].esquinas[9].u);
      for (int i = 0; i < d.animaciones.Numero(); ++i) {
        const Animacion3d &a = *original->animaciones.Get(i), &b = *d.animaciones.Get(i);
        EXPECT_EQ(a.frames, b.frames);
        for (float frame = 0; frame < static_cast<float>(a.frames); frame += 0.75f) {
          p.pistas[0] = {&a.canales, {frame}};
          original->modelo.Posa(p, una);
          p.pistas[0] = {&b.canales, {frame}};
          d.modelo.Posa(p, otra);
          for (size_t k = 0; k < una.partes.size(); ++k)
            ASSERT_LT(LongitudCuadrada(una.partes[k].posicion - otra.partes[k].posicion), 0.25f)
                << i << " " << frame << " " << k;
        }
      }
    }
}

class Modelos : public Entorno {};

TEST_F(Modelos, TheCacheLoadsEachFileOnceAndSurvivesBadOnes) {
  const auto persona = Persona();
  Pon("DATA/ANIMS/ABI/UNO.ABI",
      EscritorABI(persona->modelo, persona->animaciones, kVersionesModelo[4]).Bytes());
  Pon("DATA/ANIMS/ABI/MALO.ABI", "LDMB1070");
  GestorDatosAnimacion3d gestor("DATA\\ANIMS\\ABI");
  const auto uno = gestor.BuscaOCarga("Uno.abi");
  EXPECT_TRUE(uno->Cargado());
  EXPECT_FALSE(uno->modelo.malla.TieneNormales());
  EXPECT_EQ(gestor.BuscaOCarga("UNO.ABI", true), uno);
  EXPECT_TRUE(uno->modelo.malla.TieneNormales());

  for (const char* nombre : {"MALO.ABI", "FALTA.ABI"}) {
    const auto animador = gestor.CreaAnimador(nombre);
    EXPECT_FALSE(animador->Datos().Cargado());
    EXPECT_FALSE(animador->PonAnimacionPorNombre("ANDAR"));
    animador->Avanza(1);
    PosePartes3d pose;
    EXPECT_FALSE(animador->Datos().modelo.Posa(animador->parametros, pose));
  }
}

TEST(GestorMateriales, KeepsEqualTexturesOnce) {
  GestorMateriales g;
  std::vector<uint8_t> texeles(64 * 4);
  for (size_t i = 0; i < texeles.size(); ++i) texeles[i] = static_cast<uint8_t>(i * 7);
  std::vector<Rgb> colores(256, Rgb{255, 0, 0});
  EXPECT_EQ(g.Anade("Lona", 64, 4, texeles, colores), 0);
  EXPECT_EQ(g.Anade("Tela", 64, 4, texeles, colores), 0);
  colores[0] = {};
  EXPECT_EQ(g.Anade("Lona", 64, 4, texeles, colores), 1);
  for (const auto& [ancho, alto] : {std::pair(0, 8), {24, 16}, {512, 8}, {64, 8}})
    EXPECT_EQ(g.Anade("Mala", ancho, alto, texeles, colores), -1) << ancho;
  EXPECT_EQ(g.Busca("LONA"), 0);
  EXPECT_EQ(g.Busca("Tela"), 0);
  EXPECT_EQ(g.Busca("tela"), -1) << "second names count their letters' case";
  EXPECT_EQ(g[0].GetTextura(0).colores[5], 0xF800);

  const std::vector<uint8_t> filas = g[0].texeles;
  g.PonEnBandas(true);
  EXPECT_EQ(g[0].texeles[static_cast<size_t>(Textura::Posicion(5, 3, true))], filas[3 * 256 + 5]);
  g.PonEnBandas(false);
  EXPECT_EQ(g[0].texeles, filas);
}
