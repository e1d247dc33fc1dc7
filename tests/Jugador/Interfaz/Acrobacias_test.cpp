// The sample's tower, cable and pond, played with the mouse.
#include "Cosas/Armas/ArmasMundo.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "EntornoInterfaz.h"
#include "Gente/Aliados/ComporAliadoScript.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Mundo/Bicho/DatosEscala.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/NombresAnimacion.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Bicho/Vista.h"
#include "Mundo/Geometria/Areas.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Suelo/Escenario.h"

class Acrobacias : public EntornoInterfaz {
 protected:
  using enum VerboOrden;

  void Juega(std::initializer_list<std::pair<std::string, std::string>> cambios = {}) {
    ASSERT_NO_FATAL_FAILURE(EntornoInterfaz::Juega("TORRE", cambios));
    if (Seleccion().empty()) Clic(Pixel("BREVANE"));
  }

  static Bicho& El() { return Quien("BREVANE"); }
  static MotorPeaton& Piernas() { return *El().motor->Peaton(); }
  static bool Ocioso() { return !dynamic_cast<ComporUsuario&>(*El().GetComportamiento()).GetAccionEnCurso(); }
  static bool Quieto() { return Piernas().GetEstado() != EstadoMotor::EnMarcha; }
  static PosicionMundo En(float x, float y) {
    Sector* sector = El().GetSector()->escenario->GetSectorEnPunto({x, y});
    return {sector->EnSuelo({x, y}), sector};
  }
  static void Ordena(VerboOrden verbo, Operandos operandos = {}) {
    partida->ordenes.Emite(El(), {verbo, false, 0, operandos});
  }

  static void Ordena(VerboOrden verbo, std::string_view token) {
    Ordena(verbo, operandos::Objetivo{&Quien(token)});
  }
  static Bicho& Fuera() { return *Quien("VENTANA").Datos<Transfer>()->hermano; }
  static void Estalla(const PosicionMundo& donde) {
    mundo->Armas().CreaExplosion(donde, TipoExplosion::Granada, nullptr);
  }
  static int32_t Visto() { return partida->GetVentanas()->Visores().Activo()->camara.GetEscenario(); }

  template <class F>
  testing::AssertionResult Llega(const F& condicion) {
    Frames(2);
    for (int i = 0; i < 1500 && !condicion(); ++i) partida->Actualiza(true);
    Frames(2);
    if (condicion()) return testing::AssertionSuccess();
    const Vector3& p = El().GetPosicion();
    return testing::AssertionFailure()
           << "state " << Piernas().GetEstadoPeaton() << " at " << p.x << " " << p.y << " " << p.z;
  }
  testing::AssertionResult DePieA(float z) {
    return Llega(
        [z] { return Ocioso() && El().estadoFisico == EstadoFisico::Andando && El().GetPosicion().z == z; });
  }
  testing::AssertionResult Cuelga(EstadoFisico como) {
    return Llega([como] { return El().estadoFisico == como && El().GetEscenario() == 0 && Quieto(); });
  }
  testing::AssertionResult Dentro() {
    return Llega(
        [] { return El().GetEscenario() == 2 && Ocioso() && El().estadoFisico == EstadoFisico::Andando; });
  }
  // From where he hangs: looks in, leans back, looks again and goes in.
  void MiraYEntra(EstadoFisico como) {
    for (const int boton : {kDerecho, kIzquierdo}) {
      Clic(Boton("IT_EXAMINAR_S").value());
      Clic(Pixel(Vector3{134, 300, 92}));
      ASSERT_TRUE(Llega([] { return El().personaje->transferAsomado == &Fuera(); }));
      if (boton == kIzquierdo) GrabaYCarga();
      Foto("asomado");
      Clic({400, 300}, boton);
      ASSERT_TRUE(boton == kDerecho ? Cuelga(como) : Dentro());
      EXPECT_FALSE(El().personaje->transferAsomado || Fuera().Datos<Transfer>()->EstaOcupado());
    }
  }
  void SeAsomaYSale(const Vector3& hacia, EstadoFisico como) {
    Ordena(ASOMATE_A_TRANSFER, "VENTANA");
    ASSERT_TRUE(Llega([] { return El().personaje->transferAsomado != nullptr; }));
    Frames(30);
    ASSERT_EQ(Visto(), 0);
    Clic(Pixel(hacia));
    ASSERT_TRUE(Cuelga(como));
  }
  static void GrabaYCarga() {
    ASSERT_TRUE(partida->Graba("OUTPUT\\T.SAV"));
    for (int i = 0; i < 20; ++i) partida->Actualiza(true);
    const Vector3 despues = El().GetPosicion();
    ASSERT_TRUE(Partida::Carga("OUTPUT\\T.SAV"));
    for (int i = 0; i < 20; ++i) partida->Actualiza(true);
    EXPECT_EQ(El().GetPosicion(), despues);
  }
};

TEST_F(Acrobacias, AFacadeIsClimbedRoundItsCornerToTheRoofAndDownAgain) {
  Juega();
  EXPECT_TRUE(Boton("IT_GOLPEAR_S"));
  Clic(Pixel(Vector3{200, 300, 60}));
  ASSERT_TRUE(Llega([] { return El().GetPosicion().z > 40; }));
  EXPECT_FALSE(Boton("IT_GOLPEAR_S")) << "no hand is free";
  Clic(Pixel(Vector3{260, 360, 50}));
  ASSERT_TRUE(Llega([] { return El().personaje->fachada == 2 && Quieto(); }));
  EXPECT_NEAR(El().GetPosicion().x, 272, 0.5);
  Foto("fachada");
  Ordena(SUBE_POR_PARED);
  ASSERT_TRUE(Llega([] { return Piernas().GetEstadoPeaton() == EP_FACHADA_SALIR_POR_ARRIBA; }));
  Senala(Pixel(Vector3{200, 340, 120}));
  EXPECT_EQ(CursorActual(), Cursor::Suelo) << "about the roof, as soon as he gets there";
  ASSERT_TRUE(DePieA(120));
  Clic(Pixel(Vector3{180, 300, 60}));
  ASSERT_TRUE(Llega([] { return Piernas().GetFachada() != nullptr; }));
  GrabaYCarga();
  ASSERT_TRUE(DePieA(0));
  Clic(Pixel(Vector3{180, 300, 60}));
  EXPECT_TRUE(DePieA(120)) << "in one go";
}

TEST_F(Acrobacias, AFacadeOutOfPlayIsNoWallToClimb) {
  Juega({{".FACHADAS", ".FUERA_DE_JUEGO ( [ .FACHADAS ( 1 ) ] ) .FACHADAS"}});
  Clic(Pixel(Vector3{200, 300, 60}));
  for (int i = 0; i < 300; ++i) partida->Actualiza(true);
  EXPECT_EQ(El().GetPosicion().z, 0);
  Clic(Pixel(Vector3{260, 360, 50}));  // the other one still is
  EXPECT_TRUE(DePieA(120));
}

TEST_F(Acrobacias, TheCableLeadsFromOnePoleToTheOther) {
  Juega();
  Clic(Pixel("POSTE1"));
  ASSERT_TRUE(Llega([] { return Piernas().GetCable() && Quieto(); }));
  const auto consejo = [] { return Interfaz().GetPanelActual()->Consejo(Cursor::Cable, nullptr); };
  Ordena(GOTO_INICIO_CABLE);
  EXPECT_TRUE(Llega([&] { return consejo() == "PCBF"; })) << El().GetPosicion().x;
  Clic(Pixel("POSTE2"));
  ASSERT_TRUE(Llega([] { return El().GetPosicion().x > 320; }));
  EXPECT_EQ(consejo(), "PCBL");
  Foto("cable");
  GrabaYCarga();
  ASSERT_TRUE(Llega([] { return Piernas().GetModo() == MODO_PALO && Quieto(); }));
  Ordena(BAJA_POSTE);
  EXPECT_TRUE(DePieA(0));
  EXPECT_LT(Distancia("BREVANE", {460, 100, 0}), 30);
}

TEST_F(Acrobacias, TheStickMovesHimOnAFacadeAndAlongACable) {
  Juega();
  EnchufaMando();
  Clic(Pixel(Vector3{200, 300, 60}));
  ASSERT_TRUE(Llega([] { return El().GetPosicion().z > 40; }));
  Ordena(DEJA_DE_TREPAR);
  ASSERT_TRUE(Llega(Quieto));
  const Vector3 pared = El().GetPosicion();
  Palanca(0, 64, 15);
  EXPECT_LT(El().GetPosicion().z, pared.z - 5);
  Palanca(64, 0, 15);
  EXPECT_GT(El().GetPosicion().x, pared.x + 5);
  EXPECT_TRUE(Piernas().GetFachada() && Quieto());
  Ordena(BAJA_POR_PARED);
  ASSERT_TRUE(DePieA(0));

  Clic(Pixel("POSTE1"));
  ASSERT_TRUE(Llega([] { return Piernas().GetCable() && Quieto(); }));
  const Vector3 cable = El().GetPosicion();
  Palanca(64, 0, 40);
  EXPECT_GT(El().GetPosicion().x, cable.x + 40);
  EXPECT_TRUE(Piernas().GetCable() && Quieto());
}

TEST_F(Acrobacias, WhoIsKilledOnTheCableFalls) {
  Juega();
  Clic(Pixel("POSTE1"));
  ASSERT_TRUE(Llega([] { return Piernas().GetCable() && Quieto(); }));
  Piernas().Inmoviliza();
  EXPECT_TRUE(Llega([] { return Piernas().GetEstadoPeaton() == EP_TENDIDO && El().GetPosicion().z == 0; }));
}

TEST_F(Acrobacias, TheHookIsThrownClimbedAndTakenBack) {
  Juega();
  Clic(Boton("IT_GARFIO_S").value());
  Clic(Pixel(Vector3{170, 300, 90}));
  ASSERT_TRUE(Llega([] { return !El().TieneObjetoDeTipo(TipoBicho::GANCHO) && Ocioso(); }));
  ASSERT_TRUE(Quien("GARFIO").Datos<DatosEscala>()->usable);
  Clic(Pixel("GARFIO", 60));
  ASSERT_TRUE(Llega([] { return Piernas().GetGancho() && El().GetPosicion().z > 30; }));
  Foto("garfio");
  GrabaYCarga();
  ASSERT_TRUE(DePieA(120));
  Clic(Pixel("GARFIO", 108));
  EXPECT_TRUE(Llega([] { return El().TieneObjetoDeTipo(TipoBicho::GANCHO); }));
  EXPECT_EQ(El().GetPosicion().z, 120);
}

TEST_F(Acrobacias, WhoLeapsOffCliffsFetchesWhatLiesBelow) {
  Juega({{"[ .ACCIONES (", "[ .SALTA_ACANTILADOS 1 .ACCIONES ("},
         {"[ .TOKEN POSTE1", "MACRO BOTIQUIN X 330 Y 330 ENDMACRO [ .TOKEN POSTE1"}});
  El().MueveA(En(200, 360), 0);
  ASSERT_EQ(El().GetPosicion().z, 120);
  for (const Vector3 abajo : {Vector3{330, 300, 0}, Vector3{450, 340, 0}}) {  // on the ground, in the pond
    Senala(Pixel(abajo));
    Frames(1);
    EXPECT_EQ(CursorActual(), Cursor::SoloCorriendo) << abajo.x;
  }
  Clic(Pixel("BOTIQUIN", 2), kIzquierdo, 2);
  EXPECT_TRUE(Llega([] { return El().TieneObjetoDeTipo(TipoBicho::BOTIQUIN); }));
}

TEST_F(Acrobacias, OffTheBoardDownPastTheRockAndUpAgain) {
  Juega();
  Clic(Pixel("TRAMPOLIN", 2));
  ASSERT_TRUE(Llega([] { return El().estadoFisico == EstadoFisico::Nadando && Ocioso(); }));
  Clic(Boton("IT_SUMERGIR_S").value());
  ASSERT_TRUE(Llega([] { return El().estadoFisico == EstadoFisico::Buceando && El().GetEscenario() == 1; }));
  const Angulo atras = El().GetAngulo() + 0x80000000;
  Piernas().Gira(atras, false);
  ASSERT_TRUE(Llega([] { return Quieto(); }));
  EXPECT_LT(atras - El().GetAngulo() + 50, 100u);
  Ordena(BUCEA_A_PUNTO, operandos::Punto{En(630, 370)});
  ASSERT_TRUE(Llega([] { return Distancia("BREVANE", {630, 370, 0}) < 30; }));
  Foto("buceo");
  Clic(Boton("IT_ASOMAR_BUCEANDO_S").value());
  Frames(10);
  EXPECT_EQ(Visto(), 0);
  const PuntoEntero2 mismoSitio = Boton("IT_DESASOMAR_BUCEANDO_S").value();
  Clic({mismoSitio.x + 10, mismoSitio.y});  // elsewhere on it, so it is no double click
  Frames(10);
  EXPECT_EQ(Visto(), 1);

  const Vector3 antes = El().GetPosicion();
  for (const Suceso suceso : {Suceso::Tecla, Suceso::SueltaTecla}) {
    for (const int cual : {int{tecla::kArriba}, int{tecla::kIzquierda}, int{' '}})
      plataforma::Inyecta({suceso, cual});
    Frames(30);
  }
  EXPECT_GT(LongitudCuadrada(EnPlanta(El().GetPosicion() - antes)), 10 * 10);
  EXPECT_GT(El().GetPosicion().z, antes.z + 10);
  Clic(Boton("IT_EMERGER_S").value());
  EXPECT_TRUE(Llega([] { return El().estadoFisico == EstadoFisico::Nadando && El().GetEscenario() == 0; }));
  const PuntoEntero2 abajo = Boton("IT_SUMERGIR_S").value();
  Clic({abajo.x + 10, abajo.y});
  ASSERT_TRUE(Llega([] { return El().estadoFisico == EstadoFisico::Buceando && El().GetEscenario() == 1; }));
  EXPECT_EQ(Boton("IT_EMERGER_S")->x, abajo.x) << "whoever has just come up and dives again finds it there";
}

TEST_F(Acrobacias, TheWallIsLeantOnAndTheParachuteSetsHimDown) {
  Juega();
  BordeSector* pared = En(180, 290).sector->SalidaRayo({180, 290}, {0, 1}).borde;
  Ordena(PEGATE_A_PARED, operandos::Borde{{{180, 300, 0}, pared->sector}, pared});
  ASSERT_TRUE(Llega([pared] { return El().personaje->paredActual == pared; }));
  Ordena(DESPEGATE_DE_PARED, operandos::Punto{En(180, 200)});
  ASSERT_TRUE(Llega([] { return Ocioso() && Distancia("BREVANE", {180, 200, 0}) < 3; }));
  Ordena(VE_A_PUNTO_EN_PARACAIDAS, operandos::Punto{En(180, 370)});
  EXPECT_TRUE(DePieA(120));
}

TEST_F(Acrobacias, TheWindowIsLookedThroughAndPassedFromTheFacade) {
  Juega();
  Clic(Pixel(Vector3{180, 300, 60}));
  ASSERT_TRUE(Llega([] { return Piernas().GetFachada() && El().GetPosicion().z > 30; }));
  MiraYEntra(EstadoFisico::EnFachada);
  SeAsomaYSale({200, 300, 60}, EstadoFisico::EnFachada);
  Ordena(BAJA_POR_PARED);
  EXPECT_TRUE(DePieA(0));
}

TEST_F(Acrobacias, TheWindowIsLookedThroughAndPassedFromTheRope) {
  Juega();
  Ordena(CUELGA_GARFIO_DE_VENTANA, operandos::Objetivo{&Fuera()});
  ASSERT_TRUE(Llega([] { return Quien("GARFIO").Datos<DatosEscala>()->usable && Ocioso(); }));
  Ordena(USA_GARFIO, "GARFIO");
  ASSERT_TRUE(Dentro());
  SeAsomaYSale({125, 299, 30}, EstadoFisico::EnGancho);
  MiraYEntra(EstadoFisico::EnGancho);
  Ordena(COGE_BICHO, "GARFIO");
  ASSERT_TRUE(Llega([] { return El().TieneObjetoDeTipo(TipoBicho::GANCHO) && Ocioso(); }));
  Ordena(DESCUELGA_GARFIO_DE_VENTANA, "VENTANA");
  ASSERT_TRUE(Llega([] { return Quien("GARFIO").Datos<DatosEscala>()->usable && Ocioso(); }));
  Ordena(SALTA_POR_VENTANA_A_GANCHO, "VENTANA");
  ASSERT_TRUE(Cuelga(EstadoFisico::EnGancho));
  Ordena(BAJA_GARFIO);
  ASSERT_TRUE(DePieA(0));
  EXPECT_EQ(El().GetEscenario(), 0);
}

TEST_F(Acrobacias, FromBelowTheRopeOfAWindowIsTakenInByWayOfADoor) {
  constexpr float kAlto = 56;
  for (const bool puerta : {false, true}) {
    SCOPED_TRACE(puerta);
    if (puerta)
      Juega({{"[ .TOKEN POSTE1",
              "[ .TOKEN PORTAL .POS [ .ESC EXTERIOR .XYZ ( 300 320 0 ) ] .ANGULO 270 .COMPORTAMIENTO ( "
              "ComporPuerta [ .POS [ .ESC DESVAN .XYZ ( 150 420 0 ) ] ] ) ] [ .TOKEN SALIDA .POS [ .ESC "
              "DESVAN .XYZ ( 150 420 0 ) ] .COMPORTAMIENTO ( ComporPuerta [ .POS [ .ESC EXTERIOR .XYZ ( 300 "
              "320 0 ) ] .ANGULO 270 ] ) ] [ .TOKEN POSTE1"},
             {".ENTES", ".TRANSFERS_HERMANOS ( ( PORTAL SALIDA ) ) .ENTES"}});
    else
      Juega();
    Ordena(CUELGA_GARFIO_DE_VENTANA, operandos::Objetivo{&Fuera()});
    ASSERT_TRUE(Llega([] { return Quien("GARFIO").Datos<DatosEscala>()->usable && Ocioso(); }));
    Senala(Pixel("GARFIO", kAlto));
    EXPECT_EQ(CursorActual(), puerta ? Cursor::Coge : Cursor::NoLlega);
  }
  Clic(Pixel("GARFIO", kAlto));
  EXPECT_TRUE(Llega([] { return El().TieneObjetoDeTipo(TipoBicho::GANCHO) && Ocioso(); }));
}

TEST_F(Acrobacias, TheWindowIsLookedThroughAndPassedFromTheCable) {
  Juega();
  Ordena(USA_POSTE_CON_CABLE, "POSTE3");
  ASSERT_TRUE(Cuelga(EstadoFisico::PasandoCable));
  MiraYEntra(EstadoFisico::PasandoCable);
  SeAsomaYSale({125, 235, 112.5f}, EstadoFisico::PasandoCable);
  Ordena(DEJA_CABLE);
  EXPECT_TRUE(DePieA(0));
}

TEST_F(Acrobacias, WhoAimsOutOfTheWindowHasTheOutsideInTheMainView) {
  Juega({{".ESC EXTERIOR .XYZ ( 320 200 0 )", ".ESC DESVAN .XYZ ( 150 400 0 )"},
         {"( AUEmpujar", "( AUApuntarPorTransfer [ ] ) ( AUEmpujar"},
         {"MACRO GARFIO", "MACRO RIFLEFRANCOAL"}});
  Interfaz().Llama(El());
  ASSERT_EQ(Visto(), 2);
  Ordena(APUNTA_POR_TRANSFER, "VENTANA");
  ASSERT_TRUE(Llega([] { return El().personaje->ventanaDisparo != nullptr; }));
  EXPECT_EQ(Visto(), 0);
}

TEST_F(Acrobacias, AFacadeEndsInAFenceOrAGutter) {
  Juega({{".TIPO SALIDA", ".TIPO CANALON .ELEMENTO CANALON"},
         {".TIPO SALIDA", ".TIPO VALLA .ELEMENTO PRETIL"},
         {"120 .CONEXIONES ( [ .FACHADA 1 ] ) ] .LADODER [ .ALTURAREAL 120",
          "163.4 .CONEXIONES ( [ .FACHADA 1 ] ) ] .LADODER [ .ALTURAREAL 163.4"},
         {".CABLE ACOMETIDA .XYZ_E", ".CANALON CANALON .POS_CANALON ( 125 290 70 ) .XYZ_E"},
         {"[ .TOKEN TENDIDO", R"([ .TOKEN CANALON .ESC EXTERIOR
              .NODOS ( [ .POS ( 100 290 0 ) .ALTURA 120 ] [ .POS ( 260 290 0 ) .ALTURA 120 ] ) ] [ .TOKEN TENDIDO)"},
         {"[ .TOKEN POSTE1",
          R"([ .TOKEN PRETIL .POS [ .ESC EXTERIOR .XYZ ( 258 370 120 ) ] .COMPORTAMIENTO ( ComporValla
              [ .ESC EXTERIOR .POSINI ( 258 302 120 ) .POSFIN ( 258 438 120 ) .ALTURA 20 ] ) ] [ .TOKEN POSTE1)"}});
  Clic(Pixel(Vector3{260, 370, 60}));
  ASSERT_TRUE(DePieA(120));
  Clic(Pixel(Vector3{260, 370, 60}));
  ASSERT_TRUE(Llega([] { return Piernas().GetFachada() != nullptr; }));
  ASSERT_TRUE(DePieA(0));

  Clic(Pixel(Vector3{200, 300, 60}));
  ASSERT_TRUE(Cuelga(EstadoFisico::PasandoCanalon));
  Ordena(CUELATE_POR_TRANSFER_DESDE_CANALON, operandos::Objetivo{&Fuera()});
  ASSERT_TRUE(Dentro());
  Ordena(SALTA_POR_VENTANA_A_CANALON, "VENTANA");
  ASSERT_TRUE(Cuelga(EstadoFisico::PasandoCanalon));
  Ordena(DEJA_CANALON);
  EXPECT_TRUE(DePieA(0));
}

TEST_F(Acrobacias, ASwimmerTakesToAFacadeAndDropsBackIn) {
  Juega(
      {{"[ .ID 1",
        R"([ .ID 3 .ESC EXTERIOR .FLAGS ( ESCALABLE ) .BASE [ .BASEIZQ ( 420 470 0 ) .BASEDER ( 640 470 0 ) ]
              .LADOIZQ [ .ALTURAREAL 90 ] .LADODER [ .ALTURAREAL 90 ] .ELEMENTOS_SOBRE_FACHADA ( ) .RECTANGULOS ( ) ] [ .ID 1)"}});
  Ordena(USA_TRAMPOLIN, "TRAMPOLIN");
  ASSERT_TRUE(Cuelga(EstadoFisico::Nadando));
  Foto("estanque");
  Clic(Pixel(Vector3{450, 470, 40}));
  ASSERT_TRUE(Cuelga(EstadoFisico::EnFachada));
  Ordena(MUEVETE_POR_PARED, operandos::Fachada{3, {{470, 470, 30}, El().GetSector()}});
  ASSERT_TRUE(Llega([] { return El().GetPosicion().x > 465 && Quieto(); }));
  El().Mensaje(CodigoMensaje::SIN_FUERZAS);
  EXPECT_TRUE(Llega([] { return El().estadoFisico == EstadoFisico::Buceando && Ocioso(); }));
}

TEST_F(Acrobacias, ASwimmerIsOfferedWhatHeCanUseAndLeavesTheWaterForAWallOnLand) {
  Juega();
  Ordena(USA_TRAMPOLIN, "TRAMPOLIN");
  ASSERT_TRUE(Cuelga(EstadoFisico::Nadando));
  EXPECT_TRUE(Boton("IT_SUMERGIR_S"));
  EXPECT_FALSE(Boton("IT_EXAMINAR_S") || Boton("IT_LEVANTARSE_S"));
  Clic(Pixel(Vector3{265, 400, 50}));
  EXPECT_TRUE(Llega([] { return Ocioso() && El().estadoFisico != EstadoFisico::Nadando; }));
  EXPECT_LT(Distancia("BREVANE", {265, 400, 0}), 20);
}

TEST_F(Acrobacias, AWallIsClimbedFromTheSideOnWhichHeStands) {
  Empieza(Aliado("BREVANE", 220, 510, "( AUEscalar [ ] )"));
  BordeSector* const muro =
      mundo->GetEscenario(0)->GetSectorEnPunto({275, 507})->SalidaRayo({275, 507}, {9, 0}).borde;
  muro->opciones |= BordeSector::kEscalable;
  muro->gemelo->opciones |= BordeSector::kEscalable;
  auto area = std::make_unique<MuroEscalable>();
  ASSERT_TRUE(area->Inicia(*muro));
  mundo->AnadeArea(std::move(area));
  Clic(Pixel("BREVANE"));
  for (const float z : {22, 0}) {
    Clic(Pixel(Vector3{276, 507, 10}));
    EXPECT_TRUE(DePieA(z));
  }
}

TEST_F(Acrobacias, TheRopeIsHeldAcrossAPathAndTripsWhoComes) {
  Juega({{"[ .TOKEN POSTE1", "MACRO SOLDADO TOKEN GUARDIA X 20 Y 30 ALCANCE 1 ENDMACRO [ .TOKEN POSTE1"}});
  Ordena(GUARDA_PRIMERA_POSICION_CABLE_GARFIO, operandos::Punto{En(200, 290)});
  Frames(2);
  Ordena(PON_GARFIO, operandos::Punto{En(200, 180)});
  ASSERT_TRUE(Cuelga(EstadoFisico::SujetandoGancho));
  EXPECT_LT(Distancia("BREVANE", {200, 180, 0}), 4);
  GrabaYCarga();
  Foto("tendida");
  Quien("GUARDIA").MueveA(En(205, 240), 0);
  EXPECT_TRUE(mundo->Geometria().cuerdas.BuscaCuerda(0)->CompruebaCruce());
  Ordena(VETE_A_PUNTO, operandos::Punto{En(300, 180)});
  EXPECT_TRUE(Llega([] { return Distancia("BREVANE", {300, 180, 0}) < 3; }));
  EXPECT_FALSE(mundo->Geometria().cuerdas.BuscaCuerda(0));
}

TEST_F(Acrobacias, ASoldierIsShadowedPushedAndKnockedFor) {
  Juega({{"[ .TOKEN POSTE1",
          "MACRO SOLDADO TOKEN GUARDIA X 380 Y 200 NO_ESCANEAR 1 ALCANCE 1 ENDMACRO [ .TOKEN POSTE1"}});
  Ordena(PEGATE_A_BICHO, "GUARDIA");
  ASSERT_TRUE(Llega([] { return El().personaje->bichoPegado == &Quien("GUARDIA"); }));
  EXPECT_LT(Distancia("BREVANE", {355, 200, 0}), 3);
  BordeSector* pared = En(270, 320).sector->SalidaRayo({270, 320}, {-1, 0}).borde;
  Ordena(GOLPEA_FUERTE_PARED, operandos::Borde{{{260, 320, 0}, pared->sector}, pared});
  EXPECT_TRUE(Llega([] { return Quien("GUARDIA").GetAngulo() != 0 && Ocioso(); }));
  Ordena(EMPUJA, "GUARDIA");
  EXPECT_TRUE(Llega([] { return (Quien("GUARDIA").marcas & kMarcaAtontado) != 0; }));
}

TEST_F(Acrobacias, ASoldierWhoseRouteLeadsIntoThePondDivesIn) {
  Juega({{"[ .TOKEN POSTE1",
          R"(MACRO SOLDADO TOKEN GUARDIA X 360 Y 400 ALCANCE 1 RUTAS ( [ .NOMBRE BANO .TIPO LOOP .VEL 2
      .ESCALAS ( ( IR_A_PUNTO [ .ESC EXTERIOR .XYZ ( 500 400 0 ) ] ) ( ESPERAR [ .TIEMPO 600 ] ) ) ] ) ENDMACRO
      [ .TOKEN POSTE1)"}});
  ASSERT_TRUE(Llega([] { return Quien("GUARDIA").motor->Peaton()->GetEstadoPeaton() == EP_ZAMBULLIRSE; }));
  EXPECT_TRUE(Llega([] { return Distancia("GUARDIA", {500, 400, 0}) < 5; }));
}

TEST_F(Acrobacias, ACrateIsClimbedOntoAndAHatchLookedThrough) {
  Juega({{".ESC EXTERIOR .XYZ ( 320 200 0 )", ".ESC DESVAN .XYZ ( 150 400 0 )"},
         {"( AUEmpujar", "( AUUsarEscala [ ] ) ( AUEmpujar"},
         {"[ .TOKEN POSTE1",
          R"([ .TOKEN ESCALA .POS [ .ESC DESVAN .XYZ ( 115 380 0 ) ] .COMPORTAMIENTO ( ComporEscala
              [ .PUNTOBAJO ( 125 380 1 ) .PUNTOALTO ( 105 380 60 ) .DESTINO_SUBIDA [ .ESC EXTERIOR .XYZ ( 125 380 120 ) ] ] ) ]
              [ .TOKEN POSTE1)"}});
  Ordena(ASOMATE_A_ESCALA, "ESCALA");
  ASSERT_TRUE(Llega([] { return El().personaje->transferAsomado == &Quien("ESCALA"); }));
  Ordena(ENCARAMATE, operandos::DosPuntos{En(190, 400), En(215, 400)});
  EXPECT_TRUE(DePieA(30));
}

TEST_F(Acrobacias, AnAllyAtAWindowIsSeenThereFromOutsideAndABlastReachesHim) {
  Juega({{"[ .TOKEN POSTE1",
          "MACRO ALIADO TOKEN PEPE ESC DESVAN X 150 Y 380 ENDMACRO MACRO SOLDADO TOKEN OTTO X 140 Y 190 "
          "ANGULO 90 NO_ESCUCHA_SONIDOS 1 QUEDARSE_EN_EL_SITIO 1 ENDMACRO [ .TOKEN POSTE1"}});
  const auto ordena = [](VerboOrden verbo, const Operandos& a) {
    partida->ordenes.Emite(Quien("PEPE"), {verbo, false, 0, a});
  };
  const auto sePosta = [&] {
    ordena(VIGILA_EN_VENTANA, operandos::Objetivo{&Quien("VENTANA")});
    return Llega([] { return Quien("PEPE").dummy->visible; });
  };
  ASSERT_TRUE(sePosta());
  EXPECT_TRUE(Llega([] { return Quien("OTTO").vista->VeDummy(*Quien("PEPE").dummy); }));
  GrabaYCarga();
  Foto("apostado");
  ordena(VETE_A_PUNTO,
         operandos::Punto{{{150, 400, 0}, mundo->GetEscenario(2)->GetSectorEnPunto({150, 400})}});
  ASSERT_TRUE(Llega([] { return Distancia("PEPE", {150, 400, 0}) < 3; }));
  EXPECT_FALSE(Quien("PEPE").dummy->Activo() || Quien("VENTANA").Datos<Transfer>()->EstaOcupado());

  ASSERT_TRUE(sePosta());
  Estalla(Quien("PEPE").dummy->GetLugar());
  EXPECT_TRUE(Llega([] { return (Quien("PEPE").estado & Bicho::kMuerto) != 0; }));
  EXPECT_FALSE(Quien("PEPE").dummy->Activo()) << "he lies in the room";
}

TEST_F(Acrobacias, AnAllyTurnsFromHisWindowToAnEnemyWhomHisGroupSeesInTheRoomAndThenTakesItAgain) {
  Juega({{"[ .TOKEN POSTE1",
          "MACRO ALIADO TOKEN PEPE ESC DESVAN X 150 Y 380 ENDMACRO MACRO ALIADO TOKEN JUAN ESC DESVAN X 120 "
          "Y 420 ANGULO 315 ENDMACRO MACRO SOLDADO TOKEN OTTO MODELO GUARDIA.ANI X 300 Y 190 "
          "NO_ESCUCHA_SONIDOS 1 QUEDARSE_EN_EL_SITIO 1 ENDMACRO [ .TOKEN POSTE1"}});
  Bicho &pepe = Quien("PEPE"), &otto = Quien("OTTO");
  for (Bicho* const quien : {&pepe, &Quien("JUAN")}) {
    mundo->Percepcion().vistaCompartida.AnadirMiembro(1, *quien, TipoBicho::RIFLE, 400);
    dynamic_cast<ComporAliadoScript&>(*quien->GetComportamiento()).elector.compartida = true;
  }
  otto.vida = otto.vidaMaxima = 10000;
  Sector* const cuarto = mundo->GetEscenario(2)->GetSectorEnPunto({180, 350});
  ASSERT_TRUE(otto.MueveA({cuarto->EnSuelo({180, 350}), cuarto}, mates::DeGrados(90)));
  partida->ordenes.Emite(pepe, {VIGILA_EN_VENTANA, false, 0, operandos::Objetivo{&Quien("VENTANA")}});
  const auto enVentana = [&] { return pepe.GetObjetoUsado(Bicho::Uso::Ventana) != nullptr; };
  ASSERT_TRUE(Llega(enVentana));
  EXPECT_TRUE(Llega([&] { return pepe.animador->GetAnimacionActual() == ANIM_ARROD_DISPARAR_FUSIL; }));
  EXPECT_FALSE(enVentana());
  EnviaImpacto(otto, {.impacto = Impacto(TipoImpacto::Fulminante)});
  EXPECT_TRUE(Llega(enVentana));
}

TEST_F(Acrobacias, WhoIsBlownOffAPoleFalls) {
  Juega();
  Ordena(USA_POSTE, "POSTE2");
  ASSERT_TRUE(Llega([] { return El().GetPosicion().z > 50; }));
  Estalla(El().GetLugar());
  Frames(6);
  EXPECT_GT(El().GetPosicion().z, 20);
  EXPECT_TRUE(Llega([] { return (El().estado & Bicho::kMuerto) && El().GetPosicion().z == 0; }));
}

TEST_F(Acrobacias, TheCameraLooksThroughWindowsAndIntoTheWater) {
  Juega();
  ASSERT_EQ(Visto(), 0);
  Clic(Boton("CAMARA").value());
  Clic(Pixel(En(520, 360).punto));
  EXPECT_EQ(Visto(), 1);
  Interfaz().Llama(El());
  ASSERT_EQ(Visto(), 0);
  Clic(Boton("CAMARA").value());
  Clic(Pixel(Vector3{134, 300, 92}));
  EXPECT_EQ(Visto(), 2);
}

// A click on a thing while he steps off the ladder waits until he stands.
TEST_F(EntornoInterfaz, AClickOnTheLastRungIsHeededUpThere) {
  Juega("MUELLE", {});
  gestorAplicacion->PideJuego();
  Bicho& el = Quien("BREVANE");
  const Vector3 alPie{720, 320, 0};
  el.MueveA({alPie, mundo->GetEscenario(0)->GetSectorBajoPunto(alPie)}, 0);
  partida->GetVentanas()->Visores().Activo()->camara.CentraEn(alPie);
  Frames(10);
  Tecla('1');
  partida->ordenes.Emite(el, {VerboOrden::USA_ESCALA, false, 0, operandos::Objetivo{&Quien("ESCALA")}});
  ASSERT_TRUE(Hasta([&] { return el.estadoFisico != EstadoFisico::Andando; }));
  ASSERT_TRUE(Hasta([&] { return el.estadoFisico == EstadoFisico::Andando; }));
  ASSERT_LT(el.GetPosicion().z, 60) << "he has the last step before him";
  Clic(Pixel("TORNO", 10));
  EXPECT_TRUE(Hasta([&] { return Distancia("BREVANE", Quien("TORNO").GetPosicion()) < 30; }));
}

TEST_F(EntornoInterfaz, WhoLooksDownThroughAHatchSeesTheRoomBelow) {
  Empieza(
      Aliado("BREVANE", 300, 270, "( AUMirarPorTransfer [ ] ) ( AUUsarEscala [ ] )",
             ".DUMMY [ ] .VISTA ( VistaTriangular [ ] )") +
      "[ .TOKEN ESCALA .POS [ .ESC OTRO .XYZ ( 420 280 0 ) ] .COMPORTAMIENTO ( ComporEscala [ .PUNTOBAJO "
      "( 420 280 1 ) .PUNTOALTO ( 420 300 60 ) .DESTINO_SUBIDA [ .ESC EXTERIOR .XYZ ( 400 300 0 ) ] ] ) ]");
  Interfaz().SeleccionaLista({&Quien("BREVANE")});
  Interfaz().ProcesaOrden(OrdenJuego::BOTON_ASOMAR);
  Frames(2);
  Clic(Pixel({400, 300, 0}));
  EXPECT_TRUE(Hasta([] { return partida->GetVentanas()->Visores().Activo()->camara.GetEscenario() == 1; }));
}
