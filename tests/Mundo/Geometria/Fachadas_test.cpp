#include "Base/utils/FlujoMemoria.h"
#include "EntornoGeometria.h"
#include "Medios/EngineGrafico/ProyeccionVista.h"
#include "Mundo/Bicho/DatosValla.h"
#include "Mundo/Geometria/Aproximacion.h"
#include "Mundo/Geometria/Areas.h"

// A house's south face with a gable, a window and a doorway, and its east face around the corner.
class Fachadas : public EntornoGeometria {
 protected:
  Fachadas() : alguien(Pon("CLIMBER")) {
    EXPECT_TRUE(banco.Lee(Lee(R"((
        [ .ID 7 .ESC YARD .FLAGS ( ESCALABLE OTRA ) .BASE [ .BASEIZQ ( 100 500 10 ) .BASEDER ( 300 500 10 ) ]
          .LADOIZQ [ .ALTURAREAL 150 ] .LADODER [ .ALTURAREAL 150 .CONEXIONES ( [ .FACHADA 8 ] [ .FACHADA 99 ] ) ]
          .PUNTOS_INTERMEDIOS ( ( 200 500 210 ) ) .ELEMENTOS_SOBRE_FACHADA ( [ .TIPO SALIDA .ARISTA 3 ] )
          .RECTANGULOS ( [ .SUPERIOR_IZQUIERDA ( 140 500 120 ) .INFERIOR_DERECHA ( 180 500 80 ) .BICHOS_ASOCIADOS ( CLIMBER ) ]
                         [ .SUPERIOR_IZQUIERDA ( 220 500 70 ) .INFERIOR_DERECHA ( 260 500 10 ) .BAJO 1 ] ) ]
        [ .ID 8 .ESC YARD .BASE [ .BASEIZQ ( 300 500 10 ) .BASEDER ( 300 600 10 ) ] .RECTANGULOS ( )
          .LADOIZQ [ .ALTURAREAL 100 .CONEXIONES ( [ .FACHADA 7 ] ) ] .LADODER [ .ALTURAREAL 100 ] ] ))")));
    banco.IniciaEnMundo();
  }
  const DatosFachada& Sur() const { return *banco.BuscaFachadaPorId(7); }

  Bicho& alguien;
  BancoFachadas& banco = mundo->Geometria().fachadas;
};

TEST_F(Fachadas, AClimberIsStoppedByWindowsAndGoesOnAroundCorners) {
  EXPECT_THAT(Sur().AvanzaLateral({110, 488, 100}, DatosFachada::kDerecha).punto, CercaDe(139.9, 488, 100));
  const auto esquina = Sur().AvanzaLateral({200, 488, 100}, DatosFachada::kDerecha);
  ASSERT_TRUE(esquina.dobla);
  EXPECT_THAT(esquina.punto, CercaDe(288, 488, 100));
  EXPECT_THAT(esquina.enVecina, CercaDe(312, 512, 100));
  EXPECT_EQ(esquina.vecina->grupo, Sur().grupo);
  EXPECT_FALSE(Sur().AvanzaLateral({200, 488, 130}, DatosFachada::kDerecha).vecina)
      << "above the other's top";

  const auto arriba = Sur().AvanzaVertical(alguien, {150, 488, 130}, true).value();
  EXPECT_TRUE(arriba.elemento);
  EXPECT_THAT(arriba.punto, CercaDe(150, 488, 185 - 44.29));
  EXPECT_THAT(Sur().AvanzaVertical(alguien, {200, 488, 130}, false)->punto, CercaDe(200, 488, 31.32));
  EXPECT_THAT(Sur().AvanzaVertical(alguien, {240, 488, 130}, false)->punto, CercaDe(240, 488, 70.1));
}

TEST_F(Fachadas, WaysLeadAroundRectanglesAndPointsOutOfThem) {
  EXPECT_THAT(*Sur().RodeaObstaculos({110, 488, 90}, {200, 488, 90}), CercaDe(140, 488, 79));
  EXPECT_GT(Sur().RodeaObstaculos({200, 488, 20}, {280, 488, 20})->z, 70) << "never under a doorway";
  EXPECT_THAT(Sur().AjustaPunto(alguien, {143, 500, 110}, false).punto, CercaDe(139.9, 488, 110.1));
  EXPECT_THAT(Sur().AjustaPunto(alguien, {250, 500, 400}, false).punto, CercaDe(250, 488, 185));
  EXPECT_TRUE(Sur().AjustaPunto(alguien, {200, 500, 400}, false).elemento) << "the way out starts here";
  EXPECT_THAT(Sur().ElementoFrente({280, 400})->punto, CercaDe(200, 500, 210));
  EXPECT_THAT(Sur().ElementoEnRecta({280, 400}, {0, 1}, DatosFachada::SinElemento::PuntaDeSalida)->punto,
              CercaDe(100, 500, 160));
  EXPECT_THAT(AproximacionAFachada({250, 400, 10}, Sur(), 10).base.punto, CercaDe(260.1, 488, 10));
  EXPECT_EQ(banco.FachadaDe(alguien), &Sur());
}

TEST_F(Fachadas, AFenceOnTopIsApproachedFromTheRoofWhicheverWayItRuns) {
  Pavimenta({Losa(0, 0, 100, 50, 0), Losa(0, 50, 100, 100, 80)});
  DatosValla datos;
  datos.posIni = {0, 52, 80};
  datos.posFin = {100, 52, 80};
  Planta("", 50, 52, 0).datosTipo = &datos;
  DatosFachada fachada;
  ASSERT_TRUE(fachada.Carga(Lee(R"(
      [ .ID 9 .ESC STREET .BASE [ .BASEIZQ ( 0 50 0 ) .BASEDER ( 100 50 0 ) ] .RECTANGULOS ( )
        .LADOIZQ [ .ALTURAREAL 80 ] .LADODER [ .ALTURAREAL 80 ]
        .ELEMENTOS_SOBRE_FACHADA ( [ .TIPO VALLA .ARISTA 2 .ELEMENTO THING1 ] ) ])")));
  for (int i = 0; i < 2; ++i) {
    EXPECT_THAT(AproximacionAFachada({40, 90, 80}, fachada, 10).valla.punto, CercaDe(40, 62, 80));
    std::swap(datos.posIni, datos.posFin);
  }
}

TEST_F(Fachadas, ThePointerFindsTheWallFromItsFrontWhereItIsFree) {
  const Area& area = *mundo->BuscaArea("Fachada00000");
  const ProyeccionVista uno(0, mates::DeGrados(40)), otro(mates::DeGrados(180), mates::DeGrados(40));
  const bool deFrente = uno.Proyecta({1, 0, 0}).x > 0;
  const ProyeccionVista &frente = deFrente ? uno : otro, &espalda = deFrente ? otro : uno;
  EXPECT_TRUE(area.ContienePuntoEnVista(frente, frente.ProyectaEntero({200, 500, 100})));
  EXPECT_FALSE(area.ContienePuntoEnVista(frente, frente.ProyectaEntero({160, 500, 100})));
  EXPECT_FALSE(area.ContienePuntoEnVista(espalda, espalda.ProyectaEntero({200, 500, 100})));
  EXPECT_THAT(area.PuntoEnZona(frente.Proyecta({200, 500, 100}), frente)->punto, CercaDe(200, 488, 100));
}

TEST_F(Fachadas, ASavedOneComesBackWithItsNeighbours) {
  FlujoEscritura antes, despues;
  banco.Serializa(antes);
  FlujoLectura lectura({antes.Datos().begin(), antes.Datos().end()});
  BancoFachadas cargado;
  cargado.Serializa(lectura);
  cargado.Serializa(despues);
  EXPECT_TRUE(std::ranges::equal(antes.Datos(), despues.Datos()));
  const auto esquina = cargado.BuscaFachadaPorId(7)->AvanzaLateral({200, 488, 100}, DatosFachada::kDerecha);
  EXPECT_TRUE(esquina.dobla);
  EXPECT_EQ(esquina.vecina, cargado.BuscaFachadaPorId(8));
}
