// What soldiers do about lures, traps, telephones and talkers, and those among them who have a role.
#include "Cosas/Armas/ArmasMundo.h"
#include "Cosas/Armas/ComporSenuelos.h"
#include "Cosas/Armas/ComporTrampas.h"
#include "Cosas/Decorado/ComporTelefono.h"
#include "Cosas/Decorado/ComporVentana.h"
#include "Cuerpo/Animadores/RepresentacionAnimacion.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Gente/Soldados/EntornoSoldados.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Suelo/Geometria.h"

class Rutinas : public EntornoSoldados {
 protected:
  using Hechas = std::vector<IdActividad>;
  using Codigos = std::vector<CodigoMensaje>;
  using M = CodigoMensaje;

  static std::string Enser(std::string_view token, int x, int y, const std::string& compor,
                           const std::string& resto = ".LISTAS ( EJEC )") {
    return Cosa(token, x, y, resto + " .COMPORTAMIENTO ( " + compor + " )");
  }
  // With a buzon, and seen by that mark.
  static const Buzon& Marcado(std::string_view token, uint64_t marca) {
    const Buzon& buzon = PonBuzon(token);
    Quien(token).marcas = marca;
    mundo->RegistraBicho(Quien(token), VISI);
    return buzon;
  }
  // A gun, with these people at it.
  static std::string Nido(const std::string& gente) {
    return "MACRO CANION TOKEN NIDO ESC YARD BANDO ALEMAN X 300 Y 300 BICHOS ( " + gente + ") ENDMACRO ";
  }
  static std::string Canonero(std::string_view token, const std::string& rol) {
    return Peaton(
        token, 300, 300,
        ".BANDO ALEMAN .USAHAB [ ] .PUEDE_CONDUCIR ( CANON ) .COMPORTAMIENTO ( ComporAlemanScript [ " + rol +
            " ] ) ");
  }
  static bool Herido(std::string_view token) { return Quien(token).vida < Quien(token).vidaMaxima; }
};

TEST_F(Rutinas, TheThirdTimeHeKicksTheDecoyAndThenHearsNoOther) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0) + "MACRO SENUELO ESC YARD X 200 Y 200 ENDMACRO " +
                      "MACRO SENUELO TOKEN OTRO ESC YARD X 100 Y 200 ENDMACRO"));
  Quien("SENUELO").Mensaje(M::ACTIVA_SENUELO);
  const auto& senuelo = *Quien("SENUELO").Datos<DatosSenuelo>();
  for (int vez = 0; vez < 3; ++vez) {
    EXPECT_EQ(senuelo.estado, DatosSenuelo::Estado::Encendido);
    HastaQueHaga(Patear);
    HastaQueHaga(Guardia);
  }
  EXPECT_EQ(senuelo.estado, DatosSenuelo::Estado::Roto);
  CompruebaGrabacion(5);
  Quien("OTRO").Mensaje(M::ACTIVA_SENUELO);
  Corre(10);
  EXPECT_TRUE(Aleman().Hace(Guardia));
}

TEST_F(Rutinas, WhoSeesAPitSwallowAComradeLooksIntoItAndRaisesTheAlarm) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0, "NO_ESCANEAR 1") + Soldado("KURT", 300, 400, 0)));
  Bicho* foso = ComporTrampaFoso::Excava(Quien("KURT"), En(220, 100));
  ASSERT_TRUE(foso);
  Corre(10);
  EXPECT_TRUE(Aleman().Hace(Guardia)) << "it is covered";
  foso->Mensaje(M::ATROPELLADO, Quien("KURT"));
  HastaQueHaga(InspeccionarFoso);
  HastaQueHaga(Guardia);
  EXPECT_TRUE(HayAlarma());
}

TEST_F(Rutinas, OnlyAGoodCallSendsHimAway) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0) +
                      Enser("PHONE", 160, 100,
                            "ComporTelefono [ .TOKEN_BICHO_AL_QUE_LLAMAN OTTO .TIEMPO_SONANDO 200"
                            " .POS_A_LA_QUE_MANDAR [ .ESC YARD .XYZ ( 160 300 0 ) ] ]")));
  Quien("PHONE").Mensaje(M::TELEFONO_SUENA, 0u);
  Hasta([] { return Quien("PHONE").Datos<DatosTelefono>()->ocupado; });
  EXPECT_LT(HastaQueHaga(Guardia), 60);

  Quien("PHONE").Mensaje(M::TELEFONO_SUENA, 1u);
  Hasta([] { return DistanciaA(Quien("OTTO"), 160, 300) < 5; });
  CompruebaGrabacion(10);
  EXPECT_NEAR(HastaQueHaga(Guardia), 990, 20);
}

TEST_F(Rutinas, WhomHeChatsWithIsHeldAndLetGoOnce) {
  const struct {
    uint64_t marca;
    IdActividad charla;
    M saludo;
  } casos[]{{kMarcaNino, CharlarConNino, M::ALTO}, {kMarcaInterlocutor, CharlarConPaisano, M::TE_HAN_VISTO}};
  for (const auto& caso : casos) {
    ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0) + Peaton("OTRO", 220, 100)));
    const Buzon& buzon = Marcado("OTRO", caso.marca);
    EXPECT_EQ(Quehaceres(), Hechas{caso.charla});
    Corre(100);
    Codigos codigos = buzon.codigos;
    std::erase(codigos, M::ATROPELLADO);
    EXPECT_EQ(codigos, (Codigos{caso.saludo, M::RETENIDO, M::A_TU_SITIO}));
  }
}

TEST_F(Rutinas, AnInformerSetsHimOnTheIntruder) {
  ASSERT_TRUE(
      Empieza(Soldado("OTTO", 100, 100, 180) + Peaton("OTRO", 100, 130) + Personaje("BREVANE", 400, 400)));
  const Buzon& buzon = PonBuzon("OTRO");
  const Blanco intruso{&Quien(), Quien().GetLugar(), false, &Quien("OTRO")};
  Corre(1);
  Quien("OTTO").Mensaje(M::PIDE_CHARLA, intruso);
  HastaQueHaga(Escuchar);
  HastaQueHaga(Perseguir);
  EXPECT_EQ(buzon.codigos, Codigos{M::A_TU_SITIO});
  Hasta([] { return Herido("BREVANE"); });
}

TEST_F(Rutinas, HeSearchesAThingOnceAndLooksOutFromOppositeCorners) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 190, 0) +
                      "[ .TOKEN CAJA .POS [ .ESC YARD .XYZ ( 250 200 0 ) ] .VOLCOLISION ( Poligono"
                      " [ .ALTURA 30 .VERTICES ( ( -20 -20 ) ( -20 20 ) ( 20 20 ) ( 20 -20 ) ) ] ) ]"));
  Marcado("CAJA", kMarcaPorRegistrar);
  HastaQueHaga(BuscarEnObjeto);
  Hasta([] { return Quien("OTTO").GetPosicion().x > 285; });
  HastaQueHaga(Guardia);
  EXPECT_NEAR(DistanciaA(Quien("OTTO"), 250, 200), 58, 5);
  Corre(200);
  EXPECT_TRUE(Aleman().Hace(Guardia));
}

TEST_F(Rutinas, AVehicleWithAnIntruderIsShotAtOrShoutedAt) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0) + Soldado("KURT", 100, 140, 0, "", "GUARDIA.ANI") +
                      Peaton("CAMION", 300, 120)));
  const Buzon& buzon = Marcado("CAMION", kMarcaLlevaIntruso);
  HastaQueHaga(GritarAviso, "KURT");
  Hasta([&] { return std::ranges::count(buzon.codigos, M::IMPACTO) > 0; });
}

// Games before version 6 have that mark among other bits.
TEST_F(Rutinas, AGrenadierOfAnOlderGameStillLooksForMarkedWindows) {
  constexpr uint64_t kAntes = 0x10;
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0, "NUM_GRANADAS 1")));
  Bicho& otto = Quien("OTTO");
  ASSERT_TRUE(otto.vista->categorias & kMarcaVentanaInteresante);
  otto.vista->categorias = (otto.vista->categorias & ~kMarcaVentanaInteresante) | kAntes;
  FlujoEscritura guardado;
  guardado.version = 5;
  otto.Serializa(guardado);
  FlujoLectura lectura({guardado.Datos().begin(), guardado.Datos().end()});
  lectura.version = guardado.version;
  otto.Serializa(lectura);
  ASSERT_FALSE(lectura.Fallo()) << lectura.Motivo();
  EXPECT_TRUE(otto.vista->categorias & kMarcaVentanaInteresante);
}

TEST_F(Rutinas, GrenadesAreForGroupsAndWhoIdlesRunsFromThem) {
  for (const int apartado : {300, 40}) {
    ASSERT_TRUE(Empieza(Soldado("OTTO", 250, 750, 0, "NUM_GRANADAS 2") + Personaje("BREVANE", 400, 750) +
                        Personaje("RATERO", 400, 750 - apartado) +
                        Soldado("KURT", 440, 770, 0, "ALCANCE 5")));
    Hasta([] { return Aleman().Hace(LanzarGranada) || Aleman().Hace(Perseguir); });
    EXPECT_EQ(Aleman().Hace(LanzarGranada), apartado == 40);
  }
  Ordena(VerboOrden::VETE_A_PUNTO, operandos::Punto{En(400, 790)}, false, "RATERO");
  CompruebaGrabacion(20);
  Hasta([] { return Herido("RATERO"); });
  for (const char* const token : {"OTTO", "KURT", "BREVANE"}) EXPECT_FALSE(Herido(token)) << token;
}

TEST_F(Rutinas, FromAGrenadeOneRunsToTheWatersEdgeButNotIn) {
  EscritorSEC muelle("YARD");
  EscritorSEC::Suelo agua = Losa(450, 0, 1000, 1000);
  agua.suelo = TipoSuelo::Agua;
  for (const auto& losa : {Losa(0, 0, 450, 1000), agua}) muelle.Anade(losa);
  Pon("DATA/MISIONES/YARD/YARD.SEC", muelle.Bytes());
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 300, 180) + Soldado("KURT", 350, 300, 0) +
                      Personaje("BREVANE", 350, 600)));
  Corre(2);
  for (const float y : {300.0f, 600.0f}) mundo->Armas().granadas.Anade(En(330, y), 28, &Quien("OTTO"));
  Corre(27);
  for (const char* const token : {"KURT", "BREVANE"})
    EXPECT_NEAR(Quien(token).GetPosicion().x, 450, 3) << token;
}

TEST_F(Rutinas, AGrenadeGoesOverALowWall) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 400, 300, 0, "NUM_GRANADAS 1")));
  Corre(2);
  Aleman().Empezar(LanzarGranada, Blanco::En(En(600, 300)));
  HastaQueHaga(Guardia);
  EXPECT_FALSE(Aleman().sentidos.LlevaGranadas());
  EXPECT_LT(DistanciaA(Quien("OTTO"), 400, 300), 1);
}

TEST_F(Rutinas, OnASlopeGrenadesGoOverALowWallToAnyPlace) {
  EscritorSEC patio("YARD");
  EscritorSEC::Suelo muro = Losa(490, 0, 510, 600);
  muro.opciones = Sector::kPlano;
  patio.Anade(muro);
  for (EscritorSEC::Suelo losa : {Losa(0, 0, 490, 600), Losa(510, 0, 1000, 600), Losa(0, 600, 1000, 1000)}) {
    losa.opciones = Sector::kTransitable;
    losa.a = -0.21f;
    losa.b = -0.07f;
    patio.Anade(losa);
  }
  Pon("DATA/MISIONES/YARD/YARD.SEC", patio.Bytes());
  ASSERT_TRUE(Empieza(Soldado("OTTO", 400, 300, 0, "NUM_GRANADAS 1")));
  Corre(2);
  for (float y = 110; y < 600; y += 35.3f) {
    Aleman().Empezar(LanzarGranada, Blanco::En(lugares::EnSuelo(*En(650, y).sector, {650, y})));
    Corre(20);
    ASSERT_EQ(DistanciaA(Quien("OTTO"), 400, 300), 0) << "he runs there instead: " << y;
  }
}

TEST_F(Rutinas, AGrenadeGoesInThroughTheWindowThatShotsCameFrom) {
  ASSERT_TRUE(Empieza(
      Soldado("OTTO", 760, 100, 180, "ALCANCE 200") + Soldado("GRANADERO", 950, 400, 0, "NUM_GRANADAS 2") +
      Soldado("KURT", 680, 100, 0) + Peaton("DENTRO", 450, 300) +
      Enser("WINDOW", 480, 300,
            "ComporVentana [ .POS [ .ESC YARD .XYZ ( 520 300 0 ) ] .ANGULO 0 .CLONAR 1 .MARCO_VENTANA"
            " [ .MARCO_P1 ( 500 285 20 ) .MARCO_P2 ( 500 315 20 ) .ALTURA_MARCO 30 ] ]",
            ".ANGULO 180 .LISTAS ( SELE )")));
  const Buzon& buzon = PonBuzon("DENTRO");
  Aleman().sentidos.SetActivos(false);
  Mata("KURT");
  Corre(60);
  Quien("KURT").agresion.manera = Agresion::Manera::DesdeVentana;
  Quien("KURT").agresion.ventana = &Quien("WINDOW");
  Aleman().sentidos.SetActivos(true);
  HastaQueHaga(GranadaVentana, "GRANADERO");
  EXPECT_TRUE(Quien("C_WINDOW").marcas & kMarcaVentanaInteresante);
  Hasta([&] { return std::ranges::count(buzon.codigos, M::IMPACTO) > 0; });
  EXPECT_FALSE(Quien("C_WINDOW").marcas & kMarcaVentanaInteresante);
  HastaQueHaga(Guardia, "GRANADERO");
}

TEST_F(Rutinas, ASleeperSeesNothingGetsUpForANoiseAndGoesBackToBed) {
  ASSERT_TRUE(Empieza(Personaje("BREVANE", 400, 300) + "MACRO SILLA ESC YARD X 300 Y 300 BICHOS ( " +
                      Soldado("OTTO", 300, 300, 0, "SOY_UN_DORMILON 1") + ") ENDMACRO"));
  Corre(80);
  ASSERT_TRUE(Aleman().Hace(Dormir));
  ASSERT_TRUE(Quien("OTTO").GetTransporte());
  CompruebaGrabacion(5);
  Quien().PonPosicion(En(900, 100), 0);
  Aleman().sentidos.Recibe({TipoEstimulo::Disparos, Blanco::En(En(200, 450))});
  Hasta([] { return DistanciaA(Quien("OTTO"), 200, 450) < 6; });
  EXPECT_TRUE(Quien("OTTO").vista->Activa());
  Hasta([] { return Quien("OTTO").GetTransporte() && !Quien("OTTO").vista->Activa(); });
  EXPECT_TRUE(Aleman().Hace(Dormir));

  Aleman().sentidos.Recibe({TipoEstimulo::Disparos, Blanco::En(En(500, 100))});  // on top of the wall
  Hasta([] { return !Quien("OTTO").GetTransporte(); });
  Corre(60);
  EXPECT_FALSE(Quien("OTTO").GetTransporte()) << "he can't get there, but looks about";
}

TEST_F(Rutinas, WhateverHeIsPostedForHeCalmsDownAgain) {
  const std::pair<std::string, IdActividad> casos[] = {
      {Nido(Canonero("OTTO", ".SOY_ARTILLERO 1")), Artillero},
      {Nido(Canonero("OTTO", ".SOY_CONDUCTOR_ARMA_ESTATICA 1")), ArmaEstatica},
      {"MACRO SILLA ESC YARD X 300 Y 300 BICHOS ( " + Soldado("OTTO", 300, 300, 0, "SOY_UN_DORMILON 1") +
           ") ENDMACRO",
       Dormir},
      {Soldado("OTTO", 100, 100, 0, "SOY_VIGIA 1"), MirarConPrismaticos}};
  for (const auto& [bichos, puesto] : casos) {
    SCOPED_TRACE(bichos);
    ASSERT_TRUE(Empieza(bichos));
    Corre(80);
    Aleman().Alertarse();
    Hasta([] { return !Aleman().Alertado(); });
    EXPECT_TRUE(Aleman().Hace(puesto));
  }
}

TEST_F(Rutinas, ASniperWarnsWhoStandsStillThenHitsHimAndFromNearUsesHisHands) {
  const std::string tirador = Soldado("OTTO", 100, 50, 90, "SOY_FRANCOTIRADOR 1", "ALEFRANCOT.ANI");
  ASSERT_TRUE(Empieza(tirador + Personaje("BREVANE", 100, 400)));
  HastaQueHaga(ApuntarYDisparar);
  CompruebaGrabacion(100);
  Corre(100);
  EXPECT_FALSE(Herido("BREVANE"));
  EXPECT_LT(Hasta([] { return Herido("BREVANE"); }), 150);
  EXPECT_LT(DistanciaA(Quien("OTTO"), 100, 50), 1);

  ASSERT_TRUE(Empieza(tirador + Personaje("BREVANE", 100, 400)));
  HastaQueHaga(ApuntarYDisparar);
  Corre(30);
  Quien().PonPosicion(En(100, 200), 0);
  EXPECT_LT(HastaQueHaga(Golpear), 60);
  EXPECT_TRUE(Quien("OTTO").vista->Activa());

  ASSERT_TRUE(
      Empieza(Soldado("OTTO", 100, 50, 90, "SOY_FRANCOTIRADOR 1 QUEDARSE_EN_EL_SITIO 1", "ALEFRANCOT.ANI") +
              Personaje("BREVANE", 100, 200)));
  EXPECT_LT(Hasta([] { return Herido("BREVANE"); }), 400);
  EXPECT_LT(DistanciaA(Quien("OTTO"), 100, 50), 1) << "whoever may not go to him shoots";
}

TEST_F(Rutinas, ALookoutSeesFurtherThroughHisBinoculars) {
  ASSERT_TRUE(
      Empieza(Soldado("OTTO", 100, 50, 90, "SOY_VIGIA 1 ALCANCE 200") + Personaje("BREVANE", 100, 500)));
  HastaQueHaga(MirarConPrismaticos);
  HastaQueHaga(SeguirConLaVista);
  Corre(200);
  EXPECT_TRUE(Aleman().Hace(SeguirConLaVista));
}

TEST_F(Rutinas, ALookoutSweepsAtHisOwnSpeed) {
  ASSERT_TRUE(
      Empieza(Peaton("OTTO", 100, 50,
                     ".BANDO ALEMAN .VISTA ( VistaTriangular [ ] ) .COMPORTAMIENTO ( ComporAlemanScript "
                     "[ .SOY_VIGIA 1 .VISTA_ESPECIAL_ANG_DEG_VELOCIDAD_BARRIDO 7 ] )")));
  HastaQueHaga(MirarConPrismaticos);
  Corre(3);
  CompruebaGrabacion(30);
  const Angulo antes = Quien("OTTO").vista->GetGiroCabeza();
  Corre(1);
  EXPECT_EQ(geometria::Separacion(Quien("OTTO").vista->GetGiroCabeza(), antes), mates::DeGrados(7));
}

TEST_F(Rutinas, ANakedComradeTellsWhereHeWasRobbed) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0) + Soldado("KURT", 300, 300, 0) + Cosa("TRAJE", 10, 10)));
  Corre(1);
  Quien("TRAJE").tipo = TipoBicho::TRAJEGENERICO;
  Quien("KURT").Mensaje(M::OBJETO_SALE, Quien("TRAJE"));
  Aleman("KURT").puesto.lugar = En(250, 100);
  HastaQueHaga(Inspeccionar);
  Hasta([] { return DistanciaA(Quien("OTTO"), 300, 300) < 6; });

  // A game without corpses shows a sack.
  Pon("DATA/PARGLOBAL.DAT", "[ .DATOS_POR_NOMBRE ( ( QUIERO_CADAVERES INT 0 ) ) ]");
  parametrosGlobales->Carga();
  Mata("OTTO");
  Hasta([] { return (Quien("OTTO").estado & Bicho::kMuerto) != 0; });
  Quien("OTTO").Mensaje(M::OBJETO_SALE, Quien("TRAJE"));
  EXPECT_EQ(Quien("OTTO").animador->GetRepresentacion().nombre, "sacodesnudo.ani");
}

TEST_F(Rutinas, AGunnerWhoseGunIsGoneKeepsGuardWhereHeIs) {
  ASSERT_TRUE(
      Empieza("MACRO CANION TOKEN NIDO ESC YARD BANDO ALEMAN X 300 Y 300 BICHOS ( MACRO ARTILLERO TOKEN OTTO "
              "ESC YARD "
              "X 300 Y 300 ENDMACRO ) ENDMACRO "));
  HastaQueHaga(ArmaEstatica);
  mundo->EliminaBicho(Quien("NIDO"));
  EXPECT_LT(HastaQueHaga(Guardia), 5);
}

// The one who fires it and the one who only sits there.
TEST_F(Rutinas, AGunnerWhoFindsHisGunTakenMansItOnceItIsFree) {
  for (const std::string rol : {".SOY_ARTILLERO 1", ".SOY_CONDUCTOR_ARMA_ESTATICA 1"}) {
    SCOPED_TRACE(rol);
    ASSERT_TRUE(Empieza(Nido(Canonero("OTTO", rol)) + Canonero("KURT", "")));
    Corre(5);
    const auto sentado = [](std::string_view quien) {
      return Quien(quien).GetTransporte() == &Quien("NIDO");
    };
    ASSERT_TRUE(sentado("OTTO"));
    Aleman().Aturdir(100);
    Corre(10);
    ASSERT_FALSE(sentado("OTTO"));
    ASSERT_TRUE(Quien("KURT").usaHabitaculo->EntrarEn(Quien("NIDO")));
    HastaQueHaga(rol.starts_with(".SOY_A") ? IrAlArma : ArmaEstatica);
    Corre(300);
    EXPECT_FALSE(sentado("OTTO"));
    for (const int ticks : {1, 20}) CompruebaGrabacion(ticks);
    Quien("KURT").usaHabitaculo->HacerAccionPredefinida(SalidaPredefinida::Andando, false);
    Hasta([&] { return sentado("OTTO"); });
    HastaQueHaga(rol.starts_with(".SOY_A") ? Artillero : ArmaEstatica);
  }
}

TEST_F(Rutinas, ALookoutRaisesTheAlarmWhenHeGoesForWhomHeHasWatched) {
  ASSERT_TRUE(Arranca(".INTENDENCIA [ .DAR_ALARMA_AL_VER_ALIADO 1 ] .BICHOS ( " +
                      Soldado("OTTO", 100, 50, 90, "SOY_VIGIA 1 ALCANCE 500") +
                      Personaje("BREVANE", 100, 500) + ")"));
  HastaQueHaga(SeguirConLaVista);
  Corre(100);
  EXPECT_FALSE(HayAlarma());
  Quien().PonPosicion(En(100, 400), 0);
  HastaQueHaga(Perseguir);
  EXPECT_TRUE(HayAlarma());
}

TEST_F(Rutinas, WhoFindsHisWayBackBarredTriesAgain) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 90) +
                      Cosa("OBSTACULO", 900, 800, ".TIPOCOLISION VEHICULO .LISTAS ( CHOC ESQU EJEC )")));
  HastaQueHaga(Guardia);
  Corre(30);
  Quien("OTTO").PonPosicion(En(300, 100), 0);
  Quien("OBSTACULO").PonPosicion(En(100, 100), 0);
  Corre(200);
  ASSERT_GT(DistanciaA(Quien("OTTO"), 100, 100), 7);
  Quien("OBSTACULO").PonPosicion(En(900, 800), 0);
  EXPECT_LT(Hasta([] { return DistanciaA(Quien("OTTO"), 100, 100) < 5; }), 400);
}
