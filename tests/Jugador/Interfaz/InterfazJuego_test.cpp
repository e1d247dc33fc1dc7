// Choosing people and sending them about.
#include "Base/utils/TablaCadenas.h"
#include "Cosas/Vehiculos/DatosInteriorVehiculo.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/IconosExpresion.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "EntornoInterfaz.h"
#include "Jugador/Aplicacion/ConjuntoCursores.h"
#include "Jugador/Interfaz/EncuadreVisor.h"
#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

class Equipo : public EntornoInterfaz {
 protected:
  void SetUp() override {
    Empieza(Aliado("ESPIA", 340, 300) + Aliado("BREVANE", 300, 270, "( AUAtontar [ ] ) ( AUPonerCepo [ ] )") +
            Aliado("CONDUCTOR", 260, 300));
  }
  static PuntoEntero2 Cara(int i) { return {20 + i * VentanaCaras::kPaso, 20}; }
  static bool Tumbado(std::string_view token) { return Quien(token).estado & Bicho::kTumbado; }

  const Vector3 kMeta{300, 380, 0};
};

}  // namespace

TEST_F(Equipo, PeopleAreChosenByClickFaceKeyAndRectangle) {
  EXPECT_EQ(Seleccion(), "BREVANE");
  Senala(Pixel("ESPIA"));
  EXPECT_EQ(CursorActual(), Cursor::Selecciona);
  Clic(Pixel("ESPIA"));
  EXPECT_EQ(Seleccion(), "ESPIA");
  Clic(Cara(1));
  EXPECT_EQ(Seleccion(), "CONDUCTOR");
  Tecla('1', tecla::kShift);
  EXPECT_EQ(Seleccion(), "CONDUCTOR BREVANE");
  Tecla('4', tecla::kControl);
  Tecla('0');
  EXPECT_EQ(Seleccion(), "");
  Tecla('4', tecla::kAlt);
  EXPECT_EQ(Seleccion(), "CONDUCTOR BREVANE");

  Senala({100, 100});
  Raton(Suceso::Boton, {100, 100}, kDerecho);
  Senala({540, 400});
  Raton(Suceso::SueltaBoton, {540, 400}, kDerecho);
  EXPECT_EQ(Interfaz().GetSeleccion().size(), 3u);
  Foto("panel_grupo");
}

TEST_F(Equipo, AClickWalksADoubleClickRunsAndTheRightButtonStops) {
  const Vector3 salida = Quien("BREVANE").GetPosicion();
  Clic(Pixel(kMeta));
  EXPECT_EQ(CursorActual(), Cursor::Suelo);
  Frames(25);
  const float andado = Distancia("BREVANE", salida);
  EXPECT_GT(andado, 15);
  Foto("panel_solo");

  Clic({200, 150}, kDerecho);
  Frames(15);
  const Vector3 parado = Quien("BREVANE").GetPosicion();
  Frames(5);
  EXPECT_EQ(Quien("BREVANE").GetPosicion(), parado);

  Clic(Pixel(kMeta + Vector3{0, 60, 0}), kIzquierdo, 2);
  Frames(25);
  EXPECT_GT(Distancia("BREVANE", parado), andado * 1.3f);
  EXPECT_TRUE(Hasta([&] { return Distancia("BREVANE", kMeta + Vector3{0, 60, 0}) < 4; }));
}

TEST_F(Equipo, WhoeverIsSentToAPlaceAfterOthersWalksAsTheyDo) {
  Bicho &brevane = Quien("BREVANE"), &espia = Quien("ESPIA"), &conductor = Quien("CONDUCTOR");
  const Vector3 salida = espia.GetPosicion(), lejos = kMeta + Vector3{0, 60, 0};
  for (const auto& [antes, despues] :
       {std::pair{std::vector{&brevane}, std::vector{&espia}},
        {std::vector{&brevane, &conductor}, std::vector{&brevane, &conductor, &espia}}}) {
    espia.MueveA({salida, espia.GetSector()}, 0);
    Interfaz().SeleccionaLista(antes);
    Clic(Pixel(lejos));
    Interfaz().SeleccionaLista(despues);
    Clic(Pixel(lejos));
    Frames(25);
    EXPECT_LT(Distancia("ESPIA", salida), 100) << "a run takes her 120 far";
  }
}

TEST_F(Equipo, ADoubleClickRunsInAnotherViewerToo) {
  GestorVisores& visores = partida->GetVentanas()->Visores();
  visores.CambiaDisposicion(1);
  Bicho& espia = Quien("ESPIA");
  const Vector3 salida = espia.GetPosicion();
  espia.MueveA({salida, mundo->GetEscenario(1)->GetSectorBajoPunto(salida)}, 0);
  VentanaVisor& visor = visores.Visor(&visores.Visor(0) == visores.Activo());
  visor.camara.CentraEn(salida, 1);
  Frames(2);
  Clic(Pixel(kMeta));
  Interfaz().SeleccionaLista({&espia});
  Clic(*visor.EnPantalla(salida + Vector3{-60, 140, 0}), kIzquierdo, 2);
  Frames(25);
  EXPECT_GT(Distancia("ESPIA", salida), 110) << "a walk takes her 83 far";
}

TEST_F(Equipo, AClickThatChoosesAViewerDoesNoMore) {
  GestorVisores& visores = partida->GetVentanas()->Visores();
  visores.CambiaDisposicion(1);
  Frames(2);
  Interfaz().GetPanelActual()->RecibeOrden(
      {VerboOrden::VETE_A_PUNTO, false, 0,
       operandos::Punto{{kMeta, mundo->GetEscenario(0)->GetSectorBajoPunto(kMeta)}}});
  Frames(10);
  const VentanaVisor& visor = visores.Visor(&visores.Visor(0) == visores.Activo());
  Clic({visor.Origen().x + visor.GetRect().ancho / 2, visor.Origen().y + visor.GetRect().alto / 2}, kDerecho);
  EXPECT_EQ(visores.Activo(), &visor);
  EXPECT_TRUE(Hasta([&] { return Distancia("BREVANE", kMeta) < 4; })) << "he walks on";
}

TEST_F(Equipo, ThePointerFindsNoWallInLineWithAPost) {
  Senala(Pixel(Vector3{290, 235, 0}));
  EXPECT_EQ(partida->GetVentanas()->Visores().GetPunto().borde, nullptr);
}

TEST_F(Equipo, KeyAndButtonLayHimDownAndRaiseHim) {
  EXPECT_FALSE(Boton("IT_LEVANTARSE_NORMAL_S"));
  EXPECT_FALSE(Boton("IT_PISTOLA_S"));
  Tecla('C');
  Frames(40);
  EXPECT_TRUE(Tumbado("BREVANE"));
  ASSERT_TRUE(Boton("IT_LEVANTARSE_NORMAL_S"));
  Clic(*Boton("IT_LEVANTARSE_NORMAL_S"));
  Frames(40);
  EXPECT_FALSE(Tumbado("BREVANE"));
  Tecla(tecla::kEspacio);
  Frames(40);
  EXPECT_TRUE(Tumbado("BREVANE"));
  EXPECT_FALSE(Tumbado("ESPIA"));
}

TEST_F(Equipo, AGroupSpreadsOutAroundItsGoalAndLiesDownTogether) {
  Tecla('2', tecla::kShift);
  Tecla('3', tecla::kShift);
  Clic(Pixel(kMeta), kIzquierdo, 2);
  // The farthest has the first choice.
  EXPECT_TRUE(Hasta([&] {
    return Distancia("BREVANE", kMeta) < 5 && Distancia("CONDUCTOR", kMeta - Vector3{32, 0, 0}) < 5 &&
           Distancia("ESPIA", kMeta + Vector3{32, 0, 0}) < 5;
  }));
  Tecla(tecla::kEspacio);
  EXPECT_TRUE(Hasta([] { return Tumbado("BREVANE") && Tumbado("CONDUCTOR") && Tumbado("ESPIA"); }));
}

TEST_F(Equipo, AKeyIsShownOnTheOneButtonThatItPresses) {
  Tecla('C');
  Frames(40);
  Tecla('2', tecla::kShift);
  std::string conTecla;
  for (const auto& boton : Interfaz().Terminal().Botones())
    if (boton.tipo && boton.conTecla) conTecla += boton.elemento;
  EXPECT_TRUE(Boton("IT_LEVANTARSE_M"));
  EXPECT_EQ(conTecla, "IT_AGACHARSE_M");
  Tecla('C');
  EXPECT_TRUE(Hasta([] { return Tumbado("BREVANE") && Tumbado("CONDUCTOR"); }));
}

TEST_F(Equipo, TheViewGoesWithTheSelectedIntoAnotherScenarioAndBackToWhoIsCalled) {
  const auto mostrado = [] { return partida->GetVentanas()->Visores().Activo()->camara.GetEscenario(); };
  const PosicionMundo dentro{kMeta, mundo->GetEscenario(1)->GetSectorBajoPunto(kMeta)};
  Quien("ESPIA").MueveA(dentro, 0);
  Frames(2);
  EXPECT_EQ(mostrado(), 0);
  Quien("BREVANE").MueveA(dentro, 0);
  Frames(2);
  EXPECT_EQ(mostrado(), 1);
  Tecla('2');
  EXPECT_EQ(mostrado(), 0);
  EXPECT_TRUE(partida->GetVentanas()->Visores().SeVe(Quien("CONDUCTOR")));
}

TEST_F(Equipo, AKeyForWhatIsUsedUpSaysSo) {
  Interfaz().SeleccionaLista({&Quien("ESPIA")});
  Interfaz().ProcesaOrden(OrdenJuego::BOTON_CEPO);
  EXPECT_FALSE(gestorAplicacion->HayAviso()) << "he can't lay traps at all";
  Interfaz().SeleccionaLista({&Quien("BREVANE")});
  Interfaz().ProcesaOrden(OrdenJuego::BOTON_CEPO);
  EXPECT_TRUE(gestorAplicacion->HayAviso());
}

TEST_F(Equipo, TheFallenLeaveTheSelectionButKeepTheirFaces) {
  Tecla('3', tecla::kShift);
  EXPECT_FALSE(gestorAplicacion->HayAviso());
  EnviaImpacto(Quien("BREVANE"), {.impacto = Impacto(TipoImpacto::Fulminante)});
  EXPECT_TRUE(Hasta([] { return Seleccion() == "ESPIA"; }));
  EXPECT_TRUE(Hasta([] { return gestorAplicacion->HayAviso(); })) << "first aid would help him";
  Tecla('1');
  EXPECT_EQ(Seleccion(), "ESPIA");
  EXPECT_EQ(Interfaz().GetOfrecidos().size(), 3u);

  EnviaImpacto(Quien("ESPIA"), {.impacto = Impacto(TipoImpacto::Fulminante)});
  EXPECT_TRUE(Hasta([] { return Seleccion().empty(); }));
  Quien("BREVANE").Mensaje(CodigoMensaje::CURADO, Quien("CONDUCTOR"));
  EXPECT_TRUE(Hasta([] { return Seleccion() == "BREVANE"; })) << "on his feet again, he gets the orders";
}

TEST_F(Equipo, SelectionAndGroupsComeBackFromASavedGameAndAreNoPartOfTheSum) {
  const uint32_t suma = partida->GetSuma();
  Interfaz().ConmutaEnSeleccion(Quien("ESPIA"));
  Interfaz().ProcesaOrden(OrdenJuego::CREAR_GRUPO_2);
  Interfaz().SeleccionaLista({&Quien("CONDUCTOR")});
  EXPECT_EQ(partida->GetSuma(), suma);

  ASSERT_TRUE(partida->Graba("OUTPUT\\PANEL.SAV"));
  gestorAplicacion->PideCargaPartida("OUTPUT\\PANEL.SAV");
  Frames(3);
  EXPECT_EQ(Seleccion(), "CONDUCTOR");
  Tecla('2', tecla::kAlt);
  EXPECT_EQ(Seleccion(), "BREVANE ESPIA");
}

TEST_F(Equipo, EveryCursorHasItsPictureAndItsText) {
  ConjuntoCursores cursores;
  cursores.Carga(false);
  Superficie lamina(640, 240);
  lamina.Limpia(90, 120, 60);
  for (int i = 0; const DatosCursor& datos : TablaCursores) {
    const Grafico* const grafico = cursores.GetGrafico(static_cast<int>(datos.cursor));
    EXPECT_EQ(grafico == cursores.GetGrafico(0), datos.cursor == Cursor::Flecha) << datos.grafico;
    EXPECT_TRUE(datos.idTexto.empty() || tablaCadenas->Tiene(IdTextoDe(datos.idTexto))) << datos.idTexto;
    AreaDibujo(lamina).PintaGrafico(8 + i % 16 * 39, 14 + i / 16 * 36, grafico);
    ++i;
  }
  png::Escribe(lamina, std::filesystem::temp_directory_path() / "panel_cursores.png");
}

TEST_F(EntornoInterfaz, WhereThereIsNoOtherSideTheCompassShowsTheMissionsOwnView) {
  Juega("MUELLE");
  CamaraVisor& camara = partida->GetVentanas()->Visores().Activo()->camara;
  const int suya = camara.GetVista()->GetCamara();
  for (const int antes : {suya, 0}) {
    camara.PonCamara(antes);
    Interfaz().ProcesaOrden(OrdenJuego::BRUJULA);
    EXPECT_EQ(camara.GetVista()->GetCamara(), suya);
  }
}

TEST_F(EntornoInterfaz, EachInAHouseIsSeenFromTheSideThatThePlayerChoseForHim) {
  Juega("ALMACEN", {{"[ .TOKEN BREVANE", Aliado("HEDDA", 320, 270) + "[ .TOKEN BREVANE"}});
  gestorAplicacion->PideJuego();
  Escenario& casa = *mundo->GetEscenario(1);
  for (const auto& [quien, donde] : {std::pair{"BREVANE", Vector3{150, 20, 0}}, {"HEDDA", {130, 180, 0}}})
    Quien(quien).MueveA({donde, casa.GetSectorEnPunto(EnPlanta(donde))}, 0);
  const auto lado = [this](const char* llamado) {
    for (int i = 0; llamado && i < 2; ++i) Interfaz().Llama(Quien(llamado));
    Frames(60);
    return partida->GetVentanas()->Visores().Activo()->camara.GetAngulos().giro;
  };
  const Angulo primero = lado("BREVANE");
  Interfaz().ProcesaOrden(OrdenJuego::BRUJULA);
  const Angulo elegido = lado(nullptr);
  EXPECT_NE(elegido, primero);
  EXPECT_NE(lado("HEDDA"), elegido) << "he couldn't be seen from there";
  EXPECT_EQ(lado("BREVANE"), elegido);
  partida->GetVentanas()->Visores().Activo()->camara.CentraEn({300, 270, 0}, 0);
  EXPECT_EQ(lado("BREVANE"), elegido) << "from outdoors, too";

  const Vector3 trasElMuro{555, 435, 0};
  lado("HEDDA");
  Quien("BREVANE").MueveA({trasElMuro, mundo->GetEscenario(0)->GetSectorBajoPunto(trasElMuro)}, 0);
  lado("BREVANE");
  EXPECT_TRUE(SeVeDesdeAqui(*partida->GetVentanas()->Visores().Activo(), Quien("BREVANE")));
}

TEST_F(EntornoInterfaz, ADoubleClickOnADoorLeadsThroughItAndNoFarther) {
  Juega("ALMACEN");
  gestorAplicacion->PideJuego();
  Bicho& brevane = Quien("BREVANE");
  brevane.MueveA(Quien("SALIDA").GetLugar(), 0);
  Frames(60);
  const PuntoEntero2 puerta = Pixel({2, 110, 25});
  Clic(puerta);
  ASSERT_TRUE(Hasta([&] { return brevane.GetEscenario() == 0; }));
  const Vector3 fuera = brevane.GetPosicion();
  Clic(puerta);
  Frames(30);
  EXPECT_LT(Distancia("BREVANE", fuera), 1);
}

TEST_F(EntornoInterfaz, NorDoesOneOnADoorThatLeadsElsewhereInTheSameScenario) {
  Juega("ALMACEN", {{".ESC ALMACEN .XYZ ( 44 110 0 ) ] .ANGULO 0 .MEJOR",
                     ".ESC EXTERIOR .XYZ ( 300 270 0 ) ] .ANGULO 0 .MEJOR"}});
  gestorAplicacion->PideJuego();
  const Bicho& puerta = Quien("COBERTIZO");
  Quien("BREVANE").MueveA(puerta.GetLugar(), 0);
  partida->GetVentanas()->Visores().Activo()->camara.CentraEn(puerta.GetPosicion());
  Frames(30);
  const PuntoEntero2 hoja = Pixel(puerta.GetPosicion() + Vector3{0, 15, 20});
  Clic(hoja);
  ASSERT_TRUE(Hasta([] { return Distancia("BREVANE", {300, 270, 0}) < 20; }));
  Frames(9);  // the view glides there
  const Vector3 fuera = Quien("BREVANE").GetPosicion();
  Clic(hoja);
  Frames(30);
  EXPECT_LT(Distancia("BREVANE", fuera), 1);
}

TEST_F(EntornoInterfaz, AClickOnASoldierShowsWhatHeSeesAndTheEyeMarksASpot) {
  Empieza(Aliado("BREVANE", 300, 270) +
          Persona("GUARDIA", 400, 270, R"(.BANDO ALEMAN .ANGULO 100 .LISTAS ( SELE VISI EJEC )
      .ANIMADOR ( AnimadorHumano [ .VOL ( Cilindro [ .RADIO 8 .ALTURA 40 ] ) .ANIM GUARDIA.ANI ] ) .VISTA ( VistaTriangular [ ] ))"));
  const Vector3 antes = Quien("BREVANE").GetPosicion();
  PercepcionMundo& percepcion = mundo->Percepcion();
  Clic(Pixel("GUARDIA"));
  EXPECT_EQ(percepcion.GetVigilado(), &Quien("GUARDIA"));
  Quien("GUARDIA").animador->PonIconoExpresion(IconoExpresion::Interrogacion);
  Frames(10);
  Foto("panel_vista");
  Clic(Pixel("GUARDIA"), kDerecho);
  EXPECT_EQ(percepcion.GetVigilado(), nullptr);

  Clic(*Boton("OJO"));
  Clic(Pixel(Vector3{300, 380, 0}));
  EXPECT_TRUE(percepcion.testigo.Activo());
  EXPECT_EQ(Interfaz().GetModo(), InterfazJuego::Modo::Ordenes);
  Frames(5);
  EXPECT_EQ(Quien("BREVANE").GetPosicion(), antes);
}

TEST_F(EntornoInterfaz, APauseShowsWhoSeesWhatAndTheKeyThatEndsItCounts) {
  Empieza(Aliado("BREVANE", 300, 270, "( AUAtontar [ ] )") + Aliado("ESPIA", 300, 420) +
          " MACRO SOLDADO TOKEN GUARDIA X 400 Y 270 ENDMACRO MACRO SOLDADO TOKEN OTRO X 500 Y 420 ENDMACRO ");
  const Vector3 antes = Quien("BREVANE").GetPosicion();
  const PercepcionMundo& percepcion = mundo->Percepcion();
  Interfaz().ProcesaOrden(OrdenJuego::BOTON_ATONTAR);
  gestorAplicacion->PidePausa();
  Frames(3);
  const int32_t tick = partida->GetTick();
  for (const char* quien : {"GUARDIA", "OTRO"}) {
    Clic(Pixel(quien));
    EXPECT_EQ(percepcion.GetVigilado(), &Quien(quien));
  }
  Clic(Pixel("OTRO"), kDerecho);
  EXPECT_EQ(percepcion.GetVigilado(), nullptr);
  Quien("OTRO").marcas |= kMarcaAtontado;
  Senala(Pixel("OTRO"));
  Frames(2);
  EXPECT_NE(CursorActual(), Cursor::VeSuVista) << "whoever lies senseless sees nothing";
  EXPECT_TRUE(Interfaz().GetPanelActual()->ConHerramienta());
  Clic(*Boton("OJO"));
  const Bicho& guardia = Quien("GUARDIA");
  const Punto2 delante = geometria::PuntoADistancia(EnPlanta(guardia.GetPosicion()), 40, guardia.GetAngulo());
  Clic(Pixel(Vector3{delante.x, delante.y, 0}));
  EXPECT_EQ(percepcion.GetVigilado(), &guardia) << "who sees that spot";
  Clic(Pixel(Vector3{350, 400, 0}));

  EXPECT_EQ(gestorAplicacion->GetTipoPantalla(), TipoPantalla::Pausa);
  EXPECT_EQ(partida->GetTick(), tick);
  Tecla('2');
  Frames(5);
  EXPECT_EQ(gestorAplicacion->GetTipoPantalla(), TipoPantalla::Juego);
  EXPECT_EQ(Seleccion(), "ESPIA");
  EXPECT_EQ(Quien("BREVANE").GetPosicion(), antes) << "no click was an order";
}

TEST_F(EntornoInterfaz, OfWhatLiesTogetherThePointerFindsWhatIsDrawnThere) {
  Empieza(Aliado("BREVANE", 150, 450) +
          " MACRO SOLDADO TOKEN UNO X 300 Y 270 ENDMACRO MACRO SOLDADO TOKEN OTRO X 300 Y 290 ENDMACRO "
          " MACRO LLAVE TOKEN LLAVE X 325 Y 270 ENDMACRO ");
  for (const char* quien : {"UNO", "OTRO"}) {
    Quien(quien).SetComportamiento(nullptr);
    Quien(quien).SetZonaSeleccionCharco(30);
  }
  const auto bajo = [this](const Vector3& p) {
    Senala(Pixel(p));
    Frames(1);
    const auto info = partida->GetVentanas()->Visores().Activo()->BajoPuntero();
    return info && info->bicho ? std::string(info->bicho->token.c_str()) : "";
  };
  for (const float x : {288.0f, 300.0f}) {
    EXPECT_EQ(bajo({x, 272, 0}), "UNO");
    EXPECT_EQ(bajo({x, 288, 0}), "OTRO");
  }
  EXPECT_EQ(bajo(Quien("LLAVE").GetPosicion()), "LLAVE");
}

TEST_F(EntornoInterfaz, WhoAloneIsChosenHidesNothingThatHeCanUse) {
  Empieza(Aliado("BREVANE", 300, 270, "( AUAmordazar [ ] ) ( AUUsarBotiquin [ ] )",
                 ".BICHOS ( MACRO BOTIQUIN ENDMACRO )") +
          Aliado("ESPIA", 200, 300) + " MACRO SOLDADO TOKEN GUARDIA X 300 Y 275 ENDMACRO ");
  Bicho &brevane = Quien("BREVANE"), &guardia = Quien("GUARDIA");
  guardia.SetComportamiento(nullptr);
  guardia.SetZonaSeleccionCharco(30);
  const auto bajoPuntero = [this] {
    Senala(Pixel("BREVANE", 4));
    Frames(2);
    return partida->GetVentanas()->Visores().Activo()->BajoPuntero()->bicho.Get();
  };
  EXPECT_EQ(bajoPuntero(), &brevane) << "there is nothing to be done with a guard who is awake";
  guardia.marcas |= kMarcaAtontado;
  EXPECT_EQ(bajoPuntero(), &guardia);
  EXPECT_EQ(CursorActual(), Cursor::Amordaza);

  Interfaz().ProcesaOrden(OrdenJuego::CAMARA);
  EXPECT_EQ(bajoPuntero(), &brevane) << "the view is to follow him";
  Interfaz().ProcesaOrden(OrdenJuego::CAMARA);
  brevane.vida -= 10;
  Interfaz().ProcesaOrden(OrdenJuego::BOTON_BOTIQUIN);
  EXPECT_EQ(bajoPuntero(), &brevane);
  EXPECT_EQ(CursorActual(), Cursor::Cura) << "himself";
  Interfaz().GetPanelActual()->Deselecciona();
  for (const std::vector<Bicho*>& otros : {std::vector{&Quien("ESPIA")}, {&Quien("ESPIA"), &brevane}}) {
    Interfaz().SeleccionaLista(otros);
    EXPECT_EQ(bajoPuntero(), &brevane);
    EXPECT_EQ(CursorActual(), Cursor::Selecciona);
  }
}

constexpr const char* kPaseante = R"(MACRO SOLDADO TOKEN GUARDIA X 300 Y 270 RUTAS
    ( [ .NOMBRE R .TIPO LOOP .ESCALAS ( ( IR_A_PUNTO [ .ESC EXTERIOR .XYZ ( 500 270 0 ) ] )
      ( IR_A_PUNTO [ .ESC EXTERIOR .XYZ ( 300 270 0 ) ] ) ) ] ) ENDMACRO )";

TEST_F(EntornoInterfaz, AClickRightBehindAWalkingSoldierIsMeantForHim) {
  Empieza(Aliado("BREVANE", 150, 450) + kPaseante);
  const Bicho* const guardia = &Quien("GUARDIA");
  const PercepcionMundo& percepcion = mundo->Percepcion();
  ASSERT_TRUE(Hasta([&] { return Distancia("GUARDIA", {300, 270, 0}) > 20; }));
  for (const int tarde : {1, 12}) {
    const PuntoEntero2 p = Pixel("GUARDIA");
    Senala(p);
    const VentanaVisor& visor = *partida->GetVentanas()->Visores().Activo();
    ASSERT_EQ(visor.BajoPuntero()->bicho, guardia);
    ASSERT_TRUE(Hasta([&] { return !visor.BajoPuntero()->bicho; }, 100));
    Frames(tarde);
    EXPECT_EQ(CursorActual(), tarde == 1 ? Cursor::VeSuVista : Cursor::Suelo);
    Clic(tarde == 1 ? PuntoEntero2{p.x, p.y + 6} : p);
    EXPECT_EQ(percepcion.GetVigilado(), guardia);
  }
  const Vector3 antes = Quien("BREVANE").GetPosicion();
  Frames(10);
  EXPECT_GT(Distancia("BREVANE", antes), 5) << "the second click was one on the ground";
}

TEST_F(EntornoInterfaz, AClickThatMissesAWalkingSoldierSendsNobodyIntoHisWay) {
  Empieza(Aliado("BREVANE", 150, 450, "( AUAtontar [ ] )") + kPaseante);
  ASSERT_TRUE(Hasta([&] { return Distancia("GUARDIA", {300, 270, 0}) > 20; }));
  const auto delante = [](int pixeles) {
    const PuntoEntero2 p = Pixel("GUARDIA");
    return PuntoEntero2{p.x + pixeles, p.y};
  };
  Interfaz().ProcesaOrden(OrdenJuego::BOTON_ATONTAR);
  Senala(delante(30));
  EXPECT_EQ(CursorActual(), Cursor::NoAtonta) << "there the ground is meant";
  Senala(delante(17));
  EXPECT_EQ(CursorActual(), Cursor::Atonta);

  Interfaz().GetPanelActual()->Deselecciona();
  const Vector3 antes = Quien("BREVANE").GetPosicion();
  Clic(delante(-14));
  EXPECT_EQ(mundo->Percepcion().GetVigilado(), &Quien("GUARDIA"));
  Frames(10);
  EXPECT_EQ(Quien("BREVANE").GetPosicion(), antes);
  Clic(delante(-14), kIzquierdo, 2);
  Frames(10);
  EXPECT_GT(Distancia("BREVANE", antes), 5) << "but whoever is to run can be sent past him";
  EXPECT_EQ(mundo->Percepcion().GetVigilado(), &Quien("GUARDIA")) << "whose sight he needs then";
}

TEST_F(EntornoInterfaz, AnAllyOutOfHearingShowsThatNoOrderReachesHim) {
  Empieza(Aliado("BREVANE", 300, 270) + "MACRO ALIADO TOKEN PEPE X 500 Y 270 ENDMACRO");
  Interfaz().SeleccionaLista({&Quien("PEPE")});
  const PuntoEntero2 p = Pixel(Vector3{480, 320, 0});
  Senala(p);
  Frames(1);
  EXPECT_EQ(CursorActual(), Cursor::Suelo);
  const std::string cerca = Interfaz().Consejo();
  Quien("BREVANE").MueveA({{200, 270, 0}, mundo->GetEscenario(0)->GetSectorEnPunto({200, 270})}, 0);
  Frames(2);
  EXPECT_EQ(CursorActual(), Cursor::Flecha);
  EXPECT_EQ(Interfaz().Consejo(), tablaCadenas->GetTextoO("PDIS", ""));
  EXPECT_NE(Interfaz().Consejo(), cerca);
}

TEST_F(EntornoInterfaz, ARectangleAroundAVehicleSelectsWhoIsInIt) {
  Empieza("MACRO CAMION TOKEN CAMION X 300 Y 270 ENDMACRO " + Aliado("ESPIA", 380, 340) +
          Aliado("BREVANE", 360, 270, "", ".USAHAB [ ] .PUEDE_CONDUCIR ( CAMION )"));
  ASSERT_TRUE(Quien("BREVANE").usaHabitaculo->EntrarEn(Quien("CAMION"), true));
  Frames(5);
  Interfaz().SeleccionaLista({&Quien("ESPIA")});
  const PuntoEntero2 camion = Pixel("CAMION");
  Senala({camion.x - 60, camion.y - 60});
  Raton(Suceso::Boton, {camion.x - 60, camion.y - 60}, kDerecho);
  Senala({camion.x + 60, camion.y + 50});
  Raton(Suceso::SueltaBoton, {camion.x + 60, camion.y + 50}, kDerecho);
  EXPECT_EQ(Seleccion(), "BREVANE");
}

TEST_F(EntornoInterfaz, WhoDrivesOrFiresFromInsideATankSeesItsOutside) {
  const auto asiento = [](const std::string& clase, int x) {
    return "[ .TOKEN " + clase + " .POS [ .ESC OTRO .XYZ ( " + std::to_string(x) +
           " 300 0 ) ] .ZONASELECCION ( Cilindro [ .RADIO 8 .ALTURA 20 ] ) .LISTAS ( SELE EJEC ) "
           ".COMPORTAMIENTO ( " +
           clase + " [ .VEHICULO_DUENO TANQUE .VEHICULO_QUE_CONDUCE TANQUE ] ) ] ";
  };
  const std::string acciones = "( AUUsarAsientoConductor [ ] ) ( AUUsarAsientoArtillero [ ] )";
  Empieza(R"([ .TOKEN TANQUE .POS [ .ESC EXTERIOR .XYZ ( 300 300 0 ) ] .MOTOR ( MotorOrugas [ ] )
      .VOLCOLISION ( Cilindro [ .RADIO 8 .ALTURA 40 ] ) .LISTAS ( CHOC EJEC )
      .COMPORTAMIENTO ( ComporInteriorVehiculo [ .POS_DESTINO [ .ESC OTRO .XYZ ( 300 270 0 ) ]
        .TORRETA [ .GIROVEL 5 .GIROACEL 1 ] .GESTOR_ANIMACIONES [ .TIPO TANQUE_97 ]
        .GESTOR_ESTADOS_VEHICULO MACRO MOTOR_DIESEL TIPO CANION_ESTATICO ENDMACRO ] ) ] )" +
          asiento("ComporAsientoConductor", 270) + asiento("ComporAsientoArtillero", 330) +
          Aliado("BREVANE", 380, 270, acciones) + Aliado("ESPIA", 380, 300, acciones));
  const auto mostrado = [] { return partida->GetVentanas()->Visores().Activo()->camara.GetEscenario(); };
  const Vector3 dentro{380, 300, 0}, meta{330, 380, 0};
  for (const auto& [quien, donde] :
       {std::pair{"BREVANE", "ComporAsientoConductor"}, {"ESPIA", "ComporAsientoArtillero"}}) {
    Quien(quien).MueveA({dentro, mundo->GetEscenario(1)->GetSectorBajoPunto(dentro)}, 0);
    Interfaz().Llama(Quien(quien));
    ASSERT_EQ(mostrado(), 1);
    Clic(Pixel(donde, 10));
    EXPECT_TRUE(Hasta([&] { return mostrado() == 0; })) << donde;
  }
  Clic(Pixel(meta));
  EXPECT_TRUE(Hasta([] { return Quien("TANQUE").Datos<DatosInteriorVehiculo>()->animaciones.Disparando(); }));
  Clic(Pixel(meta), kDerecho);
  EXPECT_TRUE(Hasta([&] { return mostrado() == 1; })) << "he has got up";

  Clic(Pixel("BREVANE", 35));
  EXPECT_TRUE(Hasta([&] { return mostrado() == 0; })) << "the driver is chosen in his seat";
  Clic(Pixel(meta));
  EXPECT_TRUE(Hasta([&] { return Distancia("TANQUE", meta) < 10; }));
}

TEST_F(EntornoInterfaz, WhoMansAGunDoesntFireWhereHisComradesAreSent) {
  Juega("LAGO",
        {{"MACRO LANCHA TOKEN", "MACRO PERSONAJE TOKEN RATERO X 720 Y 300 ENDMACRO MACRO LANCHA TOKEN"}});
  ASSERT_TRUE(Quien("BREVANE").usaHabitaculo->EntrarEn(Quien("CANION"), true));
  Frames(5);
  Interfaz().SeleccionaLista({&Quien("BREVANE"), &Quien("RATERO")});
  partida->GetVentanas()->Visores().Activo()->camara.CentraEn(Quien("CANION").GetPosicion());
  const Vector3 meta{820, 240, 0};
  Clic(Pixel(meta));
  EXPECT_EQ(CursorActual(), Cursor::Suelo);
  EXPECT_TRUE(Hasta([&] { return Distancia("RATERO", meta) < 10; }));
  EXPECT_EQ(Quien("RATERO").vida, Quien("RATERO").vidaMaxima);
}

TEST_F(EntornoInterfaz, TheSniperAimsThroughALens) {
  Empieza(Aliado("FRANCOTIRADOR", 300, 270, "( AUDispararRifle [ ] )",
                 ".BICHOS ( MACRO RIFLEFRANCOAL ENDMACRO )"));
  const PuntoEntero2 blanco = Pixel(Vector3{400, 290, 0});
  ASSERT_TRUE(Boton("IT_RIFLE_S"));
  Clic(*Boton("IT_RIFLE_S"));
  Frames(60);
  gestorAplicacion->dibujar = true;
  const auto cambiados = [&](const Superficie& a, const Superficie& b) {
    int n = 0;
    for (int y = blanco.y - 49; y <= blanco.y + 49; ++y)
      for (int x = blanco.x - 49; x <= blanco.x + 49; ++x) n += a.Fila(y)[x] != b.Fila(y)[x];
    return n;
  };
  Senala(*Boton("OJO"));
  const Superficie sin = Foto("lente_fuera");
  Senala(blanco);
  EXPECT_EQ(CursorActual(), Cursor::Rifle);
  EXPECT_GT(cambiados(sin, Foto("lente")), 5000);
}
