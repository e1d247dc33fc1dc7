// How scenarios hold the cameras of their viewers.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <polyclipping/clipper.hpp>

#include "Base/utils/GeneradorAleatorio.h"
#include "Base/utils/GestorNotacion.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/Poligono.h"
#include "Cuerpo/Escena/CajaLimiteCamara.h"
#include "Cuerpo/Escena/ControladorLimites3D.h"
#include "Cuerpo/Escena/LimiteCaja.h"
#include "Cuerpo/Escena/LimiteContorno.h"
#include "Cuerpo/Escena/LimiteImagen.h"
#include "Medios/EngineGrafico/NivelesZoom.h"
#include "Medios/EngineGrafico/ProyeccionVista.h"

namespace {

constexpr PuntoEntero2 kVisor{640, 480};
using Clase = EncierroCamara::Clase;

// The way is taken by value because the limit writes the way actually gone back into it. This lets
// tests pass a literal and ignore that result.
Encuadre Desplaza(const LimiteCamara& limite, const Encuadre& e, Punto2 d) { return limite.Desplaza(e, d); }

void EsperaEncuadre(const Encuadre& e, float x, float y, float zoom) {
  EXPECT_NEAR(e.esquina.x, x, 0.05f);
  EXPECT_NEAR(e.esquina.y, y, 0.05f);
  EXPECT_NEAR(e.zoom, zoom, 0.0001f);
}

// Clipper calculates in whole numbers, so points are given in sixteenths of a pixel: 0.5 becomes
// 8.
ClipperLib::IntPoint Fino(Punto2 p) { return {std::lround(p.x * 16), std::lround(p.y * 16)}; }

// Where a view's corner may be, by another's reckoning: the holes of the outline's Minkowski difference with
// the view. That is taken half a pixel smaller, since it may touch the outline.
ClipperLib::Paths Permitido(const std::vector<Punto2>& puntos) {
  ClipperLib::Path contorno;
  for (const Punto2 p : puntos) contorno.push_back(Fino(p));
  const float x = kVisor.x - 0.5f, y = kVisor.y - 0.5f;
  ClipperLib::Paths zonas;
  MinkowskiDiff({Fino({0.5f, 0.5f}), Fino({x, 0.5f}), Fino({x, y}), Fino({0.5f, y})}, contorno, zonas);
  // Orientation is true for outer rings, so only the holes are left.
  std::erase_if(zonas, ClipperLib::Orientation);
  return zonas;
}

}  // namespace

TEST(LimiteImagen, TheViewStaysOnThePicture) {
  const LimiteImagen limite(kVisor, {1000, 600});
  // The corner would reach 400, but 1000 - 640 leaves 360, and half a pixel is kept back.
  EsperaEncuadre(Desplaza(limite, {{300, 0}, 1}, {100, 0}), 359.5f, 0, 1);
  EsperaEncuadre(Desplaza(limite, {{300, 10}, 1}, {0, -50}), 300, 0, 1);
  EsperaEncuadre(limite.Centra({}, {500, 300}, 2), 340, 180, 2);
  // Smaller than the viewer, it is shown in the middle.
  const LimiteImagen menor(kVisor, {500, 400});
  // Half of what is left over on each axis: (500 - 640 - 0.5) / 2 = -70.25 and (400 - 480 - 0.5) /
  // 2 = -40.25.
  EsperaEncuadre(menor.Centra({}, {0, 0}, 1), -70.25f, -40.25f, 1);
  // 0.7 would show more than the picture on both axes, so the zoom rises to 640 / 500 = 1.28. The
  // height seen is then 375, and centred on 200 it begins at 12.5.
  EsperaEncuadre(menor.Centra({}, {250, 200}, 0.7f), -0.25f, 12.5f, 1.28f);
  EXPECT_FALSE(menor.AdmiteZoom({}, 0.7f));
  EXPECT_TRUE(menor.AdmiteZoom({}, 1.4f));
}

// Whatever the player does, the view shows nothing but the good part, and is never stuck in it.
TEST(LimiteContorno, TheViewSlidesAlongTheOutline) {
  const std::vector<Punto2> contornos[] = {
      {{0, 0}, {2000, 0}, {2000, 1500}, {0, 1500}},
      {{400, 0}, {2400, 300}, {2200, 1700}, {900, 1900}, {0, 1000}},
      {{0, 0}, {1000, 0}, {1000, 600}, {2000, 600}, {2000, 1600}, {0, 1600}},  // an L
      {{400, 0}, {1400, 100}, {1400, 600}, {2400, 700}, {2200, 1700}, {900, 1900}, {0, 1000}},
  };
  GeneradorAleatorio azar("CONTORNO");
  for (std::vector<Punto2> contorno : contornos) {
    const ClipperLib::Paths permitido = Permitido(contorno);
    // The outline may be given in either direction, and the limit has to work the same for both.
    for (const bool alReves : {false, true}) {
      if (alReves) std::ranges::reverse(contorno);
      const LimiteContorno limite(kVisor, contorno);
      Encuadre e = limite.Centra({}, {1000, 1000}, 1);
      ASSERT_EQ(e.zoom, 1);
      // Adds up the way really gone. Without it a limit that refused each move would pass the
      // other checks.
      float recorrido = 0;
      for (int i = 0; i < 400; ++i) {
        const float angulo = static_cast<float>(azar.Siguiente() % 628) / 100;
        for (int paso = 0; paso < 20; ++paso) {
          const Encuadre antes = e;
          e = Desplaza(limite, e, {18 * std::cos(angulo), 18 * std::sin(angulo)});
          recorrido += std::hypot(e.esquina.x - antes.esquina.x, e.esquina.y - antes.esquina.y);
          for (const Punto2 p : {Punto2{0, 0}, {640, 0}, {640, 480}, {0, 480}})
            ASSERT_TRUE(poligono::ContieneConBorde(contorno, e.esquina + p))
                << e.esquina.x << ", " << e.esquina.y;
          // In an outline with a notch all four corners can lie inside while an edge of the view
          // crosses it, so the place is also checked against the second reckoning. A point on the
          // border counts, as PointInPolygon gives -1 there.
          ASSERT_TRUE(std::ranges::any_of(
              permitido, [&](const auto& zona) { return PointInPolygon(Fino(e.esquina), zona); }))
              << e.esquina.x << ", " << e.esquina.y;
        }
      }
      EXPECT_GT(recorrido, 30000) << "of " << 400 * 20 * 18;
    }
  }
}

TEST(LimiteContorno, ItComesNearEveryPlaceInside) {
  const std::vector<Punto2> contornos[] = {
      {{0, 0}, {900, 0}, {900, 1000}, {2400, 1000}, {2400, 1800}, {0, 1800}},
      {{0, 0}, {2400, 0}, {2400, 1700}, {1600, 1700}, {1500, 700}, {900, 700}, {800, 1700}, {0, 1700}},
  };
  for (const std::vector<Punto2>& contorno : contornos) {
    const LimiteContorno limite(kVisor, contorno);
    for (float x = 5; x < 2400; x += 30)
      for (float y = 5; y < 1800; y += 30) {
        if (!poligono::Contiene(contorno, {x, y})) continue;
        const Encuadre e = limite.Centra({{-5000, 0}, 1}, {x, y}, 1);
        // The point of the view nearest to the place. It is the place itself when that is in view,
        // and the distance is then 0.
        const Punto2 visto{std::clamp(x, e.esquina.x, e.esquina.x + kVisor.x / e.zoom),
                           std::clamp(y, e.esquina.y, e.esquina.y + kVisor.y / e.zoom)};
        EXPECT_LT(std::hypot(x - visto.x, y - visto.y), 90) << x << ", " << y;
      }
  }
}

TEST(LimiteContorno, AWayThatWasTurnedAsideIsGivenBack) {
  const LimiteContorno limite(kVisor, {{0, 0}, {2000, 1000}, {2000, 3000}, {0, 3000}});
  Punto2 d{0, -20};
  // The view's top right corner is at (1240, 630), where the outline runs at 620. Only 10 of the
  // 20 upwards are free, so the view is led along the slope to the left.
  const Encuadre e = limite.Desplaza({{600, 630}, 1}, d);
  EXPECT_LT(e.esquina.x, 600);  // along the slope
  EXPECT_NEAR(std::hypot(d.x, d.y), 20, 0.01f);
  EXPECT_LT(d.x, 0);
  Punto2 lejos{-5000, 0};
  // A step far beyond the outline is refused whole instead of being shortened, though there is
  // room to the left, and the way stays as it was given.
  EXPECT_EQ(limite.Desplaza(e, lejos), e);
  EXPECT_EQ(lejos, (Punto2{-5000, 0}));
}

TEST(LimiteContorno, AViewThatDoesntFitTakesTheNextLevel) {
  const LimiteContorno limite(kVisor, {{0, 0}, {500, 0}, {500, 400}, {0, 400}});
  EXPECT_FALSE(limite.AdmiteZoom({250, 200}, 1));
  const Encuadre e = limite.Centra({{1, 2}, 4}, {250, 200}, 0.7f);
  // At 1.4 the view measures about 457 by 343, which goes into 500 by 400. At 1 it would be 640 by
  // 480.
  EXPECT_EQ(e.zoom, 1.4f);
  // The view's middle stops at (160.08, 128.06), on the line from (250, 200) to (0, 0), as soon as
  // its left side meets the outline. Limiting each axis by itself would have given (0, 0).
  EsperaEncuadre(limite.Centra(e, {0, 0}, 2), 0.08f, 8.06f, 2);  // on the way there from the middle
  // None that fits: nothing moves.
  const LimiteContorno rendija(kVisor, {{0, 0}, {500, 0}, {500, 40}, {0, 40}});
  EXPECT_EQ(rendija.Centra({{1, 2}, 4}, {250, 20}, 1), (Encuadre{{1, 2}, 4}));
}

TEST(LimiteCaja, AViewWiderThanTheBoxGoesBackToTheMiddleOnly) {
  const LimiteCaja limite(kVisor, {.caja = {100, 100, 200, 1000}});
  // The middle of the box is (200, 600): a view of it begins at (-120, 360).
  EsperaEncuadre(Desplaza(limite, {{-120, 360}, 1}, {50, 0}), -120, 360, 1);
  // 50 to the right would lead past the middle, so it ends there after 40. The same step to the
  // left leads away from the middle and is refused.
  EsperaEncuadre(Desplaza(limite, {{-160, 360}, 1}, {50, 0}), -120, 360, 1);
  EsperaEncuadre(Desplaza(limite, {{-160, 360}, 1}, {-50, 0}), -160, 360, 1);
  EsperaEncuadre(Desplaza(limite, {{-120, 360}, 1}, {0, -500}), -120, 100, 1);
  // The box ends at 1100, and 1100 - 480 = 620 is the last corner that keeps the view within its
  // height.
  EsperaEncuadre(Desplaza(limite, {{-120, 360}, 1}, {0, 500}), -120, 620, 1);
  EsperaEncuadre(limite.Centra({}, {5000, 5000}, 1), -120, 620, 1);
}

TEST(LimiteCaja, ZoomingOutDriftsToTheTurningPoint) {
  EncierroCamara e{.caja = {-2000, -2000, 4000, 4000}, .giro = Punto2{0, 0}, .clase = Clase::TiendeAGiro};
  e.parametro = 0.17f;
  const LimiteCaja limite(kVisor, e);
  // A way of 100 to the turning point, of which 0.5 / 0.83 is gone.
  EsperaEncuadre(limite.PonZoom({{-420, -240}, 1}, {-100, 0}, 0.5f), -640 - 100 + 60.24f, -480, 0.5f);
  // Zooming in doesn't drift: the middle stays at (-100, 0), and half the view is now 160 by 120.
  EsperaEncuadre(limite.PonZoom({{-420, -240}, 1}, {-100, 0}, 2), -100 - 160, -120, 2);
  // At the zoom given by parametro the view is held fast, while at 0.2 it can still be moved.
  EXPECT_EQ(Desplaza(limite, {{0, 0}, 0.17f}, {50, 0}), (Encuadre{{0, 0}, 0.17f}));
  EsperaEncuadre(Desplaza(limite, {{-1700, -1200}, 0.2f}, {50, 0}), -1650, -1200, 0.2f);
  // Turned, a camera that looks at that point goes on doing so.
  EXPECT_TRUE(limite.EstaEnGiro({{-320.4f, -240}, 1}));
  EXPECT_FALSE(limite.EstaEnGiro({{-320.5f, -240}, 1}));
  EsperaEncuadre(limite.CentraTrasGirar({500, 0}, 1, true), -320, -240, 1);
  EsperaEncuadre(limite.CentraTrasGirar({500, 0}, 1, false), 180, -240, 1);
}

TEST(LimiteCaja, WhatMustBeSeenWholeBoundsTheZoom) {
  EncierroCamara e{
      .caja = {0, 0, 400, 400}, .giro = Punto2{200, 200}, .enteroHasta = Rect{100, 100, 200, 200}};
  const LimiteCaja limite(kVisor, e);
  EXPECT_EQ(limite.PonZoom({{0, 0}, 1}, {200, 200}, 2).zoom, 2);
  // At 2.8 the view is only 171 high and would cut the part of 200 that must be whole, so the zoom
  // stays at 2, where it is 240 high.
  EXPECT_EQ(limite.PonZoom({{0, 0}, 2}, {200, 200}, 2.8f).zoom, 2);
  EXPECT_EQ(limite.PonZoom({{0, 0}, 2}, {200, 200}, 0.5f).zoom, 1);  // the whole box is seen by then
}

TEST(LimiteCaja, CirclesAndLines) {
  EncierroCamara e{.caja = {-5000, -5000, 10000, 10000}, .giro = Punto2{0, 0}, .clase = Clase::Circulo};
  e.parametro = 100;
  // The way is 500 long and the circle's radius 100, so the middle stops a fifth of the way along,
  // at (60, 80).
  EsperaEncuadre(Desplaza(LimiteCaja(kVisor, e), {{-320, -240}, 1}, {300, 400}), -320 + 60, -240 + 80, 1);
  e.clase = Clase::Polilinea;
  e.polilinea = {{0, 0}, {1000, 0}, {1000, 1000}};
  const LimiteCaja linea(kVisor, e);
  // The middle wants to be at (400, 300) and takes the nearest point of the line: (400, 0) is 300
  // away, the upright stretch 600.
  EsperaEncuadre(Desplaza(linea, {{-320, -240}, 1}, {400, 300}), 400 - 320, -240, 1);
  EsperaEncuadre(linea.Centra({}, {2000, 700}, 1), 1000 - 320, 700 - 240, 1);
}

TEST(CajaLimiteCamara, WhatAViewShowsOfIt) {
  const auto caja = CajaLimiteCamara::De({-100, -100, 100, 100}, 0, 50);
  const ProyeccionVista vista(mates::DeGrados(30), mates::DeGrados(40), {1000, 1000, 0});
  // A rectangle for each turn of the box. The corners go round a circle of 141.4, hence 142 to
  // each side. Tilted by 40 degrees that is 90.9 up and down, and the height of 50 adds 38.3
  // above, hence 130.
  EXPECT_EQ(caja.EnVistaQueGira(vista, {0, 0, 0}), (Rect{1000 - 142, 1000 - 130, 282, 220}));
  const Rect r = caja.EnVista(vista);
  for (const Vector3& e : caja.esquinas) {
    const PuntoEntero2 p = vista.ProyectaEntero(e);
    EXPECT_TRUE(p.x >= r.x && p.x < r.x + r.ancho && p.y >= r.y && p.y < r.y + r.alto);
  }
}

TEST(ControladorLimites3D, FromItsMissionData) {
  const auto lee = [](const char* texto, ControladorLimites3D& c) {
    GestorNotacion notacion;
    return c.Lee(notacion.LeeTexto(texto)->Raiz());
  };
  ControladorLimites3D c;
  EXPECT_TRUE(lee("[ ]", c));
  EXPECT_EQ(c.clase, Clase::TiendeAGiro);
  EXPECT_EQ(c.parametro, 0);
  EXPECT_FALSE(lee("[ .CONTROLADOR_LIMITES_3D [ .PIVOTADO3D [ .TIPO LIMITE_CIRCULAR ] ] ]", c))
      << "without a box";
  // The corners of the box may come in any order: here the first has the greater x and y but the
  // smaller z.
  EXPECT_TRUE(lee(R"([ .CONTROLADOR_LIMITES_3D [ .PIVOTADO3D [ .TIPO limite_circular .RADIO 30 ]
                       .CAJA_LIMITE_3D ( ( 100 50 -5 ) ( 0 0 10 ) ) ] ])",
                  c));
  EXPECT_EQ(c.clase, Clase::Circulo);
  const ProyeccionVista desdeArriba(0, mates::DeGrados(90));
  const EncierroCamara e = c.EnVista(desdeArriba, {}, Vector3{50, 25, 0});
  // From above, y is turned over in the picture, so a box from 0 to 50 begins at -50, and the
  // turning point's 25 becomes -25.
  EXPECT_EQ(e.caja.y, -50);
  EXPECT_EQ(e.caja.ancho, 100);
  EXPECT_EQ(e.parametro, 30);
  EXPECT_EQ(e.giro, (Punto2{50, -25}));
}

TEST(NivelesZoom, TheNextOnes) {
  // Levels run from the greatest zoom to the smallest, so the next greater one has the lower
  // index. -1 means that there is none, or that the zoom is no level at all.
  EXPECT_EQ(NivelMayorQue(1), 3);
  EXPECT_EQ(NivelMenorQue(1), 5);
  EXPECT_EQ(NivelMayorQue(0.1f), 9);
  EXPECT_EQ(NivelMenorQue(5), 0);
  EXPECT_EQ(NivelMayorQue(4), -1);
  EXPECT_EQ(NivelMenorQue(0.17f), -1);
  EXPECT_EQ(NivelDeZoom(0.25f) - kNivelNormal, 4);
  EXPECT_EQ(NivelDeZoom(0.3f), -1);
}
