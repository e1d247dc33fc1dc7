// From a click on a panel's tool to what the character does about it.
#include "Cosas/Armas/ComporBultos.h"
#include "Cosas/Decorado/Enseres.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Jugador/Herramientas/Familias.h"
#include "Jugador/Interfaz/EntornoInterfaz.h"
#include "Mundo/Bicho/DatosObjeto.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Suelo/Escenario.h"

class Paneles : public EntornoInterfaz {
 protected:
  static std::string Armado(const std::string& acciones, const std::string& objetos) {
    return Aliado("BREVANE", 300, 270, acciones,
                  ".VISTA ( VistaTriangular [ ] ) .DUMMY [ ] .BICHOS ( " + objetos + " )");
  }
  // In a wall at x = 360, with a scenario on either side.
  static std::string Ventana(const std::string& oeste = "EXTERIOR", const std::string& este = "OTRO") {
    return "[ .TOKEN VENTANA .POS [ .ESC " + oeste + R"( .XYZ ( 340 270 0 ) ] .ANGULO 180 .LISTAS ( SELE )
      .COMPORTAMIENTO ( ComporVentana [ .POS [ .ESC )" +
           este + R"( .XYZ ( 380 270 0 ) ] .MIRA 1 .CLONAR 1
        .MARCO_VENTANA [ .MARCO_P1 ( 360 255 20 ) .MARCO_P2 ( 360 285 20 ) .ALTURA_MARCO 30 ] ] ) ])";
  }
  static std::string Guardia() {
    return " MACRO SOLDADO TOKEN OTTO MODELO GUARDIA.ANI ESC OTRO X 480 Y 270 ALCANCE 1 NO_ESCUCHA_SONIDOS 1 "
           "ENDMACRO ";
  }

  static SubInterfaz& Panel() { return *Interfaz().GetPanelActual(); }
  static InfoPuntero En(const Vector3& p, int escenario = 0) {
    InfoPuntero info;
    info.lugar = {p, mundo->GetEscenario(escenario)->GetSectorBajoPunto(p)};
    info.escenario = escenario;
    return info;
  }
  static InfoPuntero Sobre(std::string_view token) {
    InfoPuntero info = En(Quien(token).GetPosicion(), Quien(token).GetEscenario());
    info.bicho = &Quien(token);
    return info;
  }
  void Pulsa(const InfoPuntero& info, TipoInput tipo = TipoInput::IzquierdoPulsado, uint8_t teclas = 0) {
    Panel().RatonEnMundo({tipo, teclas, info});
    Frames(2);
  }
  void Empuna(OrdenJuego boton) {
    ASSERT_TRUE(Panel().PulsaBoton(boton));
    Frames(2);
  }
  bool HastaHerirlo() {
    return Hasta([] { return Quien("OTTO").vida < Quien("OTTO").vidaMaxima; }, 80);
  }
};

TEST_F(Paneles, WhoLeansOutOfAWindowShootsAndThrowsFromItAndStaysThere) {
  Empieza(Armado("( AUMirarPorTransfer [ ] ) ( AUDispararArma [ ] ) ( AULanzarTabaco [ ] )",
                 "MACRO PISTOLA ENDMACRO MACRO TABACO ENDMACRO") +
          Ventana() + Guardia());
  Bicho& el = Quien("BREVANE");
  Empuna(OrdenJuego::BOTON_ASOMAR);
  Pulsa(Sobre("VENTANA"));
  ASSERT_TRUE(Hasta([&] { return AsomadoAVentana(el); }));

  Empuna(OrdenJuego::BOTON_TABACO);
  EXPECT_EQ(Panel().GetCursor(En({300, 300, 0})), Cursor::NoTabaco) << "on his own side";
  Pulsa(En({440, 290, 0}, 1));
  EXPECT_TRUE(Hasta([&] { return !el.TieneObjetoDeTipo(TipoBicho::TABACO); }, 80));
  Frames(30);

  Empuna(OrdenJuego::BOTON_PISTOLA);
  Pulsa(Sobre("OTTO"));
  EXPECT_TRUE(HastaHerirlo());
  EXPECT_TRUE(AsomadoAVentana(el));
}

TEST_F(Paneles, AFlameReachesOutOfAWindow) {
  Empieza(Armado("( AUMirarPorTransfer [ ] ) ( AULanzallamas [ ] )", "MACRO LANZALLAMAS ENDMACRO") +
          Ventana() + Guardia());
  Empuna(OrdenJuego::BOTON_ASOMAR);
  Pulsa(Sobre("VENTANA"));
  ASSERT_TRUE(Hasta([] { return AsomadoAVentana(Quien("BREVANE")); }));
  Empuna(OrdenJuego::BOTON_LANZALLAMAS);
  Pulsa(Sobre("OTTO"));
  EXPECT_TRUE(HastaHerirlo());
  EXPECT_TRUE(AsomadoAVentana(Quien("BREVANE")));
}

TEST_F(Paneles, OutOfADoorFoodIsTossedBeyondItAndTobaccoBeforeIt) {
  Empieza(Armado("( AUMirarPorTransfer [ ] ) ( AUComidaPerro [ ] ) ( AULanzarTabaco [ ] )",
                 "MACRO CARNE ENDMACRO MACRO TABACO ENDMACRO") +
          R"([ .TOKEN PUERTA .POS [ .ESC EXTERIOR .XYZ ( 340 270 0 ) ] .ANGULO 180 .LISTAS ( SELE )
            .COMPORTAMIENTO ( ComporPuerta [ .POS [ .ESC OTRO .XYZ ( 380 270 0 ) ] .ANGULO 0 ] ) ])");
  Bicho& el = Quien("BREVANE");
  const Orden asomo{VerboOrden::ASOMATE_A_TRANSFER, false, 0, operandos::Objetivo{&Quien("PUERTA")}};
  el.Mensaje(CodigoMensaje::ORDEN, asomo);
  ASSERT_TRUE(Hasta([&] { return el.personaje->transferAsomado; }));
  const InfoPuntero aqui = En({300, 300, 0}), fuera = En({440, 290, 0}, 1);
  for (const auto& [boton, que, si, no] : {std::tuple{OrdenJuego::BOTON_COMIDAPERRO, "CARNE", &fuera, &aqui},
                                           std::tuple{OrdenJuego::BOTON_TABACO, "TABACO", &aqui, &fuera}}) {
    Empuna(boton);
    Pulsa(*no);
    Frames(40);
    EXPECT_EQ(Quien(que).GetPortador(), &el);
    Pulsa(*si);
    EXPECT_TRUE(Hasta([que = que] { return !Quien(que).GetPortador(); }, 80)) << que;
    EXPECT_EQ(Quien(que).GetEscenario(), si->escenario);
    Frames(30);
  }
  EXPECT_TRUE(el.personaje->transferAsomado);
}

TEST_F(Paneles, ASoldierInAWindowIsHitFromInFrontOnly) {
  Empieza(Armado("( AUDispararArma [ ] )", "MACRO PISTOLA ENDMACRO") + Ventana("OTRO", "EXTERIOR") +
          Guardia());
  Bicho &el = Quien("BREVANE"), &otto = Quien("OTTO"), &suya = Quien("VENTANA");
  otto.dummy = std::make_unique<DummyBicho>(otto);
  ASSERT_TRUE(otto.OcupaObjeto(Bicho::Uso::Ventana, suya) && ActivaDummyBicho(otto, suya));
  Empuna(OrdenJuego::BOTON_PISTOLA);

  const auto info = partida->GetVentanas()->Visores().Activo()->PuntoEn(Pixel(Vector3{360, 270, 35}));
  ASSERT_EQ(info.doble, &otto);
  el.PonPosicion(En({390, 235, 0}).lugar, 0);
  EXPECT_EQ(Panel().GetCursor(info), Cursor::NoDispara);
  el.PonPosicion(En({440, 265, 0}).lugar, 0);
  Pulsa(info);
  EXPECT_TRUE(HastaHerirlo());
}

TEST_F(Paneles, TheAdviceIsAboutWhatHeCanDoWhereHeIs) {
  Empieza(Armado("( AUDispararArma [ ] ) ( AUUsarComidaPeces [ ] )",
                 "MACRO PISTOLA ENDMACRO [ .TOKEN CEBO .COMPORTAMIENTO ( ComporComidaPeces [ ] ) ]") +
          Aliado("ESPIA", 340, 270) +
          " MACRO SOLDADO TOKEN LEJANO MODELO GUARDIA.ANI X 740 Y 270 ALCANCE 1 ENDMACRO ");
  const auto consejo = [](const InfoPuntero& info) {
    return Panel().Consejo(Panel().GetCursor(info), info.bicho);
  };
  EXPECT_EQ(consejo(En({400, 300, 0})), "PAND");
  Quien("BREVANE").estadoFisico = EstadoFisico::Nadando;
  EXPECT_EQ(Panel().Consejo(Cursor::Suelo, nullptr), "PORI");
  Quien("BREVANE").estadoFisico = EstadoFisico::Agachado;
  EXPECT_EQ(Panel().Consejo(Cursor::Suelo, nullptr), "PGAT");
  EXPECT_EQ(Panel().Consejo(Cursor::RompeCuello, nullptr), "PACG") << "nor does he run up to anybody";
  EXPECT_EQ(Panel().Consejo(Cursor::Atonta, nullptr), "PGPA") << "he knocks on a wall";
  Quien("BREVANE").estadoFisico = EstadoFisico::Andando;
  Quien("BREVANE").marcas |= kMarcaDetenido;
  EXPECT_EQ(consejo(En({400, 300, 0})), "PARR");
  EXPECT_FALSE(Panel().PulsaBoton(OrdenJuego::BOTON_PISTOLA)) << "whoever is arrested has nothing at hand";
  Quien("BREVANE").marcas &= ~kMarcaDetenido;
  Empuna(OrdenJuego::BOTON_PISTOLA);
  EXPECT_EQ(consejo(Sobre("ESPIA")), "PHER") << "no target";
  EXPECT_EQ(consejo(Sobre("LEJANO")), "PLEJ");
  Quien("BREVANE").estadoFisico = EstadoFisico::Buceando;
  EXPECT_TRUE(Panel().PulsaBoton(OrdenJuego::BOTON_COMIDAPECES)) << "the fish are there";
}

TEST_F(Paneles, TheRopeIsPutAwayOnceSomebodyIsTiedAndNobodyIsLiftedBefore) {
  Empieza(Armado("( AUAtontar [ ] ) ( AUAmordazar [ ] ) ( AUCoger [ ] ) ( AULlevarMuerto [ ] )", "") +
          " MACRO SOLDADO TOKEN OTTO MODELO GUARDIA.ANI X 330 Y 270 ALCANCE 1 ENDMACRO ");
  Empuna(OrdenJuego::BOTON_ATONTAR);
  Pulsa(Sobre("OTTO"));
  ASSERT_TRUE(Hasta([] { return EsAmordazable(Quien("OTTO")); }));
  const auto consejo = [] { return Panel().Consejo(Panel().GetCursor(Sobre("OTTO")), &Quien("OTTO")); };
  EXPECT_EQ(consejo(), "PATA");
  Empuna(OrdenJuego::BOTON_MANO);
  EXPECT_EQ(consejo(), "PSIN");

  Empuna(OrdenJuego::BOTON_AMORDAZAR);
  Pulsa(En({300, 300, 0}));
  EXPECT_EQ(Panel().GetCursor(En({300, 300, 0})), Cursor::NoAmordaza) << "that was no use of it";
  Pulsa(Sobre("OTTO"));
  Pulsa(Sobre("OTTO"), TipoInput::IzquierdoDoble);
  Pulsa(En({300, 300, 0}), TipoInput::PunteroMovido);
  EXPECT_EQ(Panel().GetCursor(En({300, 300, 0})), Cursor::Flecha);
  EXPECT_TRUE(Hasta([] { return (Quien("OTTO").marcas & kMarcaAmordazado) != 0; }));
}

TEST_F(Paneles, WhoHasKnockedAGuardOutIsToldToTieHimAndDoesWithTheNextClick) {
  Empieza(Armado("( AUAtontar [ ] ) ( AUAmordazar [ ] )", "") +
          " MACRO SOLDADO TOKEN OTTO MODELO GUARDIA.ANI X 330 Y 270 ALCANCE 1 ENDMACRO "
          " MACRO SOLDADO TOKEN KARL MODELO GUARDIA.ANI X 300 Y 240 ALCANCE 1 ENDMACRO ");
  Quien("KARL").Mensaje(CodigoMensaje::NARCOTIZA);
  Frames(60);
  ASSERT_TRUE(EsAmordazable(Quien("KARL")));
  EXPECT_FALSE(Interfaz().aturdido.dado) << "he doesn't get up by himself";
  Empuna(OrdenJuego::BOTON_ATONTAR);
  Pulsa(Sobre("OTTO"));
  ASSERT_TRUE(Hasta([] { return Interfaz().aturdido.dado; }));
  Frames(30);
  Pulsa(Sobre("OTTO"));
  EXPECT_TRUE(Hasta([] { return (Quien("OTTO").marcas & kMarcaAmordazado) != 0; }));
}

TEST_F(Paneles, ARiflesSightInAWindowReachesWhatIsBehindIt) {
  Empieza(Armado("( AUDispararRifle [ ] )", "[ .TOKEN FUSIL .COMPORTAMIENTO ( ComporRifleFranco [ ] ) ]") +
          Ventana() + Guardia());
  Empuna(OrdenJuego::BOTON_RIFLE);
  EXPECT_EQ(Panel().GetCursor(Sobre("OTTO")), Cursor::NoRifle);
  Pulsa(Sobre("VENTANA"));
  ASSERT_TRUE(Hasta([] { return Quien("BREVANE").personaje->ventanaMira != nullptr; }, 60));
  Pulsa(Sobre("OTTO"));
  EXPECT_TRUE(HastaHerirlo());

  Pulsa({}, TipoInput::DerechoSoltado);
  EXPECT_FALSE(Quien("BREVANE").personaje->ventanaMira);
  EXPECT_TRUE(Panel().GetSeleccionado()) << "the first right click only takes the sight out";
}

TEST_F(Paneles, ControlAndTheRightButtonPostACharacterOrAnAllyAndThatButtonAloneEndsIt) {
  Empieza(Armado("( AUDispararArma [ ] ) ( AUApostarse [ ] )", "MACRO PISTOLA ENDMACRO") +
          "MACRO ALIADO TOKEN FUSILERO X 300 Y 320 ENDMACRO");
  for (const char* token : {"BREVANE", "FUSILERO"}) {
    Interfaz().SeleccionaLista({&Quien(token)});
    Panel().PulsaBoton(OrdenJuego::BOTON_PISTOLA);
    Frames(30);
    Pulsa(En({420, 280, 0}), TipoInput::DerechoSoltado, kConControl);
    EXPECT_TRUE(Hasta([&] { return EstaApostado(Quien(token)); }, 80)) << token;
    Pulsa(En({420, 280, 0}), TipoInput::DerechoSoltado);
    EXPECT_TRUE(Hasta([&] { return !EstaApostado(Quien(token)); }, 80)) << token;
  }
}

TEST_F(Paneles, SafesAndBoxesAreBrokenIntoWithALockPick) {
  const auto cosa = [](const std::string& token, const char* donde, const std::string& resto) {
    return "[ .TOKEN " + token + " .POS [ .ESC EXTERIOR .XYZ ( " + donde + " 0 ) ] " + resto + " ]";
  };
  const std::string cuerpo = ".VOLCOLISION ( Cilindro [ .RADIO 8 .ALTURA 20 ] ) .LISTAS ( SELE EJEC ) ";
  Empieza(Armado("( AUForzarCerradura [ ] ) ( AUAbrirCajaFuerte [ ] )",
                 cosa("GANZUA", "0 0", ".COMPORTAMIENTO ( ComporGanzua [ ] )")) +
          cosa("FUERTE", "340 270", cuerpo + ".COMPORTAMIENTO ( ComporCajaFuerte [ ] )") +
          cosa("CAJON", "340 310", cuerpo + ".COMPORTAMIENTO ( ComporCaja [ ] )"));
  Pulsa(Sobre("FUERTE"));
  EXPECT_TRUE(Hasta([] { return Quien("FUERTE").Datos<DatosCajaFuerte>()->abierta; }));
  Frames(30);
  Empuna(OrdenJuego::BOTON_GANZUA);
  Pulsa(Sobre("CAJON"));
  EXPECT_TRUE(Hasta([] { return !Quien("CAJON").Datos<DatosCaja>()->cerrada; }));
}

TEST_F(Paneles, AGroupSendsAsManyIntoAHidingPlaceAsItHolds) {
  Empieza(Aliado("BREVANE", 300, 270, "( AUEsconderse [ ] )") +
          Aliado("ESPIA", 300, 310, "( AUEsconderse [ ] )") + "MACRO ESCONDITE X 350 Y 270 ENDMACRO");
  Interfaz().SeleccionaLista({&Quien("BREVANE"), &Quien("ESPIA")});
  EXPECT_EQ(Panel().GetCursor(Sobre("TONEL")), Cursor::Esconde);
  Pulsa(Sobre("TONEL"));
  EXPECT_TRUE(Hasta([] { return Quien("BREVANE").escondite != nullptr; }));
  EXPECT_EQ(Distancia("ESPIA", {300, 310, 0}), 0);
}

TEST_F(Paneles, WhoHasComeDownByParachuteTakesOrders) {
  Empieza(Aliado("BREVANE", 300, 270, "( AUSaltarParacaidas [ ] )"));
  Bicho& el = Quien("BREVANE");
  el.mascaraInterfaz &= ~kRasgoSeleccionable;
  const InfoPuntero info = En({340, 290, 0});
  const Orden salto = GetHerramienta(Herramienta::VeAPuntoEnParacaidas)
                          ->GeneraOrden({TipoInput::IzquierdoPulsado, 0, info}, el);
  el.Mensaje(CodigoMensaje::ORDEN, salto);
  ASSERT_TRUE(Hasta([&] { return el.GetPosicion().z < 70; }));
  EXPECT_FALSE(EsSeleccionable(el));
  Foto("paracaidas");
  EXPECT_TRUE(Hasta([&] { return EsSeleccionable(el); }, 80));
  EXPECT_LT(Distancia("BREVANE", info.lugar.punto), 1);
}
