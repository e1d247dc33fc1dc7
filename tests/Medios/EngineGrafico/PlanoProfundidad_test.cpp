#include "Medios/EngineGrafico/PlanoProfundidad.h"

#include <gtest/gtest.h>

#include <random>

#include "Base/utils/Matematica.h"

namespace {

using Puntos = PlanoProfundidad::Puntos;

Puntos Caja(float ancho, float fondo) {
  return {{-ancho, -fondo}, {ancho, -fondo}, {ancho, fondo}, {-ancho, fondo}};
}

ContornoVista Contorno(const PlanoProfundidad& p, const Vector3& donde, const CamaraVista& camara,
                       Angulo rumbo = 0) {
  ContornoVista c;
  EXPECT_TRUE(p.Proyecta(c, donde, rumbo, camara));
  return c;
}

PlanoProfundidad Persona() {
  PlanoProfundidad p;
  p.PonCilindro(5, 40);
  return p;
}

}  // namespace

TEST(PlanoProfundidad, APersonAndAWallFromAllSides) {
  Puntos alReves = Caja(60, 3);
  std::reverse(alReves.begin(), alReves.end());
  for (const Puntos& puntos : {Caja(60, 3), alReves})
    for (int giro = 0; giro < 360; giro += 30) {
      SCOPED_TRACE(giro);
      const Angulo a = mates::DeGrados(giro);
      const CamaraVista camara(a, mates::DeGrados(40));
      PlanoProfundidad muro;
      muro.PonPuntos(puntos);
      muro.PonAltura(25);
      // The wall turns with the camera, so its far side is always the same one.
      const ContornoVista m = Contorno(muro, {100, 100, 0}, camara, a);
      const auto persona = [&](float x, float y, float z) {
        const float c = static_cast<float>(mates::CosenoDe(a)), s = static_cast<float>(mates::SenoDe(a));
        return Contorno(Persona(), {100 + x * c - y * s, 100 + x * s + y * c, z}, camara);
      };
      const struct {
        float x, y, z;
        int delante;
      } casos[] = {{0, -20, 0, 1}, {0, 20, 0, -1}, {0, 0, 26, 1}, {-80, -20, 0, 1}, {90, 20, 0, -1}};
      for (const auto& c : casos) {
        const ContornoVista p = persona(c.x, c.y, c.z);
        EXPECT_EQ(p.Compara(m), c.delante) << c.x << " " << c.y;
        EXPECT_EQ(m.Compara(p), -c.delante) << c.x << " " << c.y;
      }
      EXPECT_EQ(m.pantalla.size(), 6u);
    }
}

TEST(PlanoProfundidad, CoversWhatIsSeenOfIt) {
  const CamaraVista camara(0, mates::DeGrados(30), {10, 20, 0});
  const ContornoVista p = Contorno(Persona(), {100, 50, 0}, camara);
  // At 30 degrees heights shrink to 0.866 and depths to a half.
  EXPECT_EQ(p.rect, (Rect{105, -43, 10, 41}));
  const Rect lejos{200, 0, 10, 10}, cerca{100, -10, 6, 1}, fijo{-3, -4, 7, 8};
  ContornoVista c;
  EXPECT_FALSE(Persona().Proyecta(c, {100, 50, 0}, 0, camara, &lejos));
  EXPECT_TRUE(Persona().Proyecta(c, {100, 50, 0}, 0, camara, &cerca));
  EXPECT_TRUE(Persona().Proyecta(c, {100, 50, 0}, 0, camara, nullptr, &fijo));
  EXPECT_EQ(c.rect, (Rect{107, -9, 7, 8}));
  EXPECT_FALSE(PlanoProfundidad().Proyecta(c, {}, 0, camara));
  EXPECT_EQ(c.Compara(p), 0);

  // A roof that slopes up away from the viewer shows its top, one that slopes the other way hides it.
  PlanoProfundidad tejado;
  tejado.PonPuntos(Caja(20, 20));
  tejado.PonTecho({0, -1, 1, -30});
  EXPECT_TRUE(Contorno(tejado, {}, camara).techoALaVista);
  tejado.PonTecho({0, 2, 1, -50});
  const ContornoVista oculto = Contorno(tejado, {}, camara);
  EXPECT_FALSE(oculto.techoALaVista);
  EXPECT_EQ(oculto.masAlto, 90);
  tejado.PonTecho({0, 1, 0, 5});
  EXPECT_EQ(tejado.GetTecho().d, -50) << "an upright plane changes nothing";
  tejado.PonTecho({0, 0, -2, 60});
  EXPECT_EQ(tejado.GetTecho().d, -30);
  tejado.PonAltura(-1);
  EXPECT_FALSE(tejado.Proyecta(c, {}, 0, camara));
}

TEST(ContornoVista, BoxesSideBySideAreOrderedByDepth) {
  // Whatever the turn, of two boxes with a gap between them along the view, the nearer one is in front.
  std::mt19937 azar(2);
  const auto numero = [&](int n) { return static_cast<float>(azar() % static_cast<unsigned>(n)); };
  for (int vez = 0; vez < 3000; ++vez) {
    const CamaraVista camara(0, mates::DeGrados(40));
    PlanoProfundidad a, b;
    const float fondoA = 1 + numero(20), fondoB = 1 + numero(20);
    a.PonPuntos(Caja(1 + numero(30), fondoA));
    b.PonPuntos(Caja(1 + numero(30), fondoB));
    a.PonAltura(10);
    b.PonAltura(10);
    const ContornoVista cerca = Contorno(a, {numero(60), 0, 0}, camara),
                        lejos = Contorno(b, {numero(60), fondoA + fondoB + 1, 0}, camara);
    ASSERT_EQ(cerca.Compara(lejos), 1) << vez;
    ASSERT_EQ(lejos.Compara(cerca), -1) << vez;
  }
}

TEST(ContornoVista, CylindersThatTouchFollowTheirPriority) {
  const CamaraVista camara(0, mates::DeGrados(40));
  PlanoProfundidad delante = Persona(), detras = Persona();
  delante.PonPrioridad(1);
  detras.PonPrioridad(-1);
  const ContornoVista a = Contorno(Persona(), {0, 0, 0}, camara), b = Contorno(delante, {0, 4, 0}, camara),
                      c = Contorno(detras, {0, -5, 0}, camara), lejos = Contorno(delante, {0, 50, 0}, camara);
  EXPECT_EQ(a.Compara(b), -1);
  EXPECT_EQ(a.Compara(c), 1);
  EXPECT_EQ(c.Compara(b), -1) << "its own comes first";
  EXPECT_EQ(a.Compara(lejos), 1) << "they don't touch";
  EXPECT_EQ(a.ComparaPunto({0, 1, 10}), 1);
  EXPECT_EQ(a.ComparaPunto({0, 1, 50}), -1);
}

TEST(ContornoVista, AWallStandsBeforeWhatLiesBehindAnyPartOfIt) {
  const CamaraVista camara(mates::DeGrados(45), mates::DeGrados(40));
  PlanoProfundidad muro;
  muro.PonPuntos({{-300, -6}, {300, -6}, {300, 6}, {-300, 6}});
  muro.PonAltura(25);
  const ContornoVista m = Contorno(muro, {0, 0, 0}, camara);
  const auto& c = camara.proyeccion.c;
  for (const float x : {-250.0f, -50.0f, 0.0f, 250.0f})
    for (const float y : {-10.0f, 10.0f}) {
      const Vector3 p{x * c[0] + y * c[1], y * c[0] - x * c[1], 0};
      EXPECT_EQ(m.ComparaPunto(p), y > 0 ? 1 : -1) << x << " " << y;
      EXPECT_EQ(m.ComparaPunto(p + Vector3{0, 0, 30}), -1) << "on top of it";
    }
}
