/*
 * Checks where a lamp's light falls on the ground and what it shows. The first test paints an
 * empty scene, so whatever isn't black in the picture is light, and Iluminado measures it while
 * the lamp is moved, narrowed and put out. The second one paints the lamp's item directly, without
 * a view, and hands it a made-up scene to copy from.
 */
#include "Medios/EngineGrafico/GELuz.h"

#include <gtest/gtest.h>

#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/GEFondo3D.h"
#include "Medios/EngineGrafico/GEItemDibujo.h"
#include "Medios/EngineGrafico/VistaFondo.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Superficie.h"

namespace {

// The smallest rectangle around all that isn't black.
Rect Iluminado(const Superficie& s) {
  Rect r;
  for (int y = 0; y < s.Alto(); ++y)
    for (int x = 0; x < s.Ancho(); ++x)
      if (s.Fila(y)[x]) r = r.ancho ? Union(r, {x, y, 1, 1}) : Rect{x, y, 1, 1};
  return r;
}

}  // namespace

TEST(GELuz, LightsTheGroundAtNight) {
  GEFondo3D fondo;
  VistaFondo& vista = fondo.CreaVista();
  vista.PonTamano(300, 200);
  vista.PonAngulos(0, mates::DeGrados(90), {50, 100});
  int sello = 0;
  const auto pinta = [&] {
    Superficie s(300, 200);
    vista.Pinta(AreaDibujo(s), ++sello);
    return Iluminado(s);
  };
  {
    GELuz luz(fondo, {-40, 0, 200}, {0, 0, 0}, 20);
    EXPECT_EQ(pinta().ancho, 0) << "by day";
    fondo.PonModoLuz(1);
    const Rect alta = pinta();
    EXPECT_NEAR(alta.x, 50 - 20, 3);
    EXPECT_NEAR(alta.alto, 40, 4);
    // The patch reaches 20 to the near side of the target and 20 * (1 + factor) to the far side.
    EXPECT_NEAR(alta.ancho, 20 * (2 + GELuz::FactorLongitud({-40, 0, 200}, {})), 5);

    luz.PonOrigen({-40, 0, 40});
    EXPECT_GT(pinta().ancho, alta.ancho + 10) << "a low lamp throws its light far";
    luz.PonSemiancho(10);
    EXPECT_NEAR(pinta().alto, 20, 3);
    luz.PonDestino({-40, 40, 0});
    EXPECT_GT(pinta().alto, pinta().ancho) << "turned away from us";
    luz.PonEncendida(false);
    EXPECT_EQ(pinta().ancho, 0);
    EXPECT_FALSE(luz.EstaEncendida());
  }
  EXPECT_TRUE(fondo.GetItems(kCapaLuces).empty());
}

TEST(GELuz, BringsOutTheSceneByDay) {
  GEFondo3D fondo;
  const GELuz luz(fondo, {0, 0, 200}, {0, 0, 0}, 20);
  GEItemDibujo& item = *fondo.GetItems(kCapaLuces)[0];
  const CamaraVista camara(0, mates::DeGrados(90), {50, 50, 0});
  // Each pixel gets its own place in the scene as its colour. At zoom 2 a pixel is half a unit, so
  // column 96 must hold 48.
  const CopiaEscena copia = [](Superficie& s, Punto2 desde, float paso) {
    EXPECT_EQ(paso, 0.5f);
    for (int y = 0; y < s.Alto(); ++y)
      for (int x = 0; x < s.Ancho(); ++x)
        s.Fila(y)[x] = static_cast<uint16_t>(desde.x + static_cast<float>(x) * paso);
  };
  Superficie s(200, 200);
  item.PreparaVista(0, camara, {}, 1);
  item.PintaConMascara(AreaDibujo(s), 0, camara, {{}, 2, &copia}, nullptr);
  for (int x = 96; x < 104; ++x) EXPECT_EQ(s.Fila(100)[x], x / 2) << x;
  // The lamp's 20 units are 40 pixels around column 100, so column 40 lies outside.
  EXPECT_EQ(s.Fila(100)[40], 0);
}
