/*
 * Checks the way of a 3D model from its pose to a finished picture, and each stage on its own.
 * Posa places the parts, Transforma turns their vertices into the view, Dibuja fills the canvas
 * and Codifica makes a graphic of it. The people are compared with kept pictures; the other model
 * tests use a tiny made-up mesh whose numbers can be worked out by hand. The last two tests leave
 * models out and look at the canvas and at the drawing of single faces.
 */
#include "Medios/EngineGrafico/GEModelo3d.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/LienzoModelo.h"
#include "Medios/EngineGrafico/ProyeccionVista.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/BufferRaster.h"
#include "Medios/LibreriaGrafica/FilasPoligono.h"
#include "comun/Persona.h"
#include "comun/Png.h"

namespace {

// Draws a model as it stands, with its shadow, and puts it where a floor of this view would have it.
void Pinta(const AreaDibujo& area, int x, int y, const GEModelo3d& modelo, const ParametrosDibujo3d& p,
           Angulo rumbo, double inclinacion, LienzoModelo& lienzo) {
  PosePartes3d pose;
  VerticesVista3d vertices, sombra;
  // The view is turned against the heading instead of turning the model itself.
  const ProyeccionVista vista(0 - rumbo, mates::DeGrados(inclinacion));
  ASSERT_TRUE(modelo.Posa(p, pose));
  ASSERT_TRUE(modelo.Transforma(pose, vertices, p.fila, vista));
  ASSERT_TRUE(modelo.TransformaSombra(p, pose, sombra, rumbo, vista));
  Caja3d caja = vertices.caja;
  // The canvas gets its size before anything is drawn, so the box has to hold the shadow as well
  // as the body.
  caja.Incluye(sombra.caja);
  ASSERT_TRUE(lienzo.AjustaACaja(caja));
  modelo.Dibuja(p, vertices, &sombra, lienzo);
  BufferRaster g;
  lienzo.Codifica(g, 1);
  area.PintaGrafico(x, y, &g);
}

// A root with two arms, of which only the second one has a hand; one box of four vertices each.
GEMalla3d Malla() {
  GEMalla3d m;
  m.filas.resize(2);
  // Each number is the parent's index, and parents come before their children. The pivots stand at
  // x = 0, 10, 20 and 30.
  for (const int padre : {-1, 0, 0, 2}) {
    ParteMalla p;
    p.padre = padre;
    p.pivote = {static_cast<float>(m.partes.size()) * 10, 0, 0};
    m.partes.push_back(p);
    for (FilaMalla& f : m.filas) {
      const auto n = static_cast<uint32_t>(f.vertices.size());
      f.deParte.push_back({n, n + 4});
      // The fourth vertex is the pivot itself, so the others can be measured from it.
      for (const Vector3 v : {Vector3{1, 0, 0}, Vector3{0, 1, 0}, Vector3{0, 0, 1}, Vector3{}})
        f.vertices.push_back(p.pivote + v);
    }
  }
  // In the second row the hand has an empty range; its vertices stay in the list, but no part
  // refers to them.
  m.filas[1].deParte[3] = {};
  return m;
}

}  // namespace

TEST(GEModelo3d, APersonWalksAndRuns) {
  for (const char* quien : {"PROTA", "GUARDIA"}) {
    const auto datos = Persona(quien);
    ASSERT_TRUE(datos);
    Superficie hoja(8 * 56, 8 * 62);
    hoja.Limpia(124, 142, 100);
    LienzoModelo lienzo;
    ParametrosDibujo3d p;
    p.colorSombra = {60, 70, 48};
    // Each row is a heading, 45 degrees on from the last, walking and running by turns. Each
    // column is an eighth of the animation further on; with 10 frames, column 1 stands at 1.25,
    // between two frames.
    for (int i = 0; i < 8; ++i)
      for (int k = 0; k < 8; ++k) {
        const Animacion3d& a =
            *datos->animaciones.Get(datos->animaciones.BuscaIndice(i % 2 ? "CORRER" : "ANDAR"));
        p.pistas[0] = {&a.canales,
                       {static_cast<float>(a.frames * k) / 8, static_cast<float>(a.frames), true}};
        Pinta(AreaDibujo(hoja), 56 * k + 30, 62 * i + 50, datos->modelo, p, mates::DeGrados(45 * i), 40,
              lienzo);
      }
    EXPECT_TRUE(MuestraImagen(hoja, quien, 20));
  }
}

TEST(GEModelo3d, WhoeverCarriesAVisiblePartIsPosed) {
  GEModelo3d modelo;
  modelo.malla = Malla();
  ParametrosDibujo3d p;
  PosePartes3d pose;
  const struct {
    uint64_t mascara;
    int fila;
    uint64_t visibles;
  } casos[] = {{~uint64_t{0}, 0, 15}, {8, 0, 13}, {2, 0, 3}, {8, 1, 0}, {~uint64_t{0}, 1, 7}, {8, -1, 13}};
  for (const auto& c : casos) {
    p.mascara = c.mascara;
    EXPECT_TRUE(modelo.Posa(p, pose, nullptr, c.fila));
    EXPECT_EQ(pose.visibles, c.visibles) << c.mascara << " " << c.fila;
  }
  EXPECT_FALSE(modelo.Posa(p, pose, nullptr, 2));
  VerticesVista3d v;
  p.mascara = 0;
  modelo.Posa(p, pose);
  EXPECT_FALSE(modelo.Transforma(pose, v, 0, ProyeccionVista(0, 0))) << "nothing is visible";
}

TEST(GEModelo3d, BlendsTracksScalesAndLetsOthersPose) {
  // Turns the second arm by a quarter before the base class places it, so whatever hangs on it
  // must follow.
  struct Gira : ModificadorPose {
    bool QuiereParte(int parte) const override { return parte == 2; }
    void ColocaParte(int parte, PoseParte& pose, const PoseParte* padre, const ParteMalla& malla,
                     const ParteMalla* mallaPadre) const override {
      pose.rotacionLocal = Cuaternion::DeEje({0, 0, 1}, mates::kPi / 2);
      ModificadorPose::ColocaParte(parte, pose, padre, malla, mallaPadre);
    }
  };
  GEModelo3d modelo;
  modelo.malla = Malla();
  const CanalAnimacion3d sube{{{0, {0, 0, 8}}}, {}}, baja{{{0, {0, 0, -8}}}, {}};
  TablaCanales3d una, otra;
  // Only the root moves. The other parts have no channel and keep their place relative to their
  // parent.
  una.dePartes = {&sube, nullptr, nullptr, nullptr};
  otra.dePartes = {&baja, nullptr, nullptr, nullptr};
  ParametrosDibujo3d p;
  p.pistas = {ParametrosDibujo3d::Pista{&una, {}}, ParametrosDibujo3d::Pista{&otra, {}}};
  p.peso = 0.75f;
  PosePartes3d pose;
  modelo.Posa(p, pose);
  // The weight is the first track's share: 8 * 0.75 - 8 * 0.25 = 4. The arm has this height from
  // the root.
  EXPECT_EQ(pose.partes[1].posicion, (Vector3{10, 0, 4}));
  p.escala = 2;
  modelo.Posa(p, pose, nullptr, -1, {0, 0, 1});
  // The point given last is taken off before scaling: (4 - 1) * 2 = 6, and 10 * 2 = 20 across.
  EXPECT_EQ(pose.partes[1].posicion, (Vector3{20, 0, 6}));

  // The hand, which hangs on the turned arm, stands beside it instead of before it.
  p = {};
  const Gira gira;
  modelo.Posa(p, pose, &gira);
  EXPECT_EQ(pose.partes[2].posicion, (Vector3{20, 0, 0}));
  EXPECT_NEAR(pose.partes[3].posicion.x, 20, 1e-5);
  // Only the distance counts here, not to which side the arm turns.
  EXPECT_NEAR(std::abs(pose.partes[3].posicion.y), 10, 1e-5);
}

TEST(GEModelo3d, PartsThatFaceTheViewerKeepTheirSize) {
  GEModelo3d modelo;
  modelo.malla = Malla();
  for (ParteMalla& parte : modelo.malla.partes) parte.marcas = ParteMalla::kDeCara;
  ParametrosDibujo3d p;
  PosePartes3d pose;
  VerticesVista3d v;
  for (const float escala : {1.0f, 0.25f}) {
    p.escala = escala;
    modelo.Posa(p, pose);
    ASSERT_TRUE(modelo.Transforma(pose, v, 0, ProyeccionVista(mates::DeGrados(70), mates::DeGrados(40))));
    // Although the view is turned by 70 degrees and tilted by 40, the part's own x still points
    // right and its z up, at full length.
    EXPECT_NEAR(v.vertices[0].x - v.vertices[3].x, escala, 1e-5) << "to the right";
    EXPECT_NEAR(v.vertices[2].y - v.vertices[3].y, -escala, 1e-5) << "up";
  }
}

TEST(LienzoModelo, EdgesAreSoftAndStraysVanish) {
  LienzoModelo lienzo;
  ASSERT_TRUE(lienzo.AjustaACaja({{10, 20, 0}, {18, 26, 1}}));
  // This reference is used again after the canvas changes its size, so the buffers are always
  // reached through it.
  const Hoja3d& hoja = lienzo.Hoja();
  const auto pon = [&](int x, int y, int nivel) {
    // The sheet may begin outside the box, so places are counted from its own corner.
    const int en = (y - hoja.sitio.y) * hoja.sitio.ancho + x - hoja.sitio.x;
    hoja.color[en] = 0x1234;
    // The level sits in the top byte and the depth in the low bits.
    hoja.z32[en] = static_cast<uint32_t>(nivel) << 24 | 7;
  };
  for (int y = 21; y < 25; ++y)
    for (int x = 10; x < 14; ++x) pon(x, y, y == 24 ? 3 : 10);
  pon(17, 20, 10);
  BufferRaster g;
  lienzo.Codifica(g, 3);
  EXPECT_EQ(g.Ancho(), 8);
  EXPECT_EQ(g.Alto(), 6);
  EXPECT_EQ(g.puntoX, -10);
  std::string clases(8 * 6, '.');
  for (size_t y = 0; y < 6; ++y)
    for (const TramoFila& t : g.Fila(static_cast<int>(y)))
      for (size_t x = t.desde; x < t.fin; ++x) clases[y * 8 + x] = t.esBorde ? '+' : '#';
  // The stray at the top right is gone. The upper corners turn soft though their level is 10, and
  // the bottom row is soft all along with its level of 3.
  EXPECT_EQ(clases,
            "........"
            "+##+...."
            "####...."
            "####...."
            "++++...."
            "........");
  // Empty again, whatever its next size.
  ASSERT_TRUE(lienzo.AjustaACaja({{0, 0, 0}, {12, 4, 0}}));
  // A box of 12 by 4 has a margin of one pixel all around, hence 14 by 6.
  EXPECT_TRUE(std::all_of(hoja.z32, hoja.z32 + 14 * 6, [](uint32_t e) { return e == kProfundidadVacia; }));
  EXPECT_FALSE(lienzo.AjustaACaja({{0, 0, 0}, {0, 4, 0}}));
  EXPECT_FALSE(lienzo.AjustaACaja({{0, 0, 0}, {5000, 4, 0}}));
  lienzo.Codifica(g, 0);
  EXPECT_TRUE(g.Vacio());
}

TEST(Rasterizador, StaysInThePictureAndInRange) {
  // The fixed seed gives the same faces in every run, so a reported number leads back to its face.
  std::mt19937 azar(5);
  constexpr int kAncho = 40, kAlto = 30;
  std::vector<uint16_t> color(kAncho * kAlto);
  std::vector<uint32_t> z(color.size());
  // The sheet covers x from -5 to 34 and y from 3 to 32, while wide faces reach from -10 to 50 and
  // from 0 to 50, past all its sides.
  const Hoja3d hoja{color.data(), nullptr, z.data(), {-5, 3, kAncho, kAlto}};
  int pintados = 0;
  for (int vez = 0; vez < 20000; ++vez) {
    // Any corners, also crossed ones and slivers that are seen from the side.
    std::vector<Esquina3d> cara(3 + azar() % 3);
    const auto lado = [&](float n) { return static_cast<float>(azar() % 1000) / 1000 * n; };
    const float ancho = vez % 3 ? 60 : 2;
    for (Esquina3d& e : cara) e = {lado(ancho) - 10, lado(50), lado(65499), 10, 0, 0};
    // Without this, pixels of earlier faces would be taken for this one's.
    std::fill(z.begin(), z.end(), kProfundidadVacia);
    RasterizaColor(hoja, cara, 1, PruebaTramo::EtiquetaEscribe);

    // In each row the depth goes from what the face's plane has at one end to what it has at the other, and
    // never beyond what the corners have.
    const auto [cercana, lejana] = std::ranges::minmax(cara, {}, &Esquina3d::z);
    const std::span<const Esquina3d> esquinas(cara);
    const Rampa r = PlanoPoligono(esquinas).Reparte(cara[0].z, cara[1].z, cara.back().z);
    for (int y = 0; y < kAlto; ++y) {
      const uint32_t *fila = &z[static_cast<size_t>(y * kAncho)], *fin = fila + kAncho;
      const auto vacio = [](uint32_t e) { return e == kProfundidadVacia; };
      // From a to b is the first painted run of the row; in an empty row both end up at fin.
      const uint32_t* a = std::find_if_not(fila, fin, vacio);
      const uint32_t* b = std::find_if(a, fin, vacio);
      if (a == b) continue;
      pintados += static_cast<int>(b - a);
      const auto plano = [&](const uint32_t* p) {
        // The plane is asked in the sheet's coordinates, so column 0 of row 0 is (-5, 3). Its
        // value may go beyond the corners and is clamped to their range.
        return std::clamp<double>(r.En(static_cast<int>(p - fila) - 5, y + 3), cercana.z, lejana.z);
      };
      // The braces matter: this form returns copies, while the one with two arguments would return
      // references to temporaries that are gone.
      const auto [cerca, lejos] = std::minmax({plano(a), plano(b - 1)});
      for (const uint32_t* p = a; p < b; ++p) {
        ASSERT_GE(*p & 0xFFFF, std::floor(cerca) - 1) << vez;
        ASSERT_LE(*p & 0xFFFF, lejos + 1) << vez;
        ASSERT_EQ(NivelDe(*p), 10) << vez;
      }
    }
  }
  // The checks above run only on painted pixels, so a rasterizer that draws nothing would pass
  // them.
  EXPECT_GT(pintados, 100000);
}
