#include "Base/utils/Poligono.h"
#include "EntornoGeometria.h"
#include "Medios/EngineGrafico/ProyeccionVista.h"
#include "Mundo/Bicho/DatosEscala.h"
#include "Mundo/Bicho/DatosValla.h"
#include "Mundo/Bicho/Registros.h"
#include "Mundo/Geometria/Aproximacion.h"
#include "Mundo/Geometria/Areas.h"
#include "Mundo/Geometria/VolumenEscala.h"
#include "Mundo/Geometria/VolumenesPlanos.h"

class Volumenes : public EntornoGeometria {
 protected:
  bool SeVeEn(const Volumen& volumen, const Vector3& p) const {
    return volumen.ContienePuntoEnVista(vista, vista.ProyectaEntero(p),
                                        volumen.PuntoReferenciaEnVista(vista));
  }
  const ProyeccionVista vista{mates::DeGrados(20), mates::DeGrados(40)};
};

TEST_F(Volumenes, EachKindIsFoundWhereItIsAndOutlinedThere) {
  const struct {
    const char *clase, *definicion;
    int radio;
    Vector3 dentro, fuera;
  } casos[] = {
      {"Cilindro", "[ ]", 26, {0, 0, 45}, {0, 0, 65}},
      {"Poly3d", "[ .RECT [ .ANCHURA 10 .LONGITUD 80 ] .ALTURA 30 ]", 50, {35, 0, 25}, {35, 0, -15}},
      {"Poly3d",
       "[ .ALTURA 1 .VERTICES ( ( -30 -30 ) ( 30 -30 ) ( 30 -15 ) ( 0 -15 ) ( 0 15 ) ( 30 15 ) ( 30 30 )"
       " ( -30 30 ) ) ]",
       42,
       {-15, 0, 0.5f},
       {20, 0, 0.5f}},
      {"Charco", "[ .RADIO 30 ]", 30, {0, 27, 0}, {0, 33, 0}},
      {"LinExtru", "[ .ALTURA 40 .ANCHURA 30 ]", 50, {0, 25, 35}, {0, 36, 35}},
      {"Puertas", "[ .ALTURA 60 .P1 ( 0 0 0 ) .P2 ( 40 0 0 ) ]", 41, {35, 0, 55}, {45, 0, 30}},
  };
  for (const auto& c : casos) {
    SCOPED_TRACE(c.clase);
    const auto volumen = RegistroVolumenes::CreaPorNombre(c.clase);
    ASSERT_TRUE(volumen->Lee(&Lee(c.definicion)));
    EXPECT_EQ(volumen->Radio(), c.radio);
    EXPECT_TRUE(SeVeEn(*volumen, c.dentro));
    EXPECT_FALSE(SeVeEn(*volumen, c.fuera));
    EXPECT_TRUE(poligono::Contiene(volumen->ContornoEnVista(vista), vista.Proyecta(c.dentro)));
    EXPECT_FALSE(poligono::Contiene(volumen->ContornoEnVista(vista), vista.Proyecta(c.fuera)));
  }
}

TEST_F(Volumenes, DefinitionsGiveDefaultsFixedPlacesAndFailures) {
  EXPECT_EQ(Pon("PLAIN", ".ZONASELECCION ( )").zonaSeleccion->Radio(), 26);
  Bicho& fijo = Pon("FIXED", ".ZONASELECCION ( Cilindro [ .POSFIJA [ .ESC YARD .XYZ ( 1 2 3 ) ] ] )");
  fijo.ActualizaZonaSeleccion();
  EXPECT_THAT(fijo.zonaSeleccion->Posicion(), CercaDe(1, 2, 3));
  for (const char* mala : {"LinExtru [ .ALTURA 40 ]", "Poly3d [ .VERTICES ( ( 0 0 ) ( 1 1 ) ( 2 2 ) ) ]",
                           "Puertas [ .ALTURA 9 .P1 ( 1 1 1 ) .P2 ( 1 1 1 ) ]"})
    EXPECT_FALSE(Carga(".ZONASELECCION ( " + std::string(mala) + " )")) << mala;

  Mampara mampara;
  for (const float sentido : {1.0f, -1.0f}) {
    mampara.Inicia({-20 * sentido, 0, 0}, {20 * sentido, 0, 0}, 30, false);
    EXPECT_EQ(SeVeEn(mampara, {0, 0, 15}), sentido * vista.c[0] > 0);
  }
}

TEST_F(Volumenes, AWallIsClimbedWhereItIsPointedAt) {
  Pavimenta({Losa(0, 0, 100, 100), Losa(0, 100, 100, 108, 40)});
  MuroEscalable muro;
  ASSERT_TRUE(muro.Inicia(*S(1)->BordeHacia(*S(0))));
  EXPECT_TRUE(muro.ContienePuntoEnVista(vista, vista.ProyectaEntero({50, 100, 38})));
  EXPECT_FALSE(muro.ContienePuntoEnVista(vista, vista.ProyectaEntero({50, 100, 70})));
  const auto lados = muro.PuntosAmbosLados(vista.Proyecta({50, 100, 20}), vista).value();
  EXPECT_THAT(lados.cerca.punto, CercaDe(50, 87.8, 0));
  EXPECT_THAT(lados.lejos.punto, CercaDe(50, 107.8, 40));
}

TEST_F(Volumenes, ALineIsFoundCloseBesideItWhileItIsActive) {
  Linea linea;
  linea.Inicia(0, {0, 0, 10}, {100, 0, 30});
  for (const bool activa : {true, false}) {
    linea.activa = activa;
    EXPECT_EQ(linea.ContienePuntoEnVista(vista, vista.ProyectaEntero({50, 7, 20})), activa);
    EXPECT_FALSE(linea.ContienePuntoEnVista(vista, vista.ProyectaEntero({50, 10, 20})));
  }
}

TEST_F(Volumenes, AFenceIsApproachedAwayFromItsEnds) {
  Fila({0});
  DatosValla datos;
  datos.posIni = {0, 50, 0};
  datos.posFin = {100, 50, 0};
  datos.altura = 30;
  datos.haciaIzquierda = false;
  Bicho& valla = Planta("", 50, 50, 0);
  valla.tipo = TipoBicho::VALLA;
  valla.datosTipo = &datos;
  const auto lados = AproximacionAValla({3, 20}, valla, 15).value();
  EXPECT_THAT(lados.derecha.punto, CercaDe(12, 35, 0));
  EXPECT_FALSE(lados.izquierda.sector);
  EXPECT_TRUE(Cuna({50, 20}, mates::DeGrados(90)).VallaEnCuna(valla, 45));
  EXPECT_FALSE(Cuna({50, 20}, mates::DeGrados(90)).VallaEnCuna(valla, 25));
  EXPECT_FALSE(Cuna({50, 20}, mates::DeGrados(270)).VallaEnCuna(valla, 500));
  EXPECT_FALSE(Cuna({}, 0).PuntoEnCuna({30, 30}));

  mundo->Geometria().Prepara();
  const Area* area = mundo->BuscaArea("VALLA00000");
  ASSERT_TRUE(area);
  EXPECT_TRUE(area->ContienePuntoEnVista(vista, vista.ProyectaEntero({30, 50, 15})));
}

TEST_F(Volumenes, ALadderIsTallWhileItStandsAndABundleWhileItLies) {
  Pavimenta({Losa(0, 0, 100, 100), Losa(0, 100, 100, 200, 80)});
  DatosEscala datos;
  datos.altura = datos.arriba.punto.z = 80;
  datos.bordeAbajo = S(0)->BordeHacia(*S(1));
  Bicho& bicho = Planta("", 50, 99, 0);
  bicho.datosTipo = &datos;
  Escala escala;
  ASSERT_TRUE(escala.Lee(&Lee("[ .SEMI_ANCHURA 8 .IGUAL_CUANDO_INVERTIDA 1 ]")) &&
              escala.AsignaEscala(bicho));
  escala.PonPosicion({50, 99, 0}, 0);
  EXPECT_TRUE(SeVeEn(escala, {50, 99, 40}));
  EXPECT_FALSE(escala.EnExtremoSuperior(vista, vista.ProyectaEntero({50, 99, 40})));
  EXPECT_TRUE(escala.EnExtremoSuperior(vista, vista.ProyectaEntero({50, 99, 70})));
  ASSERT_TRUE(escala.Lee(&Lee("[ .SEMI_ANCHURA 8 ]")) && escala.AsignaEscala(bicho));
  escala.PonPosicion({50, 99, 0}, 0);
  for (const bool deFrente : {true, false}) {
    const ProyeccionVista lado(mates::DeGrados(deFrente ? 20 : 200), mates::DeGrados(35));
    EXPECT_EQ(escala.ContienePuntoEnVista(lado, lado.ProyectaEntero({50, 99, 40}), {}), deFrente);
  }
  datos.portatil = true;
  EXPECT_FALSE(SeVeEn(escala, {50, 99, 40}));
  EXPECT_TRUE(SeVeEn(escala, {60, 99, 5}));
}
