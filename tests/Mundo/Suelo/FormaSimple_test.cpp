// Bodies: how they read, where they touch, and how far they are.
#include "Mundo/Suelo/FormaSimple.h"

#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Mundo/Suelo/Geometria.h"
#include "comun/Entorno.h"

namespace {

constexpr Angulo kCuarto = mates::DeGrados(90);

FormaCilindro Cilindro(float altura, float radio) {
  FormaCilindro c;
  c.Inicia(altura, radio);
  return c;
}
FormaPunto UnPunto(float altura = 10) {
  FormaPunto p;
  p.Inicia(altura);
  return p;
}
// 40 wide along x and 20 along y.
FormaPoligono Caja(float altura = 10) {
  FormaPoligono c;
  c.Inicia(altura, std::vector<Punto2>{{-20, -10}, {-20, 10}, {20, 10}, {20, -10}});
  return c;
}

class FormaSimpleTest : public Entorno {
 protected:
  template <class F>
  std::unique_ptr<F> Lee(std::string_view texto) {
    const auto arbol = notacion.LeeTexto(texto);
    auto forma = std::make_unique<F>();
    return arbol && forma->Lee(arbol->Raiz()) ? std::move(forma) : nullptr;
  }
};

}  // namespace

TEST_F(FormaSimpleTest, ReadsWhatItNeedsAndNothingLess) {
  EXPECT_EQ(Lee<FormaCilindro>("[ .RADIO 8 .ALTURA 40 ]")->radio, 8);
  EXPECT_FALSE(Lee<FormaCilindro>("[ .ALTURA 40 ]"));
  EXPECT_FALSE(Lee<FormaCilindro>("[ .RADIO 8 ]"));
  EXPECT_EQ(Lee<FormaPunto>("[ .ALTURA 4 ]")->altura, 4);
  EXPECT_TRUE(Lee<FormaPoligono>("[ .ALTURA 4 ]"));
  // Three in line.
  EXPECT_TRUE(Lee<FormaPoligono>("[ .ALTURA 4 .VERTICES ( ( 0 0 ) ( 5 0 ) ( 10 0 ) ( 0 9 ) ) ]"));
  for (const char* malos : {"( 0 0 ) ( 9 0 )", "( 0 0 ) ( 9 0 ) ( 3 3 ) ( 0 9 )", "( 0 0 ) ( 9 0 ) ( 0 9 5 )",
                            "( 0 0 ) ( 5 0 ) ( 9 0 )"})
    EXPECT_FALSE(Lee<FormaPoligono>("[ .ALTURA 4 .VERTICES ( " + std::string(malos) + " ) ]")) << malos;
}

TEST_F(FormaSimpleTest, MarksStayOnTheirVertexWhenTheOutlineTurnsRound) {
  const auto forma = Lee<FormaPoligono>(
      "[ .ALTURA 4 .VERTICES ( ( 1 0 ) ( 9 0 ) ( 0 9 ) ) .VERTICES_CLOCKWISE_NOARRASCAR ( 0 7 ) "
      ".VERTICES_ANTICLOCKWISE_NOARRASCAR ( 2 -1 ) ]");
  ASSERT_TRUE(forma);
  EXPECT_EQ(forma->Vertices()[2], (Punto2{1, 0}));
  EXPECT_FALSE(forma->PermiteArrascarHorario(2));
  EXPECT_TRUE(forma->PermiteArrascarHorario(0));
  EXPECT_FALSE(forma->PermiteArrascarAntihorario(0));
  EXPECT_FALSE(forma->PermiteArrascarHorario(3));

  FlujoEscritura guarda;
  forma->Serializa(guarda);
  FlujoLectura lee({guarda.Datos().begin(), guarda.Datos().end()});
  FormaPoligono copia;
  copia.Serializa(lee);
  EXPECT_FALSE(lee.Fallo());
  EXPECT_EQ(copia.RadioEnvolvente(), 9);
  EXPECT_FALSE(copia.PermiteArrascarHorario(2));
}

TEST(Formas, TheOutlineFollowsItsPlaceAndItsVertices) {
  FormaPoligono caja = Caja();
  const Punto2 girada = caja.EnMundo({{100, 200, 0}, kCuarto})[0];
  EXPECT_NEAR(girada.x, 110, 1e-4);
  EXPECT_NEAR(girada.y, 180, 1e-4);
  EXPECT_EQ(caja.EnMundo({{100, 200, 0}, 0})[0], (Punto2{80, 190}));
  caja.PonVertice(0, {-30, -40});
  EXPECT_EQ(caja.EnMundo({{100, 200, 0}, 0})[0], (Punto2{70, 160}));
  EXPECT_EQ(caja.RadioEnvolvente(), 50);
}

TEST(Formas, EveryPairTouches) {
  const FormaCilindro cilindro = Cilindro(10, 8);
  const FormaPunto punto = UnPunto();
  const FormaPoligono caja = Caja(), vacia = [] {
    FormaPoligono p;
    p.Inicia(10, {});
    return p;
  }();
  const FormaCilindro sinLeer;
  struct {
    const FormaSimple &a, &b;
    Vector3 juntos, separados;  // where b stands, with a at the origin
  } casos[] = {
      {cilindro, cilindro, {16, 0, 0}, {16.1f, 0, 0}}, {cilindro, punto, {8, 0, 0}, {8.1f, 0, 0}},
      {cilindro, caja, {27.9f, 0, 0}, {28.1f, 0, 0}},  {caja, punto, {19, 9, 0}, {19, 11, 0}},
      {caja, caja, {39, 19, 0}, {39, 21, 0}},          {punto, punto, {4, 0, 0}, {4.01f, 0, 0}},
      {cilindro, punto, {0, 0, 10}, {0, 0, 10.1f}},    {cilindro, punto, {0, 0, -10}, {0, 0, -10.1f}},
  };
  for (const auto& [a, b, juntos, separados] : casos) {
    SCOPED_TRACE(testing::Message() << separados.x << ' ' << separados.y << ' ' << separados.z);
    EXPECT_TRUE(ChocanFormas(a, {}, b, {juntos}) && ChocanFormas(b, {juntos}, a, {}));
    EXPECT_FALSE(ChocanFormas(a, {}, b, {separados}) || ChocanFormas(b, {separados}, a, {}));
  }
  for (const FormaSimple* nada :
       {static_cast<const FormaSimple*>(&vacia), static_cast<const FormaSimple*>(&sinLeer)})
    EXPECT_FALSE(ChocanFormas(*nada, {}, cilindro, {}) || ChocanFormas(caja, {}, *nada, {}));
}

TEST(Formas, ALineMeetsABodyOnlyBetweenItsEnds) {
  const FormaCilindro cilindro = Cilindro(10, 8);
  const FormaPoligono caja = Caja();
  struct {
    const char* que;
    Vector3 p, q;
    bool corta;
  } casos[] = {{"through", {-50, 0, 5}, {50, 0, 5}, true},
               {"over", {-50, 0, 11}, {50, 0, 11}, false},
               {"ends before", {-50, 0, 5}, {-25, 0, 5}, false},
               {"starts behind", {25, 0, 5}, {50, 0, 5}, false},
               {"ends inside", {-50, 0, 5}, {0, 0, 5}, true},
               {"beside", {-50, 30, 5}, {50, 30, 5}, false},
               {"steeply in at the top and out below", {-5, 0, 50}, {5, 0, -50}, true},
               {"straight down", {1, 1, 50}, {1, 1, -50}, true},
               {"straight down, ends above", {1, 1, 50}, {1, 1, 11}, false}};
  for (const auto& caso : casos) {
    SCOPED_TRACE(caso.que);
    EXPECT_EQ(LineaCortaForma(caso.p, caso.q, cilindro, {}), caso.corta);
    EXPECT_EQ(LineaCortaForma(caso.p, caso.q, caja, {}), caso.corta);
    EXPECT_FALSE(LineaCortaForma(caso.p, caso.q, UnPunto(), {}));
  }
}

TEST(Formas, SegmentsCrossTheOutline) {
  const CrucesForma cruces = SegmentoCruzaForma({-40, 0}, {80, 0}, Caja(), {});
  ASSERT_EQ(cruces.cuantos, 2);
  EXPECT_EQ(cruces.borde[0], 0);
  EXPECT_FLOAT_EQ(cruces.t[0], 0.25f);
  EXPECT_FLOAT_EQ(cruces.u[0], 0.5f);
  EXPECT_EQ(cruces.borde[1], 2);
  EXPECT_EQ(SegmentoCruzaForma({0, 0}, {80, 0}, Caja(), {}).cuantos, 1);
  EXPECT_EQ(SegmentoCruzaForma({0, 0}, {8, 0}, Caja(), {}).cuantos, 0);
  EXPECT_EQ(SegmentoCruzaForma({0, 0}, {4, 0}, Cilindro(10, 8), {}).cuantos, 3);
  EXPECT_EQ(SegmentoCruzaForma({-40, 0}, {80, 0}, Cilindro(10, 8), {}).cuantos, 2);

  // From corner to corner, however the box is turned; and along one of its sides.
  for (int grados = 0; grados < 360; ++grados) {
    const Angulo giro = mates::DeGrados(grados);
    const Punto2 eje = geometria::Direccion(giro), centro{300, 280};
    const Punto2 esquina = eje * 20 + Punto2{-eje.y, eje.x} * 10;
    const Colocacion donde{{centro.x, centro.y, 0}, giro};
    EXPECT_EQ(SegmentoCruzaForma(centro - esquina * 3, esquina * 6, Caja(), donde).cuantos, 2) << grados;
  }
  EXPECT_EQ(SegmentoCruzaForma({-40, 10}, {80, 0}, Caja(), {}).cuantos, 2);
}

TEST(Formas, DistancesAreZeroOnContact) {
  const FormaCilindro persona = Cilindro(40, 8);
  const auto a = [&](const FormaSimple& otra, Vector3 donde) {
    return DistanciaCuadradaDesdeCilindro(persona, {}, otra, {donde});
  };
  EXPECT_EQ(a(UnPunto(), {3, 0, 0}), 0);  // under its feet
  EXPECT_EQ(a(UnPunto(), {11, 0, 44}), 9 + 16);
  EXPECT_EQ(a(UnPunto(), {11, 0, -13}), 9 + 9);
  EXPECT_EQ(a(Cilindro(10, 5), {18, 0, 0}), 25);
  EXPECT_EQ(a(Caja(), {31, 0, 0}), 9);
  EXPECT_EQ(a(Caja(), {29, 22, 0}), 49);  // from a corner
  EXPECT_EQ(a(Caja(), {10, 0, 0}), 0);
}

TEST(Formas, WhoeverIsInsideIsPushedOut) {
  EXPECT_EQ(VectorEmpujeForma({102, 0}, 3, Caja(), {{100, 0, 0}}, 1), (Punto2{0, 14}));
  EXPECT_EQ(VectorEmpujeForma({117, 1}, 3, Caja(), {{100, 0, 0}}, 1), (Punto2{7, 0}));
  EXPECT_EQ(VectorEmpujeForma({130, 0}, 3, Caja(), {{100, 0, 0}}, 1), Punto2());
  EXPECT_EQ(VectorEmpujeForma({102, 0}, 3, Cilindro(10, 8), {{100, 0, 0}}, 1), (Punto2{10, 0}));
  EXPECT_EQ(VectorEmpujeForma({100, 0}, 3, Cilindro(10, 8), {{100, 0, 0}}, 1), (Punto2{12, 0}));
}

TEST(Formas, PlacesAgainstABodyFaceIt) {
  constexpr Angulo kOeste = 0x80000000;
  struct {
    const FormaSimple& forma;
    Punto2 hacia, punto;
    Angulo angulo;
  } casos[] = {{Cilindro(10, 8), {100, 0}, {10, 0}, kOeste},
               {Caja(), {100, 0}, {22, 0}, kOeste},
               {Caja(), {0, -100}, {0, -12}, kCuarto},
               {UnPunto(), {100, 0}, {0, 0}, 0}};
  for (const auto& caso : casos)
    for (const Contacto& c : {PuntoContactoForma(caso.forma, caso.hacia, 2),
                              PuntoContactoFormaEnDireccion(caso.forma, caso.hacia, 2)}) {
      EXPECT_EQ(c.punto, caso.punto);
      EXPECT_LE(std::abs(static_cast<int32_t>(c.angulo - caso.angulo)), 2);
    }
  // A corner is faced straight on.
  EXPECT_EQ(PuntoContactoForma(Caja(), {23, 14}, 5).punto, (Punto2{23, 14}));
}
