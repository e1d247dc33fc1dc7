// Who carries a body, and where he can leave it.
#include "Gente/Acciones/EntornoAcciones.h"
#include "Mision/Intendencia/Operaciones.h"
#include "Mundo/Bicho/DatosPuertaSector.h"

class Cargar : public EntornoAcciones {
 protected:
  static void Carga(std::string_view quien = "OTTO") {
    Sobre(COGE_CADAVER, quien);
    Hasta([] { return Quien().estadoFisico == EstadoFisico::LlevandoAlgo; });
  }
  static void MataYCarga() {
    Corre(2);
    Mata("OTTO");
    Corre(80);
    Carga();
  }
  bool JuegaAlmacen() {
    return Juega("ALMACEN",
                 {{"( AUUsarEscala [ ] )", "( AULlevarMuerto [ ] )"},
                  {".MOTOR ( MotorPeaton [ ] )", ".MOTOR ( MotorPeaton [ ] ) .REMOLQUE [ ]"},
                  {"[ .TOKEN FAROL", "MACRO SOLDADO TOKEN OTTO X 300 Y 290 ENDMACRO [ .TOKEN FAROL"}});
  }
};

TEST_F(Cargar, WhoIsTiedUpIsThrownOutOfAWindow) {
  ASSERT_TRUE(Empieza(Prota("BREVANE", 100, 100) + Soldado("OTTO", 130, 100, 0) + Ventana(300, 200)));
  Corre(2);
  for (const VerboOrden verbo : {ATONTA, AMORDAZA}) {
    Sobre(verbo, "OTTO");
    HastaQueAcabe();
  }
  Carga();
  Sobre(TIRA_MUERTO, "VENTANA");
  Hasta([] { return Quien("OTTO").GetEscenario() == 1; });
  CompruebaGrabacion(60);
  EXPECT_LT(DistanciaA(Quien(), 300, 200), 10);
  EXPECT_LT(DistanciaA(Quien("OTTO"), 340, 200), 60);
  EXPECT_EQ(Quien("OTTO").GetPosicion().z, 0);
  EXPECT_EQ(Quien("OTTO").estadoFisico, EstadoFisico::Andando);
}

TEST_F(Cargar, WhoHasABoatOnHisBackThrowsABodyIntoTheWater) {
  ASSERT_TRUE(Juega("PRESA"));
  ASSERT_TRUE(Quien("BOTE").GetPortador());
  Quien().MueveA(En(260, 500), 0);
  Quien("PUENTE").MueveA(En(285, 500), 0);
  Corre(2);
  Mata("PUENTE");
  Corre(80);
  Carga("PUENTE");
  Ordena(TIRA_MUERTO_A_POS, operandos::Punto{En(305, 500)});
  Hasta([] { return !Quien("PUENTE").GetRemolcador(); });
  EXPECT_TRUE(Quien("PUENTE").GetSector()->EsAgua());
}

TEST_F(Cargar, APitTakesOneBodyAndTheNextIsLaidBesideIt) {
  ASSERT_TRUE(Empieza(Prota("BREVANE", 100, 100) + Soldado("OTTO", 130, 100, 0) +
                      Soldado("HANS", 130, 160, 0) +
                      Cosa("FOSA", 300, 200, ".COMPORTAMIENTO ( ComporEsconditeFosa [ ] )")));
  MataYCarga();
  Sobre(TIRA_MUERTO, "FOSA");
  HastaQueAcabe();
  EXPECT_EQ(Quien("OTTO").escondite.Get(), &Quien("FOSA"));
  EXPECT_FALSE(Quien("OTTO").EsVisible());
  Mata("HANS");
  Corre(80);
  Carga("HANS");
  Sobre(TIRA_MUERTO, "FOSA");
  HastaQueAcabe();
  EXPECT_FALSE(Quien("HANS").escondite);
  EXPECT_TRUE(Quien("HANS").EsVisible());
  EXPECT_LT(DistanciaA(Quien("HANS"), 300, 200), 40);
}

TEST_F(Cargar, ABodyFallsDownALadderButIsNotThrownUpOne) {
  EscritorSEC patio("YARD");
  for (const auto& losa : {Losa(0, 0, 500, 1000), Losa(500, 0, 1000, 1000, 60)}) patio.Anade(losa);
  Pon("DATA/MISIONES/YARD/YARD.SEC", patio.Bytes());
  ASSERT_TRUE(Empieza(
      Prota("BREVANE", 100, 100) + Soldado("OTTO", 130, 100, 0) +
      "[ .TOKEN ESCALA .POS [ .ESC OTRO .XYZ ( 490 300 0 ) ] .COMPORTAMIENTO ( ComporEscala [ .PUNTOBAJO "
      "( 490 300 1 ) .PUNTOALTO ( 510 300 61 ) .DESTINO_SUBIDA [ .ESC YARD .XYZ ( 400 300 0 ) ] "
      ".DESTINO_BAJADA [ .ESC YARD .XYZ ( 100 300 0 ) ] ] ) ]"));
  MataYCarga();
  Sobre(TIRA_MUERTO, "EU_ESCALA");
  HastaQueAcabe();
  EXPECT_LT(DistanciaA(Quien("OTTO"), 100, 300), 40);
  Carga();
  Sobre(TIRA_MUERTO, "ED_ESCALA");
  HastaQueAcabe();
  EXPECT_LT(DistanciaA(Quien("OTTO"), 100, 300), 40);
}

TEST_F(Cargar, WhoIsTakenOutOfHisChairIsLaidDownWhereHeIsCarriedTo) {
  ASSERT_TRUE(Empieza(Prota("BREVANE", 100, 100) + "MACRO SILLA ESC YARD X 300 Y 300 BICHOS ( " +
                      Soldado("OTTO", 300, 300, 0, "SOY_UN_DORMILON 1") + ") ENDMACRO"));
  Corre(5);
  ASSERT_TRUE(Quien("OTTO").GetTransporte());
  MataYCarga();
  VeA(100, 300);
  Hasta([] { return DistanciaA(Quien(), 100, 300) < 5; });
  Sobre(TIRA_MUERTO, "BREVANE");
  HastaQueAcabe();
  Corre(20);
  EXPECT_FALSE(Quien("OTTO").GetTransporte());
  EXPECT_LT(DistanciaA(Quien("OTTO"), 100, 300), 40);
}

TEST_F(Cargar, AWalkThatComesWhileHeBendsDownIsTakenWithTheLoad) {
  for (int ticks : {2, 12}) {  // before he has it in his hands, and after
    ASSERT_TRUE(Empieza(Prota("BREVANE", 100, 100) + Soldado("OTTO", 130, 100, 0)));
    Corre(2);
    Mata("OTTO");
    Corre(80);
    Sobre(COGE_CADAVER, "OTTO");
    Hasta([] { return Quien().enAccion; });
    Corre(ticks);
    VeA(100, 300);
    Hasta([] { return DistanciaA(Quien(), 100, 300) < 5; });
    EXPECT_EQ(Quien().personaje->bichoCargado.Get(), &Quien("OTTO")) << ticks;
  }
}

TEST_F(Cargar, ABodyThatTheGuardsFindMeanwhileIsNeitherTakenUpNorSearched) {
  for (const VerboOrden verbo : {COGE_CADAVER, EXAMINA_BICHO}) {
    ASSERT_TRUE(Empieza(Prota("BREVANE", 100, 100) + Soldado("OTTO", 350, 100, 0)));
    Corre(2);
    Mata("OTTO");
    Corre(80);
    Sobre(verbo, "OTTO");
    Corre(10);
    Quien("OTTO").Mensaje(CodigoMensaje::CADAVER_DESCUBIERTO, 20u);
    HastaQueAcabe();
    EXPECT_GT(Quien().GetPosicion().x, 300);
    EXPECT_FALSE(Quien("OTTO").GetRemolcador());
  }
}

TEST_F(Cargar, SentOntoAWallHeGoesAsNearAsHeGets) {
  ASSERT_TRUE(Empieza(Prota("BREVANE", 100, 100) + Soldado("OTTO", 130, 100, 0)));
  MataYCarga();
  VeA(495, 300);
  Hasta([] { return DistanciaA(Quien(), 495, 300) < 20; });
  EXPECT_EQ(Quien("OTTO").GetRemolcador(), &Quien());
}

TEST_F(Cargar, ADoorThatIsClickedWhileHeBendsDownIsUsedWithTheLoad) {
  ASSERT_TRUE(JuegaAlmacen());
  Corre(2);
  Mata("OTTO");
  Corre(80);
  Sobre(COGE_CADAVER, "OTTO");
  Hasta([] { return Quien().enAccion; });
  Sobre(ABRE_CIERRA_PUERTA_INTERIOR, "PUERTA_CASA");
  Hasta([] { return Quien("PUERTA_CASA").Datos<DatosPuertaSector>()->abierta; });
  EXPECT_EQ(Quien("OTTO").GetRemolcador(), &Quien());
}

TEST_F(Cargar, ABodyIsTakenThroughDoors) {
  ASSERT_TRUE(JuegaAlmacen());
  MataYCarga();
  VeA(122, 455);  // he opens the door on his way, and its leaf covers the place
  Hasta([] { return DistanciaA(Quien(), 122, 455) < 12; });
  VeA(200, 480);
  Hasta([] { return DistanciaA(Quien(), 200, 480) < 8; });
  for (const bool abierta : {false, true}) {
    Sobre(ABRE_CIERRA_PUERTA_INTERIOR, "PUERTA_CASA");
    Hasta([&] { return Quien("PUERTA_CASA").Datos<DatosPuertaSector>()->abierta == abierta; });
    Sobre(ABRE_CIERRA_PUERTA_INTERIOR, "PUERTA_CASA", true);  // the rest of a double click
    Corre(20);
    EXPECT_EQ(Quien("PUERTA_CASA").Datos<DatosPuertaSector>()->abierta, abierta);
  }
  Sobre(USA_TRANSFER, "COBERTIZO");
  Hasta([] { return Quien().GetEscenario() == 1; });
  Corre(20);
  EXPECT_EQ(Quien("OTTO").GetRemolcador(), &Quien());
  EXPECT_EQ(Quien("OTTO").GetEscenario(), 1);
  EXPECT_EQ(Quien().estadoFisico, EstadoFisico::LlevandoAlgo);
}

TEST_F(Cargar, WhoeverIsReplacedTheLoadIsLetGo) {
  for (const std::string quien : {"BREVANE", "OTTO"}) {
    ASSERT_TRUE(
        Empieza(Prota("BREVANE", 100, 100) + Soldado("OTTO", 130, 100, 0) + Prota("ESPIA", 400, 400)));
    MataYCarga();
    OperSustituyeBicho sustituye;
    Oper& cambia = sustituye;
    ASSERT_TRUE(cambia.Lee(notacion.LeeTexto("[ .APARECE ESPIA .DESAPARECE " + quien + " ]")->Raiz()));
    cambia.Ejecuta();
    Corre(20);
    EXPECT_FALSE(Quien("OTTO").GetRemolcador()) << quien;
    EXPECT_EQ(Quien("OTTO").EsVisible(), quien == "BREVANE");
    EXPECT_LT(DistanciaA(Quien("ESPIA"), 130, 100), 40);
    EXPECT_TRUE(quien == "BREVANE" || Quien().estadoFisico == EstadoFisico::Andando);
  }
}
