#include "Medios/EngineGrafico/Animacion/GEAnimador3d.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {

// 0 plays once, 1 loops, 2 goes back and forth, 3 hands over to 1, 4 is empty; 5 is longer than the others.
TablaAnimaciones3d Tabla() {
  TablaAnimaciones3d t;
  for (int i = 0; i < 6; ++i) {
    Animacion3d a;
    a.nombre = std::string(1, static_cast<char>('A' + i));
    a.frames = i == 4 ? 0 : i == 5 ? 20 : 10;
    a.rebota = i == 2;
    t.Anade(a);
  }
  t.PonBucle(1, true);
  t.PonSiguiente(3, 1);
  return t;
}

std::unique_ptr<GEAnimador3d> Animador() {
  auto datos = std::make_shared<GEDatosAnimacion3d>();
  datos->animaciones = Tabla();
  return std::make_unique<GEAnimador3d>(datos);
}

}  // namespace

TEST(PistaAnimacion3d, StaysInItsAnimation) {
  const TablaAnimaciones3d tabla = Tabla();
  const float infinito = INFINITY;
  const struct {
    int indice;
    bool atras;
    float pedido, frame;
    bool atrasDespues;
    int indiceDespues;
  } casos[] = {
      {0, false, 10.5f, 9, false, 0},
      {1, false, 10.5f, 0.5f, false, 1},
      {2, false, 10.5f, 8.5f, true, 2},
      {0, true, -1.5f, 0, true, 0},
      {1, true, -1.5f, 8.5f, true, 1},
      {2, true, -1.5f, 1.5f, false, 2},
      {1, true, -0.5f, -0.5f, true, 1},
      {3, false, 12, 2, false, 1},
      {4, false, 3, 0, false, 4},
      // Against the direction of play, far away, and nonsense.
      {0, false, -7, 0, false, 0},
      {1, false, -21, 9, false, 1},
      {1, true, 35, 5, true, 1},
      {2, false, -1, 1, false, 2},
      {2, true, 1e20f, 7, true, 2},
      {1, false, infinito, 0, false, 1},
      {1, false, NAN, 0, false, 1},
  };
  for (const auto& c : casos) {
    PistaAnimacion3d p{c.indice, 0, c.atras};
    p.PonFrame(tabla, c.pedido);
    EXPECT_FLOAT_EQ(p.frame, c.frame) << c.indice << " " << c.pedido;
    EXPECT_EQ(p.atras, c.atrasDespues) << c.indice << " " << c.pedido;
    EXPECT_EQ(p.indice, c.indiceDespues) << c.indice << " " << c.pedido;
  }
}

TEST(GEAnimador3d, StartsWhereItIsTold) {
  const auto a = Animador();
  EXPECT_EQ(a->Pista(0).indice, 0);
  EXPECT_TRUE(a->PonAnimacion(1, -1, false));
  EXPECT_EQ(a->Pista(0).frame, 9);
  a->Avanza(2);
  EXPECT_EQ(a->parametros.pistas[0].momento.frame, 7);
  EXPECT_TRUE(a->parametros.pistas[0].momento.bucle);
  EXPECT_FALSE(a->PonAnimacion(6));
  EXPECT_EQ(a->Pista(0).indice, 1);
  EXPECT_TRUE(a->PonAnimacionPorNombre("f"));
  EXPECT_EQ(a->Pista(0).indice, 5);
  a->PonPosicionRelativa(1);
  EXPECT_EQ(a->Pista(0).frame, 19);
  EXPECT_EQ(a->GetPosicionRelativa(), 1);
  EXPECT_TRUE(a->PonAnimacionPorNombre("unknown"));
  EXPECT_EQ(a->Pista(0).indice, 0);
}

TEST(GEAnimador3d, FadesFromOneAnimationToAnother) {
  const struct {
    Fundido modo;
    float nueva, vieja;
  } casos[] = {{Fundido::Sigue, 1, 6}, {Fundido::Quieta, 1, 5}, {Fundido::EnFase, 11, 6}};
  for (const auto& c : casos) {
    const auto a = Animador();
    a->PonAnimacion(1, 5);
    a->PonTransicion(5, 4, c.modo);
    a->Avanza(1);
    EXPECT_EQ(a->Pista(0).frame, c.nueva);
    EXPECT_EQ(a->Pista(1).frame, c.vieja);
    std::vector<float> pesos;
    for (int i = 0; i < 4; ++i) {
      a->AvanzaFundido();
      pesos.push_back(a->parametros.peso);
    }
    EXPECT_EQ(pesos, (std::vector<float>{0, 0.25f, 0.5f, 0}));
    EXPECT_EQ(a->parametros.pistas[1].canales, nullptr) << "the fade has ended";
  }
}

TEST(GEAnimador3d, MixesTwoAnimations) {
  const auto a = Animador();
  EXPECT_TRUE(a->PonDosAnimaciones(1, 5, 0.25f));
  a->Avanza(3);
  EXPECT_EQ(a->parametros.peso, 0.25f);
  EXPECT_EQ(a->parametros.pistas[1].momento.frame, 3);
  a->PonPosicionRelativa(0.5f);
  EXPECT_EQ(a->Pista(1).frame, 9.5f);
  EXPECT_FALSE(a->PonDosAnimaciones(1, 9, 0.5f));
  EXPECT_EQ(a->parametros.pistas[1].canales, nullptr);
}
