#include <gtest/gtest.h>

#include <algorithm>

#include "Medios/EngineGrafico/ControlClima.h"
#include "Medios/EngineGrafico/Lluvia.h"
#include "Medios/EngineGrafico/Nieve.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Superficie.h"

namespace {

constexpr int kAncho = 320, kAlto = 240;

ControlClima Tras(TipoClima tipo, int ticks, int primero = -1) {
  ControlClima c(tipo, primero);
  for (int i = 0; i < ticks; ++i) c.Actualiza();
  return c;
}

int Pintados(const Superficie& s) {
  int n = 0;
  for (int y = 0; y < s.Alto(); ++y)
    n += static_cast<int>(s.Ancho() - std::count(s.Fila(y), s.Fila(y) + s.Ancho(), 0));
  return n;
}

// Snow or rain on black.
struct Cielo {
  explicit Cielo(bool nieva) : conNieve(nieva) { Pinta({}); }
  void Pasa(int ticks, float intensidad = 1, float viento = 0) {
    for (int i = 0; i < ticks; ++i) {
      nieve.Actualiza(1);
      lluvia.Actualiza(1, intensidad, viento);
    }
  }
  Superficie Pinta(const DesplazamientoVista& d) {
    Superficie s(kAncho, kAlto);
    if (conNieve)
      nieve.Pinta(AreaDibujo(s), d);
    else
      lluvia.Pinta(AreaDibujo(s), 1, d);
    return s;
  }
  bool conNieve;
  Nieve nieve;
  Lluvia lluvia;
};

}  // namespace

TEST(ControlClima, GoesThroughItsCurvesAgainAndAgain) {
  const struct {
    TipoClima tipo;
    int ticks, primero;
    float intensidad, viento;
  } casos[]{{TipoClima::Lluvia, 5250, -1, 0, 0},          {TipoClima::Lluvia, 5250 + 300, -1, 0.3f, 0.7f},
            {TipoClima::Lluvia, 600, 0, 0.6f, 0.6f},      {TipoClima::Lluvia, 600 + 150, 0, 0.575f, 0.5f},
            {TipoClima::Lluvia, 39 * 600, 0, 0.6f, 0.8f}, {TipoClima::Lluvia, 40 * 600, 0, 0.6f, 0.7f},
            {TipoClima::Lluvia, 41 * 600, 0, 0.5f, 0.4f}, {TipoClima::Nieve, 300, -1, 0.5f, 0.7f}};
  for (const auto& c : casos) {
    const ControlClima clima = Tras(c.tipo, c.ticks, c.primero);
    EXPECT_NEAR(clima.Intensidad(), c.intensidad, 1e-5) << c.ticks;
    EXPECT_NEAR(clima.Viento(), c.viento, 1e-5) << c.ticks;
  }
  ControlClima quieto = Tras(TipoClima::Nieve, 300);
  quieto.enMarcha = false;
  for (int i = 0; i < 300; ++i) quieto.Actualiza();
  EXPECT_NEAR(quieto.Intensidad(), 0.5f, 1e-5);
}

TEST(Clima, FallsOverTheSceneAndNotOverTheScreen) {
  for (const bool nieva : {false, true}) {
    Cielo uno(nieva), otro(nieva);
    uno.Pasa(50);
    otro.Pasa(50);
    const Superficie antes = uno.Pinta({});
    EXPECT_GT(Pintados(antes), 800);
    EXPECT_TRUE(antes == otro.Pinta({})) << "the same on every run";

    // The view goes 5 to the right and 3 up, at twice the size; nothing else moves.
    const Superficie luego = uno.Pinta({{5, -3}, 2});
    for (int y = 20; y < kAlto - 20; ++y)
      ASSERT_TRUE(std::equal(antes.Fila(y) + 20, antes.Fila(y) + kAncho - 40, luego.Fila(y + 6) + 10)) << y;
    EXPECT_NEAR(Pintados(luego), Pintados(antes), 100) << "what leaves at one side comes in at the other";
    EXPECT_GT(Pintados(uno.Pinta({{1e9f, -1e9f}, 4})), 800);
  }
}

TEST(Lluvia, ThickensAndLeans) {
  int antes = 0;
  for (const float intensidad : {0.0f, 0.1f, 0.5f, 1.0f, 3.0f}) {
    Cielo cielo(false);
    cielo.Pasa(20, intensidad);
    const int n = Pintados(cielo.Pinta({}));
    EXPECT_NEAR(n, std::min(intensidad, 1.0f) * 300 * 6.5f, 150) << intensidad;
    EXPECT_GE(n, antes);
    antes = n;
  }
  // A pixel's lower neighbours show where the drops lean.
  for (const float viento : {-1.0f, 0.0f, 1.0f}) {
    Cielo cielo(false);
    cielo.Pasa(20, 1, viento);
    const Superficie s = cielo.Pinta({});
    int inclina = 0;
    for (int y = 0; y + 1 < kAlto; ++y)
      for (int x = 1; x + 1 < kAncho; ++x)
        if (s.Fila(y)[x]) inclina += (s.Fila(y + 1)[x + 1] != 0) - (s.Fila(y + 1)[x - 1] != 0);
    EXPECT_NEAR(inclina, viento * 800, 250) << viento;
  }
}
