// What an order does to whatever he is at, and what is left of that afterwards.
#include "Cosas/Armas/ComporExplosivos.h"
#include "Cosas/Armas/ComporTrampas.h"
#include "Cosas/Armas/EstadoArmas.h"
#include "Gente/Acciones/EntornoAcciones.h"

class Interrupciones : public EntornoAcciones {
 protected:
  static constexpr const char* kOculta =
      "( AUEsconderse [ ] ) ( AUEnterrarse [ ] ) ( AUManejarExplosivos [ ] ) ( AUApostarse [ ] ) "
      "( AUSilbato [ ] ) ( AUDetectarExplosivos [ ] ) ( AUTenderTrampaCable [ ] )";
  static bool Oculto() {
    return Quien().personaje->accion & (EstadoPersonaje::kEscondido | EstadoPersonaje::kEnHoyo);
  }
};

TEST_F(Interrupciones, WhoIsHiddenStaysSoUntilHeIsSentAway) {
  ASSERT_TRUE(Empieza(
      Prota("BREVANE", 100, 100, kOculta,
            "MACRO PISTOLA ENDMACRO MACRO BOMBA RETARDO 0 ENDMACRO MACRO SILBATO PERRO CANELO ENDMACRO "
            "MACRO DETECTOR ENDMACRO MACRO TRAMPACABLE ENDMACRO") +
      "MACRO ESCONDITE ESC YARD X 200 Y 100 ENDMACRO"));
  Corre(2);
  Ordena(PON_BOMBA_ACT_EN_POSICION, operandos::Punto{En(100, 400)});
  HastaQueAcabe();
  ASSERT_FALSE(Quien().TieneObjetoDeTipo(TipoBicho::BOMBA_ACT));
  Sobre(ESCONDETE, "TONEL");
  Hasta(Oculto);
  Ordena(RECUERDA_PUNTO_TRAMPA_CABLE, operandos::Punto{En(100, 200)});
  for (const VerboOrden verbo :
       {AGACHATE, AGACHA_LEVANTA, DESENFUNDA_PISTOLA, ACTIVA_BOMBA_1, VIGILA_COMO_ESTES, USA_SILBATO,
        DETECTA_EXPLOSIVOS, GUARDA_DETECTOR, ANULA_TENDER_TRAMPA_CABLE}) {
    Ordena(verbo);
    Corre(20);
    EXPECT_TRUE(Oculto()) << static_cast<int>(verbo);
  }
  EXPECT_FALSE(Quien("BOMBA").EsVisible()) << "it has gone off";
  VeA(100, 100);
  HastaQueAcabe();
  EXPECT_FALSE(Oculto());
}

TEST_F(Interrupciones, WhoeverGetsUpIsNoLongerAtIt) {
  ASSERT_TRUE(Empieza(Prota("BREVANE", 100, 100, "", "MACRO PISTOLA ENDMACRO")));
  Corre(2);
  for (const VerboOrden verbo : {AGACHATE, DESENFUNDA_PISTOLA, ENFUNDA_ARMA, LEVANTATE}) {
    Ordena(verbo);
    Corre(60);
    EXPECT_EQ(Quien().enAccion, verbo == DESENFUNDA_PISTOLA || verbo == ENFUNDA_ARMA);
  }
}

TEST_F(Interrupciones, WhoIsToBeTiedAndComesRoundIsLetBeAndCanBeStruckDownAgain) {
  ASSERT_TRUE(Juega("MUELLE"));
  Corre(2);
  Bicho& ronda = Quien("RONDA");
  ronda.Mensaje(CodigoMensaje::ATONTAR);
  Corre(60);
  for (const bool enElGesto : {false, true}) {
    SCOPED_TRACE(enElGesto);
    const Vector3& aqui = ronda.GetPosicion();
    Quien().MueveA(En(aqui.x - 70, aqui.y), 0);
    Sobre(AMORDAZA, "RONDA");
    Hasta([&] { return enElGesto ? Quien().enAccion : DistanciaA(Quien(), aqui.x, aqui.y) < 30; });
    ronda.Mensaje(CodigoMensaje::LIBERA);
    EXPECT_LE(HastaQueAcabe(), 2);
    Sobre(ATONTA, "RONDA");
    EXPECT_LT(Hasta([&] { return ronda.marcas & kMarcaAtontado; }), 30);
    HastaQueAcabe();
  }
}

TEST_F(Interrupciones, WhoStandsIdleStepsOutOfALorrysWayButNobodyWhoIsDying) {
  for (const bool muere : {false, true}) {
    ASSERT_TRUE(Empieza(Prota("BREVANE", 200, 200)));
    Corre(2);
    if (muere) EnviaImpacto(Quien(), {Impacto(TipoImpacto::Mortal)});
    PosicionMundo refugio = En(200, 240);
    Quien().Mensaje(CodigoMensaje::AVISO_ATROPELLO, refugio);
    Corre(20);
    EXPECT_LT(DistanciaA(Quien(), 200, muere ? 200 : 240), 5);
  }
}

TEST_F(Interrupciones, WhoWalksStepsOutOfALorrysWayAndThenGoesOnUnlessHeIsToStop) {
  for (const bool para : {false, true}) {
    ASSERT_TRUE(Empieza(Prota("BREVANE", 200, 200)));
    Corre(2);
    Ordena(VETE_A_PUNTO, operandos::Punto{En(300, 200)});
    Corre(8);
    const float x = Quien().GetPosicion().x;
    PosicionMundo refugio = En(x, 240);
    Quien().Mensaje(CodigoMensaje::AVISO_ATROPELLO, refugio);
    EXPECT_LT(Hasta([&] { return DistanciaA(Quien(), x, 240) < 5; }), 30);
    Ordena(GUARDA_PRISMATICOS);  // he has none
    if (para) Ordena(DEJA_DE_IR);
    Corre(80);
    EXPECT_EQ(DistanciaA(Quien(), 300, 200) < 15, !para);
  }
}

TEST_F(Interrupciones, AWeaponIsChangedWhileThePointerMoves) {
  ASSERT_TRUE(Empieza(Prota("BREVANE", 100, 100, "", "MACRO PISTOLA ENDMACRO MACRO RIFLE ENDMACRO")));
  Corre(2);
  const std::pair<VerboOrden, TipoArmaPersonaje> kCambios[] = {
      {DESENFUNDA_PISTOLA, TipoArmaPersonaje::Pistola},
      {DESENFUNDA_RIFLECORTO, TipoArmaPersonaje::RifleCorto},
      {DESENFUNDA_PISTOLA, TipoArmaPersonaje::Pistola}};
  for (const auto& [verbo, arma] : kCambios) {
    Ordena(verbo);
    for (int i = 0; i < 80; ++i) {
      Ordena(APUNTA_A_DIRECCION, operandos::Punto{En(300, 100 + i)});
      Corre(1);
    }
    EXPECT_EQ(Compor().Armas().GetTipoActual(), arma);
    EXPECT_EQ(Quien().personaje->armaDesenfundada, static_cast<int32_t>(arma));
  }
}

// Each click comes while he reloads, faces elsewhere or still draws.
TEST_F(Interrupciones, APointerThatMovesOnTakesNoShotBack) {
  ASSERT_TRUE(Empieza(Prota("BREVANE", 500, 750, "", "MACRO RIFLE ENDMACRO")));
  Corre(2);
  const auto balas = [] { return Quien("RIFLE").Datos<DatosMunicion>()->balas; };
  int32_t quedan = balas();
  for (const Punto2 blanco : {Punto2{700, 750}, {700, 760}, {500, 850}, {300, 750}}) {
    Ordena(DISPARA_RIFLECORTO_A_POSICION, operandos::Punto{En(blanco.x, blanco.y)});
    for (int i = 0; i < 60; ++i) {
      Ordena(APUNTA_A_DIRECCION, operandos::Punto{En(600, 700 + static_cast<float>(i))});
      Corre(1);
    }
    EXPECT_EQ(balas(), --quedan);
  }
}

TEST_F(Interrupciones, ToPutAwayWhatIsInNoHandAndToMarkAPlaceDisturbNothing) {
  ASSERT_TRUE(Empieza(Prota("BREVANE", 100, 100,
                            "( AUPrismaticos [ ] ) ( AUDetectarExplosivos [ ] ) ( AUDistraerAleman [ ] ) "
                            "( AUTenderTrampaCable [ ] )",
                            "MACRO DETECTOR ENDMACRO MACRO TRAMPACABLE ENDMACRO")));
  Corre(2);
  VeA(100, 500);
  Corre(10);
  for (const VerboOrden verbo : {GUARDA_PRISMATICOS, GUARDA_DETECTOR, DEJA_DE_DISTRAER}) Ordena(verbo);
  Ordena(RECUERDA_PUNTO_TRAMPA_CABLE, operandos::Punto{En(100, 560)});
  HastaQueAcabe();
  EXPECT_LT(DistanciaA(Quien(), 100, 500), 3);
  Ordena(TIENDE_TRAMPA_CABLE, operandos::Punto{En(150, 560)});
  HastaQueAcabe();
  EXPECT_FALSE(Quien().TieneObjetoDeTipo(TipoBicho::TRAMPACABLE)) << "it is laid from there";
}

TEST_F(Interrupciones, WhoIsToldAgainWhereTheWireEndsLaysItThere) {
  ASSERT_TRUE(
      Empieza(Prota("BREVANE", 100, 100, "( AUTenderTrampaCable [ ] )", "MACRO TRAMPACABLE ENDMACRO")));
  const auto marcada = [] { return Quien().personaje->accion & EstadoPersonaje::kPuntoTrampaCable; };
  Corre(2);
  Ordena(RECUERDA_PUNTO_TRAMPA_CABLE, operandos::Punto{En(100, 200)});
  Ordena(TIENDE_TRAMPA_CABLE, operandos::Punto{En(150, 200)});
  Corre(5);
  for (const int ticks : {5, 60}) {  // on his way, and with the first end fast
    EXPECT_TRUE(marcada()) << ticks;
    Ordena(TIENDE_TRAMPA_CABLE, operandos::Punto{En(160, 200)}, true);
    Corre(ticks);
  }
  HastaQueAcabe();
  EXPECT_TRUE(Quien("TRAMPACABLE").Datos<DatosTrampaCable>()->tendido);
  EXPECT_FALSE(marcada());
}

// The second click of a double one comes while he still plays the gesture.
TEST_F(Interrupciones, ADoubleClickThrowsOneGrenade) {
  ASSERT_TRUE(Empieza(Prota("BREVANE", 100, 100, "", "MACRO GRANADA UNIDADES 3 ENDMACRO")));
  Corre(2);
  const auto quedan = [] { return Quien("GRANADA").Datos<DatosCantidad>()->unidades; };
  Ordena(LANZA_GRANADA, operandos::Punto{En(300, 100)});
  Hasta([&] { return quedan() == 2; });
  Ordena(LANZA_GRANADA, operandos::Punto{En(301, 100)}, true);
  HastaQueAcabe();
  EXPECT_EQ(quedan(), 2);
}

TEST_F(Interrupciones, WhoLeansOutOfAWindowKeepsHisPlace) {
  ASSERT_TRUE(Empieza(Prota("BREVANE", 100, 100, "( AUMirarPorTransfer [ ] )") + Prota("ESPIA", 100, 300) +
                      Ventana(300, 200)));
  Corre(2);
  Sobre(ASOMATE_A_TRANSFER, "VENTANA");
  Hasta([] { return Quien().personaje->transferAsomado != nullptr; });
  const Vector3 donde = Quien().GetPosicion();
  Ordena(VETE_A_PUNTO, operandos::Punto{En(donde.x, donde.y)}, false, "ESPIA");
  Corre(200);
  EXPECT_EQ(Quien().GetPosicion(), donde);
  VeA(100, 100);
  HastaQueAcabe();
  Corre(5);
  Ordena(VETE_A_PUNTO, operandos::Punto{En(100, 100)}, false, "ESPIA");
  Corre(250);
  EXPECT_GT(DistanciaA(Quien(), 100, 100), 3) << "and makes way again";
}

TEST_F(Interrupciones, WhoIsCuredIsAnIntruderAgain) {
  ASSERT_TRUE(Empieza(Prota("BREVANE", 100, 100)));
  SetDificultadActual(Dificultad::Facil);
  Corre(2);
  Compor().HazIrreconocible();
  Quien().marcas |= kMarcaDetenido;
  Mata("BREVANE");
  Corre(100);
  Quien().Mensaje(CodigoMensaje::CURADO, Quien());
  Corre(2);
  EXPECT_FALSE(Quien().estado & Bicho::kFueraDeJuego);
  EXPECT_EQ(Quien().marcas & (kMarcaIntruso | kMarcaDetenido), kMarcaIntruso);
}

TEST_F(Interrupciones, AnEmptyWeaponTakesTheMagazineThatHeCarries) {
  ASSERT_TRUE(
      Empieza(Prota("BREVANE", 100, 100, "", "MACRO RIFLE ENDMACRO MACRO CARGADOR_RIFLECORTO ENDMACRO")));
  Corre(2);
  const auto balas = [] { return Quien("RIFLE").Datos<DatosMunicion>()->balas; };
  const int32_t lleno = balas();
  for (int32_t tiro = 0; tiro < lleno; ++tiro) {
    Ordena(DISPARA_RIFLECORTO_A_POSICION, operandos::Punto{En(200, 100)});
    Hasta([&] { return balas() == lleno - tiro - 1 || !Quien().TieneObjetoDeTipo(TipoBicho::CARGADOR); });
  }
  EXPECT_EQ(balas(), 5);
  EXPECT_FALSE(Quien().TieneObjetoDeTipo(TipoBicho::CARGADOR));
}

// Into the wall, and onto another lorry.
TEST_F(Interrupciones, ALorryIsTeleportedBesideWhereItDoesntFit) {
  ASSERT_TRUE(Juega("COCHES"));
  Corre(3);
  Sobre(MONTA_VEHICULO, "CAMION");
  Hasta([] { return Quien().GetTransporte(); });
  Corre(60);
  for (const Punto2 p : {Punto2{500, 5}, {640, 500}}) {
    Ordena(TELETRANSPORTATE_A_PUNTO, operandos::Punto{En(p.x, p.y)});
    Corre(3);
    EXPECT_LT(DistanciaA(Quien("CAMION"), p.x, p.y), 80);
  }
}
