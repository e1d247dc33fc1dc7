// Hiding, sitting, disguises, openings and the scenery that moves, played by orders.
#include "Cosas/Armas/Montones.h"
#include "Cosas/Decorado/ComporBombillaMovil.h"
#include "Cosas/Decorado/ComporTelefono.h"
#include "Cosas/Escondites/Jaulas.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Gente/Acciones/AccionesVigilar.h"
#include "Gente/Equipo/ComporTraje.h"
#include "Gente/Soldados/EntornoSoldados.h"
#include "Mundo/Bicho/Transfer.h"

namespace {

using enum VerboOrden;
using M = CodigoMensaje;

class Escondites : public EntornoSoldados {
 protected:
  static std::string Agente(std::string_view token, int x, int y, std::string_view objetos = "") {
    return Peaton(
        token, x, y,
        ".BANDO ALIADO .VISTA ( VistaTriangular [ ] ) .BICHOS ( " + std::string(objetos) +
            " ) .DUMMY [ ] .COMPORTAMIENTO ( ComporUsuario [ .ACCIONES ( ( AUGoTo [ ] ) "
            "( AUEsconderse [ ] ) ( AUPonerseTraje [ ] ) ( AUDistraerAleman [ ] ) ( AUApostarse [ ] ) "
            "( AUMirarPorTransfer [ ] ) ( AUColarsePorTransfer [ ] ) ( AUUsarTelefono [ ] ) "
            "( AUDeslumbrar [ ] ) ( AUEnterrarse [ ] ) ( AUDispararArma [ ] ) ) ] )");
  }
  static std::string Enser(std::string_view token, int x, int y, const std::string& compor,
                           const std::string& resto = "") {
    return Cosa(token, x, y, ".LISTAS ( EJEC ) .COMPORTAMIENTO ( " + compor + " ) " + resto);
  }
  static void Sobre(VerboOrden verbo, std::string_view que, std::string_view a = "BREVANE",
                    bool deprisa = false) {
    Ordena(verbo, operandos::Objetivo{&Quien(que)}, deprisa, a);
  }
};

TEST_F(Escondites, TwoInABarrelShareItsHitsAndOneComesOutWhereHeIsTold) {
  ASSERT_TRUE(Empieza(
      Agente("BREVANE", 100, 100) + Agente("ESPIA", 100, 200) + Agente("RATERO", 100, 300) +
      Enser("TONEL", 200, 100, "ComporEscondite [ .CUANTOS_CABEN 2 ]", ".PUNTOMANEJO [ .TIPO ESCONDITE ]")));
  const uint16_t conjuntos = Quien().categorias;
  Sobre(ESCONDETE, "TONEL");
  Hasta([] { return Quien().escondite != nullptr; });
  EXPECT_EQ(Quien().categorias, EJEC);
  EXPECT_FALSE(Quien().EsVisible());
  for (const char* otro : {"ESPIA", "RATERO"}) Quien("TONEL").Mensaje(M::ESCONDE_EN, Quien(otro));
  EXPECT_TRUE(Quien("ESPIA").escondite && !Quien("RATERO").escondite);
  CompruebaGrabacion(40);

  const int32_t vida = Quien().vida;
  Golpe golpe{Impacto(TipoImpacto::Pistola)};
  golpe.impacto.modoEnergia = ModoEnergia::Cantidad;
  golpe.impacto.cantidad = 14;
  EnviaImpacto(Quien("TONEL"), golpe);
  Corre(40);
  EXPECT_EQ(Quien().vida, vida - 7);

  Ordena(SAL_DEL_ESCONDITE_CON_ANGULO, operandos::Entero{0x40000000});
  EXPECT_LT(DistanciaA(Quien(), 200, 108.1f), 0.01f);
  EXPECT_EQ(Quien().categorias, conjuntos);
  EXPECT_TRUE(Quien().EsVisible());
}

TEST_F(Escondites, ASeatedGuardStaysSeatedUntilHeSeesAnIntruder) {
  ASSERT_TRUE(Empieza(Agente("BREVANE", 100, 300) + "MACRO SILLA ESC YARD X 300 Y 300 BICHOS ( " +
                      Soldado("OTTO", 300, 300, 0) + ") ENDMACRO"));
  CompruebaGrabacion(30);
  EXPECT_EQ(Animacion(), "SENTADO");
  EXPECT_TRUE(Quien("OTTO").categorias & SELE);
  Quien().MueveA(En(400, 300), 0);
  Hasta([] { return !Quien("OTTO").GetTransporte(); });
  EXPECT_EQ(Quien("OTTO").estadoFisico, EstadoFisico::Andando);
  EXPECT_LT(DistanciaA(Quien("OTTO"), 300, 300), 1);
}

TEST_F(Escondites, TheSpyInUniformOrdersAGuardAboutUntilHeIsSeenWithAWeapon) {
  ASSERT_TRUE(Empieza(Agente("ESPIA", 100, 300, "MACRO UNIFORME_OFICIAL ENDMACRO MACRO PISTOLA ENDMACRO") +
                      Soldado("OTTO", 300, 300, 180)));
  Ordena(USA_DISFRAZ_OFICIAL, {}, false, "ESPIA");
  Sobre(DISTRAE_A_BICHO, "OTTO", "ESPIA");
  HastaQueHaga(Distraido);
  EXPECT_EQ(Quien("ESPIA").GetBando(), Bando::Aleman);
  CompruebaGrabacion(5);
  Ordena(ORDENA_IR_A_PUNTO, operandos::Punto{En(400, 300)}, false, "ESPIA");
  Hasta([] { return DistanciaA(Quien("OTTO"), 400, 300) < 3; });
  Ordena(DEJA_DE_DISTRAER, {}, false, "ESPIA");
  HastaQueHaga(Guardia);

  Ordena(DESENFUNDA_PISTOLA, {}, false, "ESPIA");
  Hasta([] { return Quien("ESPIA").GetBando() == Bando::Aliado; });
  EXPECT_TRUE(Quien("ESPIA").marcas & kMarcaIntruso);
}

TEST_F(Escondites, UniformsStackAndWearOutOneAtATimeOnAnybodyElse) {
  ASSERT_TRUE(Empieza(Agente("BREVANE", 100, 300, "MACRO UNIFORME_OFICIAL ENDMACRO") +
                      "MACRO UNIFORME_OFICIAL TOKEN OTRO ESC YARD X 120 Y 300 ENDMACRO"));
  ASSERT_TRUE(Quien().RecogeObjeto(Quien("OTRO")));
  DatosTraje& datos = *Quien("UNIFORME").Datos<DatosTraje>();
  EXPECT_EQ(Quien("UNIFORME").GetComportamiento()->TextoContador(), "\t9992/5      200");
  Ordena(USA_DISFRAZ_OFICIAL);
  datos.retales = 1502;
  Corre(3);
  EXPECT_TRUE(Quien().estado & Bicho::kCamuflado);
  EXPECT_EQ(datos.unidades, 1);
  datos.retales = 2;
  Corre(4);
  EXPECT_FALSE(Quien().estado & Bicho::kCamuflado);
  EXPECT_FALSE(Quien().TieneObjetoDeTipo(TipoBicho::TRAJEGENERICO));
}

TEST_F(Escondites, InADuelWhoIsOnGuardShootsAtTheOtherSide) {
  std::string rival = Agente("ESPIA", 100, 300, "MACRO PISTOLA TOKEN PISTOLA2 ENDMACRO");
  rival.replace(rival.find("ALIADO"), 6, "ALEMAN .MICUADRICULA [ .DIMCUADX 4 .DIMCUADY 4 .GFXCUAD CUADRIC ]");
  ASSERT_TRUE(Arranca(".BICHOS ( " + Agente("BREVANE", 250, 300, "MACRO PISTOLA ENDMACRO") + rival +
                      " ) .INTENDENCIA [ .LOCAL [ .MISION VERSUS ] ]"));
  for (const auto& [quien, aQuien] : {std::pair("ESPIA", "BREVANE"), std::pair("BREVANE", "ESPIA")}) {
    SCOPED_TRACE(quien);
    Ordena(VIGILA_ZONA, operandos::Punto{Quien(aQuien).GetLugar()}, false, quien);
    Hasta([&] { return Quien(aQuien).vida < Quien(aQuien).vidaMaxima; });
    Ordena(DESAPOSTATE, {}, false, quien);
  }
}

TEST_F(Escondites, AMirrorBlindsAGuardForAWhile) {
  ASSERT_TRUE(Empieza(Agente("BREVANE", 100, 300, "[ .TOKEN MIRROR .COMPORTAMIENTO ( ComporEspejo [ ] ) ]") +
                      Soldado("OTTO", 300, 300, 0)));
  Sobre(DESLUMBRA_BICHO, "OTTO");
  HastaQueHaga(Deslumbrado);
  EXPECT_NEAR(HastaQueHaga(Guardia), 100, 1);
}

TEST_F(Escondites, AWindowIsLeantOutOfGuardedFromAndGoneThrough) {
  ASSERT_TRUE(
      Empieza(Agente("BREVANE", 400, 300, "MACRO PISTOLA ENDMACRO") + Soldado("OTTO", 620, 300, 0) +
              "[ .TOKEN WINDOW .POS [ .ESC YARD .XYZ ( 478 300 0 ) ] .ANGULO 180 .LISTAS ( SELE ) "
              ".COMPORTAMIENTO ( ComporVentana [ .POS [ .ESC YARD .XYZ ( 522 300 30 ) ] .MIRA 1 .PASA 1 "
              ".COLARSE 1 .CLONAR 1 .MARCO_VENTANA [ .MARCO_P1 ( 500 285 20 ) .MARCO_P2 ( 500 315 20 ) "
              ".ALTURA_MARCO 30 ] ] ) ]"));
  const auto ocupada = [] { return GetTransferDeBicho(&Quien("WINDOW"))->EstaOcupado(); };
  Sobre(VIGILA_EN_VENTANA, "WINDOW");
  Hasta([] { return Quien().estado & Bicho::kApostado; });
  CompruebaGrabacion(5);
  Hasta([] { return Quien("OTTO").vida < Quien("OTTO").vidaMaxima; });
  Mata("OTTO");
  Ordena(DESAPOSTATE);
  EXPECT_FALSE(ocupada());

  Sobre(ASOMATE_A_TRANSFER, "WINDOW");
  Hasta([] { return Quien().personaje->transferAsomado != nullptr; });
  EXPECT_TRUE(ocupada());
  Sobre(CUELATE_POR_TRANSFER_ASOMADO, "WINDOW");
  Hasta([] { return Quien().GetPosicion().x > 510; });
}

TEST_F(Escondites, ARightCallThatIsAnsweredSendsTheOtherAway) {
  const std::string linea = Agente("BREVANE", 100, 100) + Cosa("CLERK", 800, 100) +
                            Enser("HERE", 150, 100, "ComporTelefono [ .TOKEN_HERMANO THERE ]") +
                            Enser("THERE", 820, 100, "ComporTelefono [ .TOKEN_BICHO_AL_QUE_LLAMAN CLERK ]");
  const auto suena = [] { return Quien("THERE").Datos<DatosTelefono>()->sonandoAhora; };
  ASSERT_TRUE(Empieza(linea));
  Sobre(USA_TELEFONO, "HERE");
  const int ticks = Hasta(suena);

  // The second click of a double one may find him with the receiver in his hand: it is the same call.
  ASSERT_TRUE(Empieza(linea));
  const Buzon& buzon = PonBuzon("CLERK");
  Sobre(USA_TELEFONO, "HERE");
  Corre(ticks - 1);
  Sobre(USA_TELEFONO, "HERE", "BREVANE", true);
  Corre(1);
  EXPECT_TRUE(suena());
  EXPECT_NEAR(Hasta([&] { return !buzon.codigos.empty(); }), 50, 1);
  const Llamada respuesta{Quien("CLERK"), false};
  Quien("THERE").Mensaje(M::TELEFONO_USA, respuesta);
  HastaQueAcabe();
  EXPECT_EQ(buzon.codigos, (std::vector{M::TELEFONO_COGE, M::TELEFONO_MANDA_A}));
  EXPECT_TRUE(Quien("HERE").clasesUso & Quien("THERE").clasesUso & kUsoTelefono);
}

TEST_F(Escondites, SteamKillsOnlyWhileItBlowsAndRoutesLearnOfIt) {
  ASSERT_TRUE(Empieza(Agente("BREVANE", 100, 100) + Enser("VENT", 300, 700, "ComporVapor [ ]")));
  const auto evitado = [] { return Quien("VENT").GetSector()->Es(Sector::kEvitado); };
  Quien("VENT").Mensaje(M::ATROPELLADO, Quien());
  Quien("VENT").Mensaje(M::ENCENDER);
  EXPECT_EQ(Hasta(evitado), 1 + 5 + 50);
  EXPECT_FALSE(Quien().estado & Bicho::kFueraDeJuego);
  Quien("VENT").Mensaje(M::ATROPELLADO, Quien());
  EXPECT_EQ(Hasta([&] { return !evitado(); }), 100 + 5);
  EXPECT_TRUE(Quien().estado & Bicho::kFueraDeJuego);
}

TEST_F(Escondites, ASearchlightSweepsToAndFroAndLeavesItsRouteForWhomItIsShown) {
  ASSERT_TRUE(Empieza(
      Agente("BREVANE", 200, 400) +
      Enser(
          "LAMP", 200, 50,
          "ComporBombillaMovil [ .VELOCIDAD 5 .VELOCIDADZ 1 .NUM_TICKS_FRENADA 10 .KEYS [ .ESCENARIO YARD "
          ".NODOS ( [ .ID 2 .POS ( 200 200 0 ) ] [ .ID 1 .POS ( 100 200 0 ) ] [ .ID 3 .POS ( 300 200 0 ) ] ) "
          ".ARISTAS ( [ .ID 1 .NODO0 3 .NODO1 2 .R1 ( -100 0 ) .R4 ( -100 0 ) ] "
          "[ .ID 2 .NODO0 1 .NODO1 2 .R1 ( 100 0 ) .R4 ( 100 0 ) ] ) ] ]")));
  const auto mira = [] {
    return static_cast<ComporBombillaMovil*>(Quien("LAMP").GetComportamiento())->GetMira();
  };
  EXPECT_EQ(mira().x, 100);
  EXPECT_NEAR(Hasta([&] { return mira().x > 298; }), 50, 6);
  CompruebaGrabacion(5);
  Hasta([&] { return mira().x < 102; });

  const ReferenciaPosicionBicho visto = Blanco::De(Quien()).Referencia();
  Quien("LAMP").Mensaje(M::FOCO_APUNTA, visto);
  Hasta([&] { return mira().y > 380; });
  Quien("LAMP").Mensaje(M::FOCO_OLVIDA);
  EXPECT_GT(Hasta([&] { return mira().y == 200; }), 50);

  // By day, too, it loses whom it has once had.
  Quien("LAMP").Mensaje(M::FOCO_APUNTA, visto);
  Hasta([&] { return mira().y > 380; });
  Quien().PonPosicion(En(300, 400), 0);
  Hasta([&] { return mira().y == 200; });
}

TEST_F(Escondites, ARampCarriesWhoStandsOnItAndChangesWhereTheGroundLeads) {
  EscritorSEC patio("YARD");
  EscritorSEC::Suelo rampa = Losa(200, 0, 300, 100);
  rampa.opciones &= ~Sector::kPlano;
  rampa.a = 0.5f, rampa.c = -100;
  for (const auto& losa : {Losa(0, 0, 100, 100), Losa(100, 0, 200, 100), rampa, Losa(300, 0, 400, 100, 50)})
    patio.Anade(losa);
  Pon("DATA/MISIONES/YARD/YARD.SEC", patio.Bytes());
  ASSERT_TRUE(Empieza(
      Peaton("MAN", 250, 50) + Cosa("ROPE", 250, 50, ".COMPORTAMIENTO ( ComporEscala [ .PORTATIL 1 ] )") +
      Enser("RAMP", 350, 50,
            "ComporRampa [ .EMPIEZA_BAJADA 1 .POS_DEBAJO [ .XYZ ( 50 50 1 ) ] "
            ".POS_CONEXION [ .XYZ ( 150 50 1 ) ] .POS_ENCIMA [ .ESC YARD .XYZ ( 250 50 60 ) ] "
            ".POS_PLATAFORMA [ .XYZ ( 350 50 60 ) ] .TAPA ( ( 0 0 0 ) ( 0 9 0 ) ( 9 9 0 ) ) ]")));
  const auto seSube = [] { return En(150, 50).sector->EsVecino(*En(250, 50).sector); };
  EXPECT_TRUE(seSube());
  EXPECT_FALSE(En(50, 50).sector->Es(Sector::kTransitable));
  Quien("RAMP").Mensaje(M::APAGAR);
  CompruebaGrabacion(30);
  EXPECT_NEAR(Quien("MAN").GetPosicion().z, 37.5f, 0.01f);
  Corre(30);
  for (const char* token : {"MAN", "ROPE"}) EXPECT_NEAR(Quien(token).GetPosicion().z, 50, 0.01f) << token;
  EXPECT_FALSE(seSube());
  EXPECT_TRUE(En(50, 50).sector->Es(Sector::kTransitable));
}

TEST_F(Escondites, TheCageOnTheBottomShowsItsPrisonerAndLetsHimGo) {
  ASSERT_TRUE(Empieza(Enser("CAGE", 100, 100, "ComporJaulaBambuAcuatica [ .POSSALIDA ( 120 100 0 ) ]",
                            ".CONTENEDOR 1 .BICHOS ( " + Peaton("MAN", 0, 0) + " )")));
  CompruebaGrabacion(3);
  EXPECT_EQ(Quien("MAN").GetPortador(), &Quien("CAGE"));
  EXPECT_TRUE(Quien("MAN").EsVisible());
  EXPECT_LT(DistanciaA(Quien("MAN"), 120, 100), 0.01f);
  Quien("CAGE").Mensaje(M::LIBERA_PRISIONERO);
  Corre(2);
  EXPECT_FALSE(Quien("MAN").GetPortador());
  EXPECT_LT(DistanciaA(Quien("MAN"), 120, 100), 0.01f);
}

TEST_F(Escondites, WhoIsDugIntoSoftGroundIsNoIntruderUntilHeMoves) {
  ASSERT_TRUE(Empieza(Agente("BREVANE", 100, 100)));
  En(150, 100).sector->opciones |= Sector::kEnterrable;
  Ordena(ENTIERRATE, operandos::Punto{En(150, 100)});
  Hasta([] { return !(Quien().marcas & kMarcaIntruso); });
  EXPECT_LT(DistanciaA(Quien(), 150, 100), 3);
  Ordena(VETE_A_PUNTO, operandos::Punto{En(200, 100)});
  Corre(2);
  EXPECT_TRUE(Quien().marcas & kMarcaIntruso);
}

TEST_F(Escondites, ACageFallsEverFasterAndARaftStopsRightAtItsEnd) {
  ASSERT_TRUE(Empieza(
      "[ .TOKEN CAGE .POS [ .ESC YARD .XYZ ( 100 100 50 ) ] .FLOTANDO 1 .LISTAS ( EJEC ) "
      ".COMPORTAMIENTO ( ComporCarcelBambu [ ] ) ] " +
      Enser("RAFT", 0, 0,
            "ComporSpriteConRuta [ .POSINI ( 10 700 0 ) .POSEND ( 20 700 0 ) .VELOCIDAD 3 .ANI GOTA.AN2 "
            ".ALTURA 2 .VERTICES ( ( 0 0 ) ( 0 9 ) ( 9 9 ) ) ]")));
  Quien("CAGE").Mensaje(M::IMPACTO_NOTIFICADO);
  Quien("RAFT").Mensaje(M::ENCENDER);
  Corre(3);
  EXPECT_NEAR(Quien("CAGE").GetPosicion().z, 50 - 0.035f - 0.105f - 0.21f, 0.001f);
  CompruebaGrabacion(30);
  EXPECT_EQ(Quien("RAFT").GetPosicion().x, 20);
  EXPECT_EQ(static_cast<ComporCarcelBambu*>(Quien("CAGE").GetComportamiento())->GetEstado(),
            ComporCarcelBambu::Estado::HundiendoseArriba);
}

TEST_F(Escondites, ACageSinksThroughTheDepthsFromTheirSurface) {
  ASSERT_TRUE(Partida::Arranca({"PRESA", "IS"}));
  Corre(1);
  PosicionMundo lugar = En(470, 500);
  lugar.punto.z = 30;
  Bicho* const jaula = CreaBichoDeTexto("CAGE", ".LISTAS ( EJEC ) .COMPORTAMIENTO ( ComporCarcelBambu [ ] )",
                                        Quien("RATERO"), lugar);
  ASSERT_TRUE(jaula);
  jaula->Mensaje(M::IMPACTO_NOTIFICADO);
  Hasta([&] { return jaula->GetEscenario() == 1; });
  const auto& conducta = static_cast<const ComporCarcelBambu&>(*jaula->GetComportamiento());
  EXPECT_GT(Hasta([&] { return conducta.GetEstado() == ComporCarcelBambu::Estado::Parada; }), 100);
}

TEST_F(Escondites, ACageSetsItsPrisonersFreeBesideEachOtherButNoneOnARock) {
  for (const bool conRoca : {false, true}) {
    EscritorSEC lecho("YARD");
    EscritorSEC::Suelo roca = Losa(110, 0, 300, 300);
    if (conRoca) roca.suelo = TipoSuelo::Nieve;
    for (const auto& losa : {Losa(0, 0, 110, 300), roca}) lecho.Anade(losa);
    Pon("DATA/MISIONES/YARD/YARD.SEC", lecho.Bytes());
    ASSERT_TRUE(Empieza(
        "[ .TOKEN CAGE .POS [ .ESC YARD .XYZ ( 50 50 5 ) ] .LISTAS ( EJEC ) .CONTENEDOR 1 .BICHOS ( " +
        Peaton("P1", 0, 0) + Peaton("P2", 0, 0) +
        " ) .COMPORTAMIENTO ( ComporCarcelBambu [ .POS_SAL [ .XYZ ( 100 100 0 ) ] ] ) ]"));
    Quien("CAGE").Mensaje(M::IMPACTO_NOTIFICADO);
    const auto& jaula = static_cast<ComporCarcelBambu&>(*Quien("CAGE").GetComportamiento());
    Hasta([&] { return jaula.GetEstado() == ComporCarcelBambu::Estado::Parada; });
    Quien("CAGE").Mensaje(M::ACTUA_SOBRE);
    EXPECT_LT(DistanciaA(Quien("P1"), conRoca ? 100 : 117, 100), 1);
    EXPECT_LT(DistanciaA(Quien("P2"), 100, 128), 1);
  }
}

TEST_F(Escondites, WhoIsCarriedByARaftGetsWhereHeIsSentAndOneThatStaysHidesHim) {
  EscritorSEC patio("YARD", {"RAFT"});
  EscritorSEC::Suelo balsa = Losa(200, 0, 260, 100);
  balsa.zonas = {0};
  for (const auto& losa : {Losa(0, 0, 200, 100), balsa, Losa(260, 0, 1000, 100)}) patio.Anade(losa);
  Pon("DATA/MISIONES/YARD/YARD.SEC", patio.Bytes());
  const auto conBalsa = [](const std::string& claves, const std::string& velocidad = "3") {
    return Agente("BREVANE", 230, 50) +
           Enser("RAFT", 230, 50,
                 "ComporSpriteConRuta [ .POSINI ( 230 50 0 ) .POSEND ( 500 50 0 ) .ZONA_MOVIBLE RAFT "
                 ".ANI GOTA.AN2 .ALTURA 2 .VERTICES ( ( 0 0 ) ( 0 9 ) ( 9 9 ) ) .VELOCIDAD " +
                     velocidad + claves + " ]");
  };
  ASSERT_TRUE(Empieza(conBalsa("")));
  Quien("RAFT").Mensaje(M::ENCENDER);
  Corre(30);
  VeA(600, 50);
  Corre(40);
  EXPECT_LT(DistanciaA(Quien(), Quien("RAFT").GetPosicion().x, 50), 5) << "he stays on it while it moves";
  HastaQueAcabe();
  EXPECT_LT(DistanciaA(Quien(), 600, 50), 5);

  ASSERT_TRUE(Empieza(conBalsa("")));
  Quien("RAFT").Mensaje(M::ENCENDER);
  EnviaImpacto(Quien(), {Impacto(TipoImpacto::Mortal)});
  Corre(60);
  const auto yace = PeatonDe(Quien())->GetEstadoPeaton();
  Corre(60);
  ASSERT_EQ(Quien("RAFT").GetPosicion().x, 500);
  EXPECT_LT(DistanciaA(Quien(), 500, 50), 5);
  EXPECT_EQ(PeatonDe(Quien())->GetEstadoPeaton(), yace) << "the dead don't get up where they are set down";

  ASSERT_TRUE(Empieza(conBalsa("", "0")));
  Quien("RAFT").Mensaje(M::ENCENDER);
  Corre(2);
  VeA(600, 50);
  HastaQueAcabe();
  EXPECT_LT(DistanciaA(Quien(), 600, 50), 5) << "one without a speed holds nobody";

  ASSERT_TRUE(Empieza(conBalsa(" .CON_RUTA 0 .PETA_BICHOS_ENCIMA_AL_MOVERSE 1")));
  Quien("RAFT").Mensaje(M::ENCENDER);
  EXPECT_FALSE(Quien().EsVisible());
}

}  // namespace
