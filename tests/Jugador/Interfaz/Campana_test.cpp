// What the campaign's missions tell a player in time.
#include "Cosas/Armas/Montones.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "EntornoCampana.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Jugador/Herramientas/Familias.h"
#include "Jugador/Herramientas/UsoObjetos.h"
#include "Medios/Input/MapeadorInput.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Bicho/DatosEscala.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Geometria/LineasVision.h"
#include "Mundo/Perfiles/Dificultad.h"

using Campana = EntornoCampana;

TEST_F(Campana, ThePointerKnowsWhereNobodyGetsOnFoot) {
  Empieza("MUELLE", {{"BOTIQUIN X 190 Y 650 DIFICULTAD ( FACIL )", "BOTIQUIN X 640 Y 530"}});
  Tecla('2');
  EXPECT_EQ(Sobre({640, 560, 0}), Cursor::Suelo);
  EXPECT_EQ(Sobre({-150, 450, 0}), Cursor::SinPaso) << "on the meadow outside: to the wall before it";
  EXPECT_EQ(Sobre({-150, 300, 0}), Cursor::SinSuelo) << "only the river lies between";
  EXPECT_EQ(Sobre(Quien("BOTIQUIN").GetPosicion()), Cursor::Coge);
  Interfaz().ProcesaOrden(OrdenJuego::BOTON_EXAMINAR);
  EXPECT_EQ(Sobre(Quien("TORNO").GetPosicion() + Vector3{0, 0, 10}), Cursor::NoLlega) << "to be examined";
  Interfaz().GetPanelActual()->Deselecciona();
  Quien("RATERO").MueveA(En({745, 400, 81}), 0);
  EXPECT_EQ(Sobre({640, 560, 0}), Cursor::SinPaso);
  EXPECT_EQ(Sobre({700, 420, 80}), Cursor::Suelo) << "about the roof";
  EXPECT_EQ(Sobre({640, 150, 0}), Cursor::SinPaso) << "to the river";
  EXPECT_EQ(Sobre(Quien("PUERTA").GetPosicion() + Vector3{0, 0, 20}), Cursor::NoLlega);
  Interfaz().ProcesaOrden(OrdenJuego::BOTON_MANO);
  EXPECT_EQ(Sobre(Quien("BOTIQUIN").GetPosicion()), Cursor::NoLlega);
  Interfaz().ProcesaOrden(OrdenJuego::BOTON_EXAMINAR);
  const Vector3 escala = Quien("ESCALA").GetPosicion() + Vector3{0, 0, 40};
  EXPECT_EQ(Sobre(escala), Cursor::Escala) << "nothing to examine";
  Clic(Pixel(escala));
  EXPECT_FALSE(Interfaz().GetPanelActual()->ConHerramienta()) << "the next clicks are for the ladder";

  Tecla('1');  // with a body on his back
  EnviaImpacto(Quien("RONDA"), {Impacto(TipoImpacto::Mortal)});
  Frames(100);
  Manda("BREVANE", VerboOrden::COGE_CADAVER, operandos::Objetivo{&Quien("RONDA")});
  ASSERT_TRUE(Hasta([] { return Quien("BREVANE").estadoFisico == EstadoFisico::LlevandoAlgo; }));
  Frames(30);
  EXPECT_EQ(Sobre({-150, 450, 0}), Cursor::SinPaso);
}

TEST_F(Campana, FromAboveNobodyGetsIntoWhatStandsBelow) {
  struct Caso {
    const char *mision, *vehiculo;
    Vector3 arriba, abajo;
  };
  for (const Caso& caso : {Caso{"MUELLE", "LANCHA", {745, 375, 81}, {400, 250, 0}},
                           Caso{"RAILES", "ASCENSOR", {860, 300, 70}, {740, 120, 0}}}) {
    SCOPED_TRACE(caso.vehiculo);
    Empieza(caso.mision);
    for (const auto& [donde, cursor] :
         {std::pair{caso.arriba, Cursor::NoLlega}, {caso.abajo, Cursor::Monta}}) {
      Quien("BREVANE").MueveA({donde, mundo->GetEscenario(0)->GetSectorBajoPunto(donde)}, 0);
      Frames(2);
      EXPECT_EQ(Sobre(Quien(caso.vehiculo).GetPosicion() + Vector3{0, 0, 5}), cursor);
    }
  }
}

TEST_F(Campana, AShoalHasNoViewToBeShown) {
  Empieza("GRANJA");
  const auto encima = [&](const char* quien) {
    Sobre(Quien(quien).GetPosicion());
    Senala(Pixel(quien, 5));  // they don't keep still
    Frames(1);
    return CursorActual();
  };
  EXPECT_EQ(encima("GUARDIAN"), Cursor::VeSuVista);
  EXPECT_NE(encima("PECES"), Cursor::VeSuVista);
}

TEST_F(Campana, WhoLiesBehindALowWallIsSeenByThePlayerAlone) {
  Empieza("MUELLE");
  for (const auto& [dentro, fuera] : {std::pair{Vector3{578, 440, 0}, Vector3{640, 440, 35}},
                                      {Vector3{470, 392, 0}, Vector3{470, 330, 35}}}) {
    Quien("BREVANE").MueveA(En(dentro), 0);
    const Vector3 cuerpo = dentro + Vector3{0, 0, 12};
    EXPECT_EQ(Sobre(cuerpo), Cursor::Selecciona);
    EXPECT_FALSE(LineaDeVisionLibre(En(fuera), cuerpo));
    EXPECT_FALSE(mundo->GetEscenario(0)->LineaExplosionLibre(fuera, cuerpo, En(fuera).sector).libre);
  }
}

TEST_F(Campana, ALakeIsNoWayOnFoot) {
  Empieza("LAGO");
  EXPECT_EQ(Sobre({100, 600, 0}), Cursor::Suelo);
  EXPECT_EQ(Sobre({700, 500, 0}), Cursor::SinPaso);

  const Vector3 orilla{559, 140, 0};
  EXPECT_EQ(Sobre(orilla), Cursor::Suelo) << "there one can swim ashore";
  Clic(Pixel(orilla));
  EXPECT_TRUE(Hasta([&] { return Distancia("BREVANE", orilla) < 10; }, 900));
}

TEST_F(Campana, NobodyIsSentToWhatNoWayLeadsTo) {
  constexpr Vector3 kCuerpo{0, 0, 20};
  Empieza("PRESA");
  Tecla('4');
  ASSERT_EQ(Seleccion(), "RATERO");
  const Vector3 antes = Quien("RATERO").GetPosicion();
  EXPECT_EQ(Sobre(Quien("SIRENA").GetPosicion() + kCuerpo), Cursor::NoLlega);
  Clic(Pixel("SIRENA"));
  Frames(30);
  EXPECT_EQ(Quien("RATERO").GetPosicion(), antes);
  EXPECT_EQ(Sobre({300, 85, 0}), Cursor::Suelo) << "on his own shore";
  EXPECT_EQ(Sobre({639, 669, 0}), Cursor::SinPaso) << "a boom lies before that one";
  const auto conSenuelo = [this](const Vector3& donde) {
    Interfaz().ProcesaOrden(OrdenJuego::BOTON_SENUELO);
    const Cursor cursor = Sobre(donde);
    Interfaz().GetPanelActual()->Deselecciona();
    return cursor;
  };
  EXPECT_EQ(conSenuelo({720, 640, 0}), Cursor::NoSenuelo);
  EXPECT_EQ(conSenuelo({160, 560, 0}), Cursor::Senuelo);
  Quien("RATERO").MueveA(En({745, 655, 0}), 0);
  EXPECT_EQ(Sobre(Quien("SIRENA").GetPosicion() + kCuerpo), Cursor::Usa);

  Quien("LANCHERO").MueveA(En({725, 425, 81}), 0);
  Tecla('3');
  Tecla('U');
  EXPECT_EQ(Sobre(Quien("PUENTE").GetPosicion() + kCuerpo), Cursor::NoLlega);
  Quien("LANCHERO").MueveA(En({700, 500, 0}), 0);
  EXPECT_EQ(Sobre(Quien("PUENTE").GetPosicion() + kCuerpo), Cursor::Atonta);
}

TEST_F(Campana, APrisonerBehindALockedDoorIsFreedOnceThatIsOpenAndKeepsTheOthersKeys) {
  Empieza("ADUANA");
  Tecla('3');
  EXPECT_EQ(Seleccion(), "RATERO");
  const Vector3 preso = Quien("LANCHERO").GetPosicion() + Vector3{0, 0, 20};
  EXPECT_EQ(Sobre(preso), Cursor::Encerrado);
  const auto conGanzua = [] {
    return Interfaz().GetPanelActual()->Consejo(Cursor::NoFuerza, &Quien("CELDA"));
  };
  EXPECT_NE(conGanzua(), "PYAB");
  Quien("CELDA").Mensaje(CodigoMensaje::FUERZA_CERRADURA);
  EXPECT_EQ(Sobre(preso), Cursor::Habla);
  EXPECT_EQ(conGanzua(), "PYAB");

  Quien("RATERO").MueveA(En({640, 580, 0}), 0);
  Manda("RATERO", VerboOrden::INTERACTUO_CONTIGO, operandos::Objetivo{&Quien("LANCHERO")});
  ASSERT_TRUE(Hasta([] { return Interfaz().GetOfrecidos().size() == 4; }));
  EXPECT_EQ(Interfaz().GetOfrecidos().back(), &Quien("LANCHERO"));
}

TEST_F(Campana, WhoDrivesIsToldWhereTheGroundHasEndedThoughTheRoadGoesOn) {
  Empieza("ADUANA");
  const Vector3 camion = Quien("CAMION").GetPosicion();
  Quien("ARTIFICIERO").MueveA(En(camion + Vector3{0, 60, 0}), 0);
  Interfaz().SeleccionaLista({&Quien("ARTIFICIERO")});
  Sobre(camion);
  Clic(Pixel("CAMION"));
  ASSERT_TRUE(Hasta([] { return Quien("ARTIFICIERO").GetTransporte(); }));
  EXPECT_EQ(Sobre({1380, 400, 0}), Cursor::Conduce);
  EXPECT_EQ(Sobre({1480, 400, 0}), Cursor::SinSuelo);
  const Vector3 esquina{0, 0, 50};  // of the wall, behind which there is no ground
  EXPECT_EQ(Sobre(esquina + Vector3{0, 0, 35}), Cursor::SinSuelo);
  Quien("BARRERO").MueveA(En(esquina), 0, false);
  Frames(1);
  EXPECT_EQ(CursorActual(), Cursor::VeSuVista);
}

TEST_F(Campana, WhoRunsToWhereATiedGuardLiesGetsThere) {
  Empieza("PRESA");
  const Vector3 sitio = Quien("ARTIFICIERO").GetPosicion() + Vector3{0, 90, 0};
  Bicho& guardia = Quien("PUENTE");
  guardia.MueveA(En(sitio), 0, false);
  guardia.marcas |= kMarcaAmordazado;
  Interfaz().SeleccionaLista({&Quien("ARTIFICIERO")});
  EXPECT_EQ(Sobre(sitio), Cursor::Suelo);
  Clic(Pixel(sitio), kIzquierdo, 2);
  EXPECT_TRUE(Hasta([&] { return Distancia("ARTIFICIERO", sitio) < 20; }));
}

TEST_F(Campana, WhoHidesLooksAtASoldierWithoutComingOut) {
  Empieza("ESPIA");
  Manda("ESPIA", VerboOrden::ESCONDETE, operandos::Objetivo{&Quien("TONEL")});
  ASSERT_TRUE(Hasta([] { return Quien("ESPIA").personaje->accion & EstadoPersonaje::kEscondido; }));
  EXPECT_EQ(Sobre(Quien("GUARDIA").GetPosicion() + Vector3{0, 0, 20}), Cursor::VeSuVista);
  EXPECT_EQ(Sobre({300, 260, 0}), Cursor::SalDelEscondite);
}

TEST_F(Campana, AShutDoorThatIsInTheWayIsNamedAndAnOpenOneIsntCalledLocked) {
  Empieza("ADUANA");
  Bicho &tace = Quien("ESPIA"), &celda = Quien("CELDA");
  tace.MueveA(En({520, 600, 0}), 0);
  const auto aLaPuerta = [&] {
    InfoPuntero info;
    info.lugar = En({490, 480, 0});
    info.escenario = 0;
    tace.personaje->bichoOrdenado = &Quien("CARCELERO");
    return GetHerramienta(Herramienta::OrdenaIrAPunto)->GetCursor(info, tace);
  };
  EXPECT_EQ(aLaPuerta(), Cursor::OrdenaIrTrasPuerta);
  EXPECT_EQ(CursorPuertaSector(celda, tace), Cursor::NoPuerta);
  for (Bicho* const puerta : {&Quien("OFICINA"), &celda}) puerta->Mensaje(CodigoMensaje::ABRE_PUERTA);
  Frames(40);
  EXPECT_EQ(aLaPuerta(), Cursor::OrdenaIr);
  EXPECT_EQ(CursorPuertaSector(celda, tace), Cursor::NoCierra);
}

TEST_F(Campana, WhoTelephonesIsToldHowToHangUp) {
  Empieza("ADUANA");
  Quien("ESPIA").MueveA(En({Quien("TELEFONO2").GetPosicion() + Vector3{0, -30, 0}}), 0);
  Interfaz().SeleccionaLista({&Quien("ESPIA")});
  const auto consejo = [] { return Interfaz().GetPanelActual()->Consejo(Cursor::Suelo, nullptr); };
  const std::string_view antes = consejo();
  Manda("ESPIA", VerboOrden::USA_TELEFONO, operandos::Objetivo{&Quien("TELEFONO2")});
  ASSERT_TRUE(Hasta([&] { return consejo() == "PCOL"; }));
  Clic(Pixel("ESPIA", 60), kDerecho);
  EXPECT_TRUE(Hasta([&] { return consejo() == antes; }, 60));
}

TEST_F(Campana, WhoKeepsAGuardTalkingIsToldWhatEndsIt) {
  Empieza("ADUANA");
  Quien("ESPIA").MueveA(En({470, 600, 0}), 0);  // behind him
  Interfaz().SeleccionaLista({&Quien("ESPIA")});
  const auto consejo = [](Cursor c) { return Interfaz().GetPanelActual()->Consejo(c, nullptr); };
  ASSERT_NE(consejo(Cursor::Suelo), "PDTF");
  Manda("ESPIA", VerboOrden::DISTRAE_A_BICHO, operandos::Objetivo{&Quien("CARCELERO")});
  ASSERT_TRUE(Hasta([&] { return consejo(Cursor::Suelo) == "PDTF"; }));
  EXPECT_EQ(consejo(Cursor::NoDistrae), "PDTS");
  Manda("ESPIA", VerboOrden::DEJA_DE_DISTRAER);
  EXPECT_TRUE(Hasta([&] { return consejo(Cursor::Suelo) != "PDTF"; }, 60));
}

TEST_F(Campana, OneCallChoosesAndASecondQuickOneCentres) {
  Empieza("POZO");
  const Vector3 antes = Vista();
  for (int i = 0; i < 2; ++i) {
    Tecla('1');
    Frames(20);
  }
  Tecla('1');
  gestorAplicacion->PidePausa();
  Frames(20);
  ASSERT_EQ(gestorAplicacion->GetTipoPantalla(), TipoPantalla::Pausa);
  Tecla('1');
  Frames(20);
  EXPECT_EQ(Vista(), antes) << "a pause isn't quick";
  Tecla('1');
  Tecla('1');
  Frames(40);
  EXPECT_NE(Vista(), antes);
}

TEST_F(Campana, WhoRunsOutOfAirIsSpokenOfWhileHeCanBeSaved) {
  Empieza("PRESA");
  Bicho& osk = Quien("LANCHERO");
  osk.MueveA(En({280, 520, 0}), 0);
  Manda("LANCHERO", VerboOrden::NADA_A_PUNTO, operandos::Punto{En({340, 520, 0})});
  ASSERT_TRUE(Hasta([&] { return osk.estadoFisico == EstadoFisico::Nadando; }));
  Frames(30);
  Manda("LANCHERO", VerboOrden::SUMERGETE);
  ASSERT_TRUE(Hasta([&] { return !Interfaz().reservas.Texto(osk).empty(); }, 600));
  EXPECT_GT(osk.personaje->aire, 30);
  const std::string aviso = Interfaz().reservas.Texto(osk);
  EXPECT_TRUE(gestorAplicacion->SeLee(aviso));
  Manda("LANCHERO", VerboOrden::EMERGE);
  EXPECT_TRUE(Hasta([&] { return Interfaz().reservas.Texto(osk).empty(); }));
  EXPECT_FALSE(gestorAplicacion->SeLee(aviso)) << "he breathes";
}

TEST_F(Campana, WhoLeapsIntoTheWaterComesUpAgainWhereHeIsSeen) {
  Empieza("PRESA");
  Bicho& osk = Quien("LANCHERO");
  osk.MueveA(En({290, 450, 0}), 0);
  Interfaz().Llama(osk);
  const auto nada = [&](const Vector3& p) {
    Manda("LANCHERO", VerboOrden::NADA_A_PUNTO, operandos::Punto{En(p)});
  };
  nada({350, 460, 0});
  ASSERT_TRUE(Hasta([&] { return osk.estadoFisico == EstadoFisico::Buceando; }));
  Frames(20);
  EXPECT_EQ(partida->GetVentanas()->Visores().Activo()->camara.GetEscenario(), 0);
  Senala(Pixel({350, 540, 0}));
  Frames(1);
  EXPECT_EQ(CursorActual(), Cursor::Nada);
  Clic(Pixel({350, 540, 0}));
  EXPECT_TRUE(Hasta([&] { return osk.estadoFisico == EstadoFisico::Nadando; }, 100));
  EXPECT_TRUE(Hasta([&] { return Distancia("LANCHERO", {350, 540, 0}) < 10; }, 200)) << "and goes there";
  EXPECT_EQ(Sobre({301, 520, 0}), Cursor::Suelo) << "at the landing";
  EXPECT_EQ(Sobre({270, 520, 0}), Cursor::Suelo) << "and behind it";
  EXPECT_EQ(Sobre({303, 80, 0}), Cursor::SinPaso) << "the other lake's landing";
  EXPECT_EQ(Sobre({700, 500, 0}), Cursor::SinPaso) << "nobody lands there";
}

TEST_F(Campana, WhoSitsInALorryIsToldAsLongAsItIsShotAt) {
  Empieza("COCHES");
  Bicho &conductor = Quien("CONDUCTOR"), &camion = Quien("CAMION");
  conductor.MueveA(En(camion.GetPosicion() + Vector3{0, 70, 0}), 0);
  Manda("CONDUCTOR", VerboOrden::MONTA_VEHICULO, operandos::Objetivo{&camion});
  ASSERT_TRUE(Hasta([&] { return conductor.GetTransporte() == &camion; }));
  EXPECT_EQ(Interfaz().reservas.Texto(conductor), "");
  for (int i = 0; i < 2; ++i) {
    gestorAplicacion->OlvidaAvisosDeMision();
    EnviaImpacto(camion, {Impacto(TipoImpacto::Ametralladora)});
    Frames(1);
    EXPECT_NE(Interfaz().reservas.Texto(conductor), "");
    EXPECT_TRUE(gestorAplicacion->SeLee(Interfaz().reservas.Texto(conductor)));
  }
  EXPECT_TRUE(Hasta([&] { return Interfaz().reservas.Texto(conductor).empty(); }))
      << "nobody shoots any more";

  Manda("CONDUCTOR", VerboOrden::SAL_DE_VEHICULO);
  ASSERT_TRUE(Hasta([&] { return !conductor.GetTransporte(); }));
  Frames(1);
  Manda("CONDUCTOR", VerboOrden::MONTA_VEHICULO, operandos::Objetivo{&camion});
  ASSERT_TRUE(Hasta([&] { return conductor.GetTransporte() == &camion; }));
  Frames(1);
  EXPECT_EQ(Interfaz().reservas.Texto(conductor), "") << "what it has suffered before is no news";
}

TEST_F(Campana, WhoRidesAlongSendsTheLorryWhereHeClicks) {
  Empieza("COCHES");
  Bicho& camion = Quien("CAMION");
  for (const char* const quien : {"CONDUCTOR", "BREVANE"}) {
    Quien(quien).MueveA(En(camion.GetPosicion() + Vector3{0, 70, 0}), 0);
    Manda(quien, VerboOrden::MONTA_VEHICULO, operandos::Objetivo{&camion});
    ASSERT_TRUE(Hasta([&] { return Quien(quien).GetTransporte() == &camion; }));
  }
  Interfaz().SeleccionaLista({&Quien("BREVANE")});
  Frames(50);
  constexpr Vector3 kAlli{400, 200, 0};
  EXPECT_EQ(Sobre(kAlli), Cursor::Conduce);
  Clic(Pixel(kAlli));
  EXPECT_TRUE(Hasta([&] { return Distancia("CAMION", kAlli) < 20; }));
  EXPECT_EQ(Seleccion(), "BREVANE");

  Manda("CONDUCTOR", VerboOrden::SAL_DE_VEHICULO);
  ASSERT_TRUE(Hasta([] { return !Quien("CONDUCTOR").GetTransporte(); }));
  EXPECT_EQ(Sobre({280, 200, 0}), Cursor::Flecha) << "no footprints where nobody would go";
}

TEST_F(Campana, ThePointerShowsThatALorryHasBrokenDown) {
  Empieza("COCHES");
  Bicho& averiado = Quien("AVERIADO");
  Quien("CONDUCTOR").MueveA(En(averiado.GetPosicion() + Vector3{0, 70, 0}), 0);
  Manda("CONDUCTOR", VerboOrden::MONTA_VEHICULO, operandos::Objetivo{&averiado});
  ASSERT_TRUE(Hasta([] { return Quien("CONDUCTOR").GetTransporte(); }));
  Interfaz().SeleccionaLista({&Quien("CONDUCTOR")});
  EXPECT_EQ(Sobre({620, 400, 0}), Cursor::Estropeado);
  averiado.Mensaje(CodigoMensaje::REPARADO);
  EXPECT_EQ(Sobre({620, 400, 0}), Cursor::Conduce);
}

TEST_F(Campana, WhoGetsOnOrOffALadderIsToldWhatHeCanDoWhereItLeads) {
  Empieza("MUELLE");
  for (Bicho* const b : mundo->Bichos())
    if (EsSoldado(b->tipo)) b->SetVistaActiva(false);
  Bicho& ratero = Quien("RATERO");
  Interfaz().SeleccionaLista({&ratero});
  const PosicionMundo pie = Quien("ESCALA").Datos<DatosEscala>()->abajo;
  ratero.MueveA(pie, 0);
  Sobre(Quien("TORNO").GetPosicion());
  const auto sobre = [this](PuntoEntero2 pixel) {
    Senala(pixel);
    return CursorActual();
  };
  const PuntoEntero2 torno = Pixel("TORNO", 10), abajo = Pixel(pie.punto + Vector3{0, -40, 0});
  EXPECT_EQ(sobre(torno), Cursor::NoLlega);
  Manda("RATERO", VerboOrden::USA_ESCALA, operandos::Objetivo{&Quien("ESCALA")});
  ASSERT_TRUE(Hasta([&] { return PeatonDe(ratero)->GetEstadoPeaton() == EP_ENCARA_ESCALA; }));
  EXPECT_EQ(sobre(torno), Cursor::Usa);
  EXPECT_EQ(sobre(abajo), Cursor::SinPaso);
  ASSERT_TRUE(Hasta([&] { return PeatonDe(ratero)->GetEstadoPeaton() == EP_SAL_ESCALA_POR_ARRIBA; }));
  EXPECT_EQ(sobre(abajo), Cursor::SinPaso);
  Interfaz().ProcesaOrden(OrdenJuego::BOTON_EXAMINAR);
  Clic(torno);
  EXPECT_TRUE(Hasta([&] { return UsuarioDe(ratero)->TextoAccion() == "AUExaminar"; }, 60));
}

TEST_F(Campana, WhoeverIsAboutToClimbDownCanBeCalledBack) {
  Empieza("MUELLE");
  mundo->EliminaBicho(Quien("TORRERO"));
  Bicho& ratero = Quien("RATERO");
  Interfaz().SeleccionaLista({&ratero});
  ratero.MueveA(En({745, 372, 81}), 0);
  const Vector3 tejado{745, 400, 81};
  Sobre(tejado);
  for (const auto& [cuando, boton] :
       {std::pair(EP_ENCARA_ESCALA, kDerecho), {EP_INC_ESCALA_DESDE_ARRIBA, kIzquierdo}}) {
    Manda("RATERO", VerboOrden::USA_ESCALA, operandos::Objetivo{&Quien("ESCALA")});
    ASSERT_TRUE(Hasta([&] { return PeatonDe(ratero)->GetEstadoPeaton() == cuando; }));
    Clic(Pixel(tejado), boton);
    Frames(150);
    EXPECT_GT(ratero.GetPosicion().z, 70) << cuando;
  }
}

TEST_F(Campana, AGuardOnALadderIsHitAsHeStepsOff) {
  Empieza("MUELLE");
  const Bicho& guardia = Quien("TORRERO");
  LanzaEvento(EventoDe("LUCE"));
  ASSERT_TRUE(Hasta([&] { return guardia.estadoFisico == EstadoFisico::Escalando; }, 1200));
  Quien("BREVANE").MueveA(En({725, 335, 0}), 0);
  Tecla('1');
  Interfaz().ProcesaOrden(OrdenJuego::BOTON_ATONTAR);
  ASSERT_EQ(Sobre(guardia.GetPosicion()), Cursor::Atonta);
  const PuntoEntero2 cabeza = Pixel("TORRERO", 35);
  Senala(cabeza);
  Frames(8);
  Clic(cabeza);  // by now he is below the pointer
  EXPECT_TRUE(Hasta([&] { return guardia.marcas & kMarcaAtontado; }, 100));
}

TEST_F(Campana, ThePointerOffersNothingToWhoIsArrested) {
  Empieza("ADUANA");
  Tecla('3');
  EXPECT_EQ(Sobre({200, 200, 0}), Cursor::Suelo);
  Quien("RATERO").marcas |= kMarcaDetenido;
  EXPECT_EQ(Sobre({200, 200, 0}), Cursor::Flecha);
  EXPECT_EQ(Sobre(Quien("CAMION").GetPosicion()), Cursor::Flecha);
}

TEST_F(Campana, NobodyIsToldToBringThoseWhoAreComing) {
  Empieza("PRESA");
  for (const char* quien : {"LANCHERO", "ARTIFICIERO", "BREVANE"}) Quien(quien).MueveA(En({60, 350, 0}), 0);
  for (const char* motor : {"MOT1", "MOT2"}) mundo->Reglas().LanzaEvento(EventoDe(motor));
  const auto avisado = [] { return mundo->Reglas().finMision.Mostrado() == Desenlace::FaltanPorHuir; };
  for (const Vector3& meta : {Vector3{270, 640, 0}, Vector3{150, 530, 0}, Vector3{270, 640, 0}}) {
    Manda("RATERO", VerboOrden::VETE_A_PUNTO, operandos::Punto{En(meta)});
    ASSERT_TRUE(Hasta([&] { return Distancia("RATERO", meta) < 10; }));
    EXPECT_FALSE(avisado());
  }
  for (int grados = 0; grados < 200; ++grados) {
    Manda("RATERO", VerboOrden::AVANZA_SEGUN_PAD,
          operandos::Entero{static_cast<int32_t>(mates::DeGrados(static_cast<float>(grados)))});
    Frames(1);
  }
  EXPECT_FALSE(avisado()) << "by the stick";
  EXPECT_TRUE(Hasta(avisado));
}

TEST_F(Campana, OnlyWhoHasFistsIsToldToUseThem) {
  Empieza("MUELLE");
  for (const auto& [token, texto] : {std::pair{"BREVANE", "RPEL"}, {"RATERO", "RPEG"}}) {
    Bicho& quien = Quien(token);
    quien.MueveA(En(Quien("FAROLERO").GetPosicion() + Vector3{25, 0, 0}), 0);
    Quien("FAROLERO").marcas = 0;
    Frames(2);
    gestorAplicacion->PreguntaEnMision("Save?");
    Frames(10);  // he reads it
    quien.vida -= 10;
    Frames(1);
    EXPECT_TRUE(gestorAplicacion->SeLee("Save?")) << "a second press still answers it";
    const std::string dicho = gestorAplicacion->Mapeador().ConTeclas(tablaCadenas->GetTextoO(texto, "?"));
    EXPECT_TRUE(Interfaz().reservas.Texto(quien).ends_with(dicho)) << Interfaz().reservas.Texto(quien);
    quien.MueveA(En({150, 600, 0}), 0);
  }
}

TEST_F(Campana, WhatOnlyOneAloneCanTakeInHandIsForTheNearestToThePointerWhoCan) {
  Empieza("PRESA");
  Interfaz().SeleccionaLista({&Quien("RATERO"), &Quien("BREVANE"), &Quien("LANCHERO")});
  for (const OrdenJuego orden : {OrdenJuego::AGACHARSE_LEVANTARSE, OrdenJuego::BOTON_ZODIAK}) {
    Interfaz().ProcesaOrden(orden);
    EXPECT_EQ(Interfaz().GetSeleccion().size(), 3u);
  }
  Sobre(Quien("LANCHERO").GetPosicion() + Vector3{30, 0, 0});
  Interfaz().ProcesaOrden(OrdenJuego::BOTON_ATONTAR);
  EXPECT_EQ(Interfaz().GetSeleccion(), std::vector<Bicho*>{&Quien("LANCHERO")});
  EXPECT_EQ(Sobre(Quien("PUENTE").GetPosicion() + Vector3{0, 0, 20}), Cursor::NoLlega);
}

TEST_F(Campana, WhoHasHisFistsUpStillUnlocksTheGate) {
  Empieza("POZO");
  ASSERT_TRUE(Quien("BREVANE").RecogeObjeto(Quien("LLAVE")));
  Interfaz().ProcesaOrden(OrdenJuego::BOTON_ATONTAR);
  EXPECT_EQ(Sobre({754, 285, 20}), Cursor::Llave);
  EXPECT_EQ(Sobre(Quien("CENTINELA").GetPosicion() + Vector3{0, 0, 20}), Cursor::Atonta);
}

TEST_F(Campana, ASecondClickWhereAGuardHasStoodTiesHimUp) {
  Empieza("POZO");
  const Vector3 pecho = Quien("PORTERO").GetPosicion() + Vector3{0, 0, 28};
  Quien("BREVANE").MueveA(En(pecho - Vector3{0, 40, 28}), 0);
  Interfaz().ProcesaOrden(OrdenJuego::BOTON_ATONTAR);
  ASSERT_EQ(Sobre(pecho), Cursor::Atonta);
  Clic(Pixel(pecho));
  ASSERT_TRUE(Hasta([] { return Quien("PORTERO").marcas & kMarcaAtontado; }));
  Frames(50);  // he falls from under the pointer
  Interfaz().GetPanelActual()->Deselecciona();
  Frames(1);
  EXPECT_EQ(CursorActual(), Cursor::Suelo) << "with nothing in hand he may walk by";
  Interfaz().ProcesaOrden(OrdenJuego::BOTON_MANO);
  Frames(1);
  EXPECT_EQ(Interfaz().Consejo(), tablaCadenas->GetTextoO("PSIN", "")) << "not what a sleeper sees";
  Interfaz().ProcesaOrden(OrdenJuego::BOTON_ATONTAR);
  Clic(Pixel(pecho));
  EXPECT_TRUE(Hasta([] { return Quien("PORTERO").marcas & kMarcaAmordazado; }));
}

TEST_F(Campana, AGuardWhoWalksIsHitTiedAndLiftedByClicksInThePlaceOfTheFirst) {
  Empieza("POZO");
  for (Bicho* const b : mundo->Bichos())
    if (EsSoldado(b->tipo)) b->SetVistaActiva(false);
  Bicho &brevane = Quien("BREVANE"), &guardia = Quien("RONDA");
  ASSERT_TRUE(Hasta([&] { return guardia.motor->GetEstado() == EstadoMotor::EnMarcha; }));
  brevane.MueveA(En(guardia.GetPosicion() + Vector3{0, 60, 0}), 0);
  Interfaz().ProcesaOrden(OrdenJuego::BOTON_ATONTAR);
  Sobre(guardia.GetPosicion());
  const Vector3 cabeza = guardia.GetPosicion() + Vector3{0, 0, 36};
  Clic(Pixel(cabeza));
  ASSERT_TRUE(Hasta([&] { return guardia.marcas & kMarcaAtontado; }));
  Frames(50);
  EXPECT_GT(Distancia("RONDA", cabeza), 60);
  EXPECT_EQ(CursorActual(), Cursor::Amordaza);
  Senala(Pixel("BREVANE", 30));
  EXPECT_EQ(CursorActual(), Cursor::Amordaza) << "he stands over him";
  Clic(Pixel(cabeza));
  ASSERT_TRUE(Hasta([&] { return guardia.marcas & kMarcaAmordazado; }));
  Clic(Pixel(cabeza));
  EXPECT_TRUE(Hasta([&] { return brevane.personaje->bichoCargado == &guardia; }));
}

TEST_F(Campana, WhoeverAnotherCarriesOffIsNotLiftedWhereHeLay) {
  Empieza("PRESA");
  Bicho &brevane = Quien("BREVANE"), &guardia = Quien("PUENTE");
  guardia.SetVistaActiva(false);
  guardia.MueveA(En({200, 420, 0}), 0);
  brevane.MueveA(En({200, 465, 0}), 0);
  Interfaz().SeleccionaLista({&brevane});
  Interfaz().ProcesaOrden(OrdenJuego::BOTON_ATONTAR);
  ASSERT_EQ(Sobre({200, 420, 20}), Cursor::Atonta);
  for (const uint64_t marca : {kMarcaAtontado, kMarcaAmordazado}) {
    Clic(Pixel({200, 420, 20}));
    ASSERT_TRUE(Hasta([&] { return guardia.marcas & marca; }));
  }
  Frames(30);
  EXPECT_EQ(CursorActual(), Cursor::CogeCuerpo);
  Bicho& osk = Quien("LANCHERO");
  osk.MueveA(En({240, 420, 0}), 0);
  Manda("LANCHERO", VerboOrden::COGE_CADAVER, operandos::Objetivo{&guardia});
  ASSERT_TRUE(Hasta([&] { return osk.personaje->bichoCargado == &guardia; }));
  Manda("LANCHERO", VerboOrden::VETE_A_PUNTO, operandos::Punto{En({200, 540, 0})});
  ASSERT_TRUE(Hasta([&] { return Distancia("LANCHERO", {200, 540, 0}) < 30; }));
  EXPECT_EQ(CursorActual(), Cursor::NoAtonta);
}

TEST_F(Campana, NobodyIsSentThroughADoorByAClickOnHimself) {
  Empieza("POZO");
  const Vector3 anteLaPuerta{142, 424, 0};
  Quien("BREVANE").MueveA(En(anteLaPuerta), 0);
  Interfaz().SeleccionaLista({&Quien("BREVANE")});
  EXPECT_EQ(Sobre(anteLaPuerta + Vector3{0, 0, 20}), Cursor::Selecciona);
}

TEST_F(Campana, ADoubleClickThatChoosesSomebodyIsNoOrderToHim) {
  Empieza("MUELLE", {{"BOTIQUIN X 190 Y 650 DIFICULTAD ( FACIL )", "BOTIQUIN X 640 Y 530"}});
  const Vector3 botiquin = Quien("BOTIQUIN").GetPosicion();
  Quien("BREVANE").MueveA(En(botiquin + Vector3{6, -6, 0}), 0);
  Interfaz().SeleccionaLista({&Quien("RATERO")});
  ASSERT_EQ(Sobre(botiquin + Vector3{0, 0, 10}), Cursor::Selecciona);
  Clic(Pixel(botiquin + Vector3{0, 0, 10}), kIzquierdo, 2);
  ASSERT_EQ(Seleccion(), "BREVANE");
  Frames(60);
  EXPECT_FALSE(Quien("BREVANE").TieneObjetoDeTipo(TipoBicho::BOTIQUIN));
  Sobre(Quien("RATERO").GetPosicion() + Vector3{0, 0, 20});
  plataforma::Inyecta({Suceso::Tecla, tecla::kShift});
  Clic(Pixel("RATERO"), kIzquierdo, 2);
  EXPECT_EQ(Seleccion(), "BREVANE RATERO") << "nor does it leave him again";
}

TEST_F(Campana, WhoHasKnockedSomebodyOutShootsHimByNoClickOnHimself) {
  Empieza("ESPIA");
  Bicho &espia = Quien("ESPIA"), &guardia = Quien("RONDA");
  guardia.SetComportamiento(nullptr);
  guardia.SetZonaSeleccionCharco(30);
  guardia.marcas |= kMarcaAtontado;
  espia.MueveA(En(guardia.GetPosicion() + Vector3{0, 12, 0}), 0);
  Interfaz().SeleccionaLista({&espia});
  Interfaz().ProcesaOrden(OrdenJuego::BOTON_PISTOLA);
  EXPECT_EQ(Sobre(guardia.GetPosicion()), Cursor::Dispara);
  EXPECT_EQ(Sobre(espia.GetPosicion() + Vector3{0, 0, 30}), Cursor::NoDispara);
}

TEST_F(Campana, WhoHasCrawledUpToAGuardKnocksHimOutTiesAndLiftsHimByClicksInOnePlace) {
  Empieza("POZO");
  Bicho &brevane = Quien("BREVANE"), &guardia = Quien("CENTINELA");
  const Vector3 pecho = guardia.GetPosicion() + Vector3{0, 0, 28};
  brevane.MueveA(En(guardia.GetPosicion() + Vector3{0, 60, 0}), 270);
  Interfaz().ProcesaOrden(OrdenJuego::AGACHARSE_LEVANTARSE);
  ASSERT_TRUE(Hasta([&] { return brevane.estado & Bicho::kTumbado; }));
  Frames(30);
  Interfaz().ProcesaOrden(OrdenJuego::BOTON_ATONTAR);
  ASSERT_EQ(Sobre(pecho), Cursor::Atonta);
  Clic(Pixel(pecho));
  ASSERT_TRUE(Hasta([&] { return guardia.marcas & kMarcaAtontado; }));
  Frames(50);  // Brevane lies down on him
  EXPECT_EQ(CursorActual(), Cursor::Amordaza);
  EXPECT_EQ(Interfaz().Consejo(), tablaCadenas->GetTextoO("PATA", ""));
  Clic(Pixel(pecho));
  ASSERT_TRUE(Hasta([&] { return guardia.marcas & kMarcaAmordazado; }));
  EXPECT_TRUE(Hasta([] { return CursorActual() == Cursor::CogeCuerpo; }));
  Clic(Pixel(pecho));
  EXPECT_TRUE(Hasta([&] { return brevane.personaje->bichoCargado == &guardia; }));
}

TEST_F(Campana, FromTheLiftTheyWalkOntoTheFloorToWhichTheyHaveRiddenUp) {
  constexpr Vector3 kTerraza{830, 300, 70}, kSuelo{740, 120, 0};
  Empieza("RAILES", {{"MACRO CAMION", Aliado("ESPIA", 700, 130, "( AUUsarAscensor [ ] )",
                                             ".USAHAB [ ] .PUEDE_CONDUCIR ( MONTA )") +
                                          "MACRO CAMION"}});
  const std::vector<Bicho*> todos{&Quien("BREVANE"), &Quien("ESPIA")};
  for (Bicho* const b : todos) {
    Manda(b->token.c_str(), VerboOrden::USA_ASCENSOR, operandos::Objetivo{&Quien("ASCENSOR")});
    ASSERT_TRUE(Hasta([&] { return b->GetTransporte(); })) << b->token.c_str();
  }
  Frames(30);
  Interfaz().SeleccionaLista({todos[0]});
  EXPECT_EQ(Sobre(kTerraza), Cursor::Sube);
  Clic(Pixel(kTerraza));
  ASSERT_TRUE(Hasta([&] { return todos[0]->GetPosicion().z == 70; }));
  Frames(5);
  for (const bool juntos : {false, true}) {
    if (juntos) Interfaz().SeleccionaLista(todos);
    EXPECT_EQ(Sobre(kSuelo), Cursor::Baja);
    EXPECT_EQ(Sobre(Quien("ASCENSOR").GetPosicion()), Cursor::Baja);
    EXPECT_EQ(Sobre(kTerraza), Cursor::Huida);
  }
  Clic(Pixel(kTerraza));
  for (const Bicho* const b : todos)
    EXPECT_TRUE(Hasta([&] { return Distancia(b->token.c_str(), kTerraza) < 30; })) << b->token.c_str();
}

TEST_F(Campana, SwimmersGetIntoTheBoatTogether) {
  Empieza("MUELLE");
  Quien("BREVANE").MueveA(En({410, 120, 0}), 0);
  Quien("RATERO").MueveA(En({410, 150, 0}), 0);
  Frames(10);
  ASSERT_EQ(Quien("RATERO").estadoFisico, EstadoFisico::Nadando);
  Interfaz().SeleccionaLista({&Quien("BREVANE"), &Quien("RATERO")});
  EXPECT_EQ(Sobre(Quien("LANCHA").GetPosicion() + Vector3{0, 0, 10}), Cursor::Monta);
  Clic(Pixel("LANCHA", 10));
  EXPECT_TRUE(Hasta([] { return Quien("BREVANE").GetTransporte() && Quien("RATERO").GetTransporte(); }));
  const auto consejoDe = [](std::string_view token) {
    Interfaz().SeleccionaLista({&Quien(token)});
    return Interfaz().GetPanelActual()->Consejo(Cursor::Selecciona, &Quien("LANCHA"));
  };
  EXPECT_EQ(consejoDe("RATERO"), "PSEL");
  EXPECT_EQ(Sobre({300, 120, 0}), Cursor::Navega) << "no passenger swims off by a click";
  EXPECT_NE(consejoDe("BREVANE"), "PSEL") << "he drives it, and has the player's orders already";
}

TEST_F(Campana, WhoIsCutOffKeepsTheOthersFromNoLadder) {
  Empieza("MUELLE");
  Quien("BREVANE").MueveA(En({740, 290, 0}), 0);
  Quien("RATERO").MueveA(En({352, 312, 22}), 0);
  Interfaz().SeleccionaLista({&Quien("BREVANE"), &Quien("RATERO")});
  EXPECT_EQ(Sobre(Quien("ESCALA").GetPosicion() + Vector3{0, 0, 30}), Cursor::Escala);
  Clic(Pixel("ESCALA", 30));
  EXPECT_TRUE(Hasta([] { return Quien("BREVANE").GetPosicion().z == 80; }));
}

TEST_F(Campana, ADogThatStandsOnHisManIsPointedAtAndShot) {
  Empieza("GRANJA");
  Bicho &perro = Quien("GUARDIAN"), &brevane = Quien("BREVANE");
  Tecla('P');
  Frames(30);
  Sobre(brevane.GetPosicion());
  perro.MueveA(brevane.GetLugar(), 0);
  Frames(1);
  Senala(Pixel("GUARDIAN", 8));
  EXPECT_EQ(CursorActual(), Cursor::Dispara);
  Clic(Pixel("GUARDIAN", 8));
  EXPECT_TRUE(Hasta([&] { return perro.vida < perro.vidaMaxima; }, 60));
}

TEST_F(Campana, TheEndingIsLeftPictureByPicture) {
  const auto pantalla = [] { return gestorAplicacion->GetTipoPantalla(); };
  Empieza("PRESA");
  for (const char* const quien : {"LANCHERO", "ARTIFICIERO", "BREVANE", "RATERO"})
    Quien(quien).MueveA(En(quien == std::string_view("BREVANE") ? Vector3{40, 330, 0} : Vector3{40, 370, 0}),
                        0);
  mundo->Reglas().LanzaEvento(EventoDe("MOT1"));
  mundo->Reglas().LanzaEvento(EventoDe("MOT2"));
  ASSERT_TRUE(Hasta([&] { return pantalla() == TipoPantalla::Briefing; }));
  for (int i = 0; i < 2; ++i) {
    Frames(20);
    Tecla(tecla::kEsc);
    EXPECT_EQ(pantalla(), TipoPantalla::Briefing);
  }
  ASSERT_TRUE(Hasta([&] { return pantalla() != TipoPantalla::Briefing; }));
  EXPECT_EQ(pantalla(), TipoPantalla::Resultado);
}

// Doses can be shared out and laid down: there may be some when the kit itself has gone.
TEST_F(Campana, OnTheEasyLevelADeathLosesAMissionOnlyOnceTheLastDoseIsUsed) {
  for (const auto& [mision, muere, cura] : {std::array{"MUELLE", "RATERO", "BREVANE"},
                                            {"ADUANA", "RATERO", "ESPIA"},
                                            {"ADUANA", "LANCHERO", "ESPIA"},
                                            {"PRESA", "ARTIFICIERO", "RATERO"}}) {
    SCOPED_TRACE(mision);
    Empieza(mision);
    ASSERT_EQ(DificultadActual(), Dificultad::Facil);
    Bicho &botiquin = Quien("BOTIQUIN"), &quien = Quien(cura);
    ASSERT_TRUE(quien.RecogeObjeto(botiquin));
    Bicho* const dosis = PartirObjeto(botiquin);
    ASSERT_TRUE(dosis && quien.MeteObjeto(*dosis));
    quien.GastaObjeto(botiquin);
    ASSERT_TRUE(quien.DejaObjetoEnSuelo(*dosis));
    EnviaImpacto(Quien(muere), {Impacto(TipoImpacto::Mortal)});
    Frames(250);
    EXPECT_FALSE(mundo->Reglas().finMision.MisionPerdida());
    mundo->EliminaBicho(*dosis);
    Frames(3);
    EXPECT_TRUE(mundo->Reglas().finMision.MisionPerdida());
  }
}
