/*
 * Builds a small layered picture byte by byte and checks that it loads, draws and is found where
 * it should be. Muestra puts the bytes together with Campos, and the fixture tests write them to
 * disk, load them by name and compare the pixels that come out. A last test needs no file: it sets
 * frame numbers on a bare element and checks which sprite each one picks.
 */
#include "Medios/LibreriaGrafica/ImagenArlc.h"

#include <cmath>

#include "Base/utils/RutasInstalacion.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Superficie.h"
#include "comun/Entorno.h"

namespace {

// Appends the raw memory of each argument in order, so the argument's type decides the field
// width: a plain 2 takes four bytes, uint16_t{7} two, 1.0f four.
template <class... T>
std::string Campos(T... v) {
  std::string s;
  (s.append(reinterpret_cast<const char*>(&v), sizeof v), ...);
  return s;
}

// A 6 x 2 background of 7, and over its column 1 an element of two sprites of 3 x 1: one pixel of 9, two
// pixels of 8.
std::string Muestra() {
  using namespace std::string_literals;
  std::string s = "rlcA"s + Campos(6, 2, 1);
  for (int i = 0; i < 12; ++i) s += Campos(uint16_t{7});
  // The name fills 32 bytes, 6 letters and 26 zeros. After it come the number of sprites and the
  // position, x 1 and y 0.
  s += "rlcS" + "Puerta"s + std::string(26, '\0') + Campos(2, 1.0f, 0.0f);
  // Campos(0) is the row table, a single offset. The row then reads: skip 1, draw 1 pixel of
  // 0x0009, skip 1, which adds up to the width of 3.
  const std::string uno = Campos(0) + "\x01\x01\x09\x00\x01"s,
                    dos = Campos(0) + "\x00\x02\x08\x00\x08\x00\x01"s;
  s += "rlc "s + Campos(3, 1, 0, static_cast<int>(uno.size())) + uno;
  s += "rlc "s + Campos(3, 1, 0, static_cast<int>(dos.size())) + dos;
  return s;
}

using Fila = std::vector<uint16_t>;

}  // namespace

class ImagenArlcTest : public Entorno {};

TEST_F(ImagenArlcTest, DrawsTheFrameOfEachElement) {
  Pon("DATA/M.ARLC", Muestra());
  ImagenArlc imagen;
  ASSERT_TRUE(imagen.CargaPorNombre("DATA\\M.ARLC"));
  ElementoArlc* const puerta = imagen.BuscaElemento("PUERTA");
  ASSERT_TRUE(puerta);
  Superficie s(7, 2);
  imagen.Pinta(AreaDibujo(s), {1, 0});
  EXPECT_EQ(Fila(s.Fila(0), s.Fila(1)), (Fila{0, 7, 8, 8, 7, 7, 7}));
  // Until here the second sprite showed. Drawing again repaints the background first, so the old
  // 8s vanish.
  puerta->fotograma = 0;
  imagen.Pinta(AreaDibujo(s), {1, 0});
  EXPECT_EQ(Fila(s.Fila(0), s.Fila(1)), (Fila{0, 7, 7, 9, 7, 7, 7}));
  EXPECT_EQ(imagen.BuscaElemento("otra"), nullptr);

  // Each shorter beginning of the file must be refused, and must also unload the picture loaded
  // before.
  for (size_t n = 0; n < Muestra().size(); ++n) {
    Pon("DATA/CORTA.ARLC", Muestra().substr(0, n));
    EXPECT_FALSE(imagen.CargaPorNombre("DATA\\CORTA.ARLC")) << n;
    EXPECT_FALSE(imagen.Cargada());
  }
}

TEST_F(ImagenArlcTest, IsAlsoFoundOnTheMediumButNotBesideIt) {
  Pon("disc/DATA/M.ARLC", Muestra());
  Pon("SECRET.ARLC", Muestra());
  RutasInstalacion rutas;
  rutas.medio = (carpeta / "disc/").string();
  rutasInstalacion = &rutas;
  ImagenArlc imagen;
  EXPECT_TRUE(imagen.CargaPorNombre("DATA\\M.ARLC"));
  EXPECT_FALSE(imagen.CargaPorNombre("..\\SECRET.ARLC"));
  // The global pointer would otherwise outlive the local rutas.
  rutasInstalacion = nullptr;
}

TEST(ElementoArlc, FramesOutsideTheSprites) {
  using enum ModoFotograma;
  // With four sprites, IdaYVuelta runs 0 1 2 3 3 2 1 0, so 5 gives 2 and 8 starts again at 0.
  // Negative frames count back from the last sprite: -1 gives 2.
  const struct {
    ModoFotograma modo;
    float fotograma;
    int indice;
  } casos[] = {{Tope, 9, 3},       {Tope, -2, 0},       {Tope, 2.9f, 2},     {Bucle, 5.7f, 1},
               {Bucle, -1, 2},     {Bucle, -4, 3},      {IdaYVuelta, 5, 2},  {IdaYVuelta, 7, 0},
               {IdaYVuelta, 8, 0}, {IdaYVuelta, -1, 2}, {IdaYVuelta, -5, 1}, {Bucle, NAN, 0}};
  ElementoArlc e;
  e.modo = Bucle;
  EXPECT_EQ(e.IndiceFotograma(), -1);
  e.sprites.resize(4);
  for (const auto& c : casos) {
    e.modo = c.modo;
    e.fotograma = c.fotograma;
    EXPECT_EQ(e.IndiceFotograma(), c.indice) << static_cast<int>(c.modo) << " at " << c.fotograma;
  }
}
