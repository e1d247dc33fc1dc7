#include "Jugador/Aplicacion/RitmoFrames.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "Base/Plataforma/Reloj.h"
#include "Jugador/Aplicacion/PruebaVelocidad.h"

namespace {

int64_t ahora;
constexpr int64_t kMs = plataforma::kFrecuencia / 1000;

class RitmoFramesTest : public testing::Test {
 protected:
  RitmoFramesTest() {
    ahora = 5'000'000;
    plataforma::PonReloj([] { return ahora; });
  }
  ~RitmoFramesTest() override { plataforma::PonReloj(nullptr); }

  struct Segundos {
    int frames = 0, pintados = 0, seguidosSinPintar = 0;
  };
  // A machine on which the logic and the drawing of a frame take so long, and which wakes up late.
  static Segundos Corre(RitmoFrames& ritmo, int segundos, bool adaptable, int64_t logica, int64_t dibujo,
                        int64_t tarde = 0) {
    Segundos s;
    int seguidos = 0;
    for (const int64_t fin = ahora + segundos * plataforma::kFrecuencia; ahora < fin; ++s.frames) {
      const bool pinta = ritmo.Empieza(25, adaptable);
      ahora += logica;
      if (pinta) {
        ahora += dibujo;
        ritmo.AnotaDibujo(dibujo);
        ++s.pintados;
      }
      seguidos = pinta ? 0 : seguidos + 1;
      s.seguidosSinPintar = std::max(s.seguidosSinPintar, seguidos);
      if (const int64_t siguiente = ritmo.Acaba(); siguiente > ahora) ahora = siguiente + tarde;
    }
    return s;
  }
};

}  // namespace

TEST_F(RitmoFramesTest, KeepsTwentyFiveFramesASecond) {
  const struct {
    const char* maquina;
    bool adaptable;
    int64_t logica, dibujo, tarde;
  } casos[] = {{"fast", false, kMs, kMs, 0},
               {"fast, adaptable", true, kMs, kMs / 2, 0},
               {"late awakenings", false, kMs, kMs, 3 * kMs},
               {"late and adaptable", true, 5 * kMs, 20 * kMs, 2 * kMs},
               {"too slow to draw all", true, 5 * kMs, 50 * kMs, 0}};
  for (const auto& c : casos) {
    RitmoFrames ritmo(24);
    Corre(ritmo, 3, c.adaptable, c.logica, c.dibujo, c.tarde);
    const auto s = Corre(ritmo, 20, c.adaptable, c.logica, c.dibujo, c.tarde);
    EXPECT_NEAR(s.frames, 500, 15) << c.maquina;
    if (c.logica + c.dibujo < 40 * kMs)
      EXPECT_EQ(s.pintados, s.frames) << c.maquina;
    else
      EXPECT_NEAR(s.pintados, 350, 40) << c.maquina;
  }
}

TEST_F(RitmoFramesTest, SomeFramesAreDrawnHoweverSlowTheMachine) {
  for (const int maximo : {0, 1, 4}) {
    RitmoFrames ritmo(maximo);
    const auto s = Corre(ritmo, 60, true, 10 * kMs, 400 * kMs);
    EXPECT_LE(s.seguidosSinPintar, std::max(maximo, 1)) << maximo;
    EXPECT_GT(s.pintados, 60) << maximo;
  }
}

TEST_F(RitmoFramesTest, ALongFrameIsNotMadeUpFor) {
  RitmoFrames ritmo;
  Corre(ritmo, 1, false, kMs, kMs);
  ritmo.Empieza(25, false);
  ahora += 3'000 * kMs;  // a mission was loaded
  EXPECT_EQ(ritmo.Acaba(), ahora);
  ritmo.Empieza(25, false);
  ahora += 10 * kMs;
  EXPECT_EQ(ritmo.Acaba(), ahora + 30 * kMs);
  ritmo.limitado = false;
  ritmo.Empieza(25, false);
  EXPECT_EQ(ritmo.Acaba(), ahora);
}

TEST(PruebaVelocidad, TellsThreeClassesApart) {
  const struct {
    int64_t ms;
    int clase;
  } casos[] = {{10, 3}, {42, 2}, {60, 1}};
  for (const auto& caso : casos) {
    PruebaVelocidad prueba;
    for (int i = 0; i < 499; ++i) ASSERT_EQ(prueba.Anota(i < 50 ? 900 * kMs : caso.ms * kMs), 0);
    EXPECT_EQ(prueba.Anota(caso.ms * kMs), caso.clase);
  }
}
