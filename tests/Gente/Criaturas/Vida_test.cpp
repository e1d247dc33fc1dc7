// How people live and die in the middle of what they do, in the sample's missions.
#include <fstream>

#include "Cosas/Armas/ArmasMundo.h"
#include "Cuerpo/Animadores/ModeloArticulado.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Gente/Soldados/EntornoSoldados.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/DummyBicho.h"

class Vida : public EntornoSoldados {
 protected:
  using Cambios = std::vector<std::pair<std::string, std::string>>;

  // One of the sample's missions, with these changes to its text.
  bool Juega(const std::string& nombre, const Cambios& cambios = {}) {
    Partida::Termina();
    const std::string fichero = "DATA/MISIONES/IS/" + nombre + ".MIS";
    std::string texto;
    std::getline(std::ifstream(CarpetaMuestra() + fichero), texto, '\0');
    for (const auto& [antes, despues] : cambios) texto.replace(texto.find(antes), antes.size(), despues);
    std::ofstream(carpeta / fichero) << texto;
    return Partida::Arranca({nombre, "IS"});
  }
};

TEST_F(Vida, ADuelIsEvenOnEveryLevel) {
  notacion.dificultad = [] { return static_cast<int>(DificultadActual()); };
  for (const Dificultad nivel : {Dificultad::Facil, Dificultad::Normal, Dificultad::Dificil}) {
    SetDificultadActual(nivel);
    ASSERT_TRUE(Juega("DUELO"));
    EXPECT_EQ(Quien("BREVANE").vida, Quien("ESPIA").vida);
  }
}

TEST_F(Vida, WhoIsKilledInTheAirLiesFlatWhereHeLands) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0)));
  Bicho& otto = Quien("OTTO");
  ASSERT_TRUE(PeatonDe(otto)->AtraviesaTransfer({{300, 300, 150}, En(300, 300).sector}, 0, true, 0));
  Corre(2);
  EnviaImpacto(otto, {Impacto(TipoImpacto::Mortal)});
  Hasta([&] { return otto.estado & Bicho::kMuerto; });
  Corre(100);
  EXPECT_EQ(otto.GetPosicion().z, 0);
  EXPECT_EQ(otto.forma->altura, 10);
}

TEST_F(Vida, NobodySavesADuelWhileTheLoserFalls) {
  ASSERT_TRUE(Juega("DUELO"));
  Corre(3);
  const FinMision& fin = mundo->Reglas().finMision;
  EXPECT_FALSE(fin.NoValeGuardar());
  EnviaImpacto(Quien("ESPIA"), {Impacto(TipoImpacto::Mortal)});
  Corre(2);
  EXPECT_FALSE(Quien("ESPIA").estado & Bicho::kMuerto);
  EXPECT_TRUE(fin.NoValeGuardar());
}

// By what they do: how to get them there, in so many ticks, and where the fall ends.
TEST_F(Vida, WhoIsKilledOnTheWayUpFallsThereAndThen) {
  struct Caso {
    const char* mision;
    VerboOrden verbo;
    const char* objeto;
    Vector3 desde;
    EstadoFisico subiendo;
  };
  for (const Caso& c :
       {Caso{"TORRE", VerboOrden::USA_POSTE_CON_CABLE, "POSTE1", {230, 110, 0}, EstadoFisico::Trepando},
        Caso{"ALMACEN", VerboOrden::USA_ESCALA, "ESCALA", {200, 110, 0}, EstadoFisico::Escalando}}) {
    SCOPED_TRACE(c.mision);
    ASSERT_TRUE(Juega(c.mision));
    Corre(3);
    const Escenario& suelo = *mundo->GetEscenario(Quien(c.objeto).GetEscenario());
    Quien().MueveA({c.desde, suelo.GetSectorEnPunto(EnPlanta(c.desde))}, 0);
    Ordena(c.verbo, operandos::Objetivo{&Quien(c.objeto)});
    Hasta([&] { return Quien().estadoFisico == c.subiendo && Quien().GetPosicion().z > 10; });
    const float altura = Quien().GetPosicion().z;
    EnviaImpacto(Quien(), {Impacto(TipoImpacto::Mortal)});
    for (int i = 0; i < 40; ++i) {
      Corre(1);
      EXPECT_LE(Quien().GetPosicion().z, altura + 3);
    }
    EXPECT_TRUE(Quien().estado & Bicho::kMuerto);
    EXPECT_LT(Quien().GetPosicion().z, 2);
  }
}

// By the ladder, the hook's rope and the wall itself.
TEST_F(Vida, WhoIsKilledAsHeGetsOffAtTheTopFallsToo) {
  const auto subeAlAlmacen = [this] {
    ASSERT_TRUE(Juega("ALMACEN"));
    Corre(3);
    const Escenario& suelo = *mundo->GetEscenario(Quien("ESCALA").GetEscenario());
    Quien().MueveA({{200, 110, 0}, suelo.GetSectorEnPunto({200, 110})}, 0);
    Ordena(VerboOrden::USA_ESCALA, operandos::Objetivo{&Quien("ESCALA")});
  };
  const auto subeLaTorre = [this](bool gancho) {
    ASSERT_TRUE(Juega("TORRE"));
    Corre(3);
    if (gancho) {
      Sector* const sector = mundo->GetEscenario(0)->GetSectorEnPunto({200, 280});
      Ordena(VerboOrden::CUELGA_GARFIO_DE_PARED,
             operandos::Borde{{{200, 299, 0}, sector}, sector->SalidaRayo({200, 280}, {0, 1}).borde});
      HastaQueAcabe();
      Ordena(VerboOrden::USA_GARFIO, operandos::Objetivo{&Quien("GARFIO")});
    } else {
      Ordena(VerboOrden::TREPA_PARED, operandos::Trepa{En(200, 320), En(200, 290), 1});
      Hasta([] {
        return Quien().estadoFisico == EstadoFisico::EnFachada &&
               Quien().motor->GetEstado() != EstadoMotor::EnMarcha;
      });
      Ordena(VerboOrden::SUBE_POR_PARED);
    }
  };
  const std::function<void()> kSubidas[] = {subeAlAlmacen, [&] { subeLaTorre(true); },
                                            [&] { subeLaTorre(false); }};
  for (const auto& sube : kSubidas)
    for (const auto& [tick, golpe] :
         {std::pair{1, TipoImpacto::Mortal}, {12, TipoImpacto::Fuego}, {20, TipoImpacto::Mortal}}) {
      SCOPED_TRACE(testing::Message() << &sube - kSubidas << ", tick " << tick);
      sube();
      const auto colgado = [] { return Quien().estadoFisico != EstadoFisico::Andando; };
      Hasta([&] { return colgado() && Quien().GetPosicion().z > 15; });
      Hasta([&] { return !colgado(); });
      Corre(tick);
      const float altura = Quien().GetPosicion().z;
      EnviaImpacto(Quien(), {Impacto(golpe)});
      for (int i = 0; i < 80; ++i) {
        Corre(1);
        EXPECT_LE(Quien().GetPosicion().z, altura + 3);
      }
      EXPECT_TRUE(Quien().estado & Bicho::kMuerto);
      EXPECT_LT(Quien().GetPosicion().z, 2);
    }
}

// On its rungs, and getting off at its top.
TEST_F(Vida, ASoldierWhoIsStoppedOnALadderLetsGo) {
  for (const auto& [altura, dano] : {std::pair{10.0f, 20}, {10.0f, 1000}, {45.0f, 20}, {45.0f, 1000}}) {
    SCOPED_TRACE(testing::Message() << altura << ", " << dano);
    ASSERT_TRUE(Juega("ALMACEN", {{"[ .TOKEN ESCALA", Soldado("OTTO", 200, 110, 0) + "[ .TOKEN ESCALA"},
                                  {"ESC YARD", "ESC ALMACEN"}}));
    Corre(3);
    const Escenario& suelo = *mundo->GetEscenario(Quien("OTTO").GetEscenario());
    ASSERT_TRUE(Aleman().movimiento.IrAPos(
        {{220, 190, 67}, suelo.GetSectorEnPunto({220, 190})},
        {{.movilidad = Movilidad::Aleman, .flags = FL_USA_ESCALAS, .velocidad = 3}}));
    Hasta([&] { return Quien("OTTO").GetPosicion().z > altura; });
    Impacto impacto(TipoImpacto::Pistola);
    impacto.cantidad = dano;
    EnviaImpacto(Quien("OTTO"), {impacto});
    Corre(40);
    EXPECT_LT(Quien("OTTO").GetPosicion().z, 2);
    EXPECT_EQ(Aleman().muerte.GetTipoMuerte(), TipoMuerte::EnEscala);
    EXPECT_EQ(Quien("OTTO").estado & Bicho::kMuerto, dano > 100 ? Bicho::kMuerto : 0u);
  }
}

TEST_F(Vida, WhoeverIsKilledInASeatLeavesIt) {
  for (const TipoImpacto tipo : {TipoImpacto::Explosion, TipoImpacto::Degollado, TipoImpacto::Fuego}) {
    ASSERT_TRUE(Juega("ESPIA"));
    Corre(3);
    Bicho& silla = *Quien("GUARDIA").GetTransporte();
    EnviaImpacto(Quien("GUARDIA"), {Impacto(tipo)});
    Corre(40);
    EXPECT_TRUE(Quien("GUARDIA").estado & Bicho::kMuerto);
    EXPECT_FALSE(Quien("GUARDIA").GetTransporte());
    EXPECT_EQ(silla.habitaculo->NumPasajeros(), 0);
  }
}

TEST_F(Vida, OnTheEasyDifficultyADiverComesUpDeadWhateverKilledHim) {
  SetDificultadActual(Dificultad::Facil);
  for (const bool conBomba : {false, true}) {
    ASSERT_TRUE(Juega("PRESA"));
    Bicho& osk = Quien("LANCHERO");
    osk.MueveA(En(290, 450), 0);
    Corre(2);
    Ordena(VerboOrden::NADA_A_PUNTO, operandos::Punto{En(350, 460)}, false, "LANCHERO");
    HastaQueAcabe("LANCHERO");
    Ordena(VerboOrden::SUMERGETE, {}, false, "LANCHERO");
    HastaQueAcabe("LANCHERO");
    ASSERT_EQ(osk.estadoFisico, EstadoFisico::Buceando);
    if (conBomba)
      mundo->Armas().CreaExplosion(osk.GetLugar(), TipoExplosion::Bomba, nullptr);
    else
      EnviaImpacto(osk, {Impacto(TipoImpacto::Mortal)});
    Hasta([&] { return osk.estado & Bicho::kMuerto; });
    Corre(50);
    EXPECT_EQ(osk.GetEscenario(), 0) << conBomba;
  }
}

TEST_F(Vida, ADogThatIsShotInItsSleepIsSeenToBeDead) {
  ASSERT_TRUE(Juega("MUELLE"));
  Corre(20);
  EnviaImpacto(Quien("PERRO"), {Impacto(TipoImpacto::Mortal)});
  Corre(100);
  EXPECT_EQ(Animacion("PERRO"), "MUERTO_QUIETO");
}

TEST_F(Vida, AStrawManIsThrownDownByABlast) {
  ASSERT_TRUE(Juega("TIRO"));
  Corre(3);
  mundo->Armas().CreaExplosion(Quien("PELELE1").GetLugar(), TipoExplosion::Granada, nullptr);
  Corre(100);
  EXPECT_TRUE(Animacion("PELELE1").starts_with("MUERTO"));
}

TEST_F(Vida, ABlastEndsTheRunOfWhoBurns) {
  ASSERT_TRUE(Empieza(Soldado("OTTO", 300, 300, 0)));
  Corre(3);
  EnviaImpacto(Quien("OTTO"), {Impacto(TipoImpacto::Fuego)});
  Corre(10);
  mundo->Armas().CreaExplosion(Quien("OTTO").GetLugar(), TipoExplosion::Granada, nullptr);
  Corre(60);
  EXPECT_TRUE(Quien("OTTO").estado & Bicho::kMuerto);
  EXPECT_TRUE(Quien("OTTO").estado & Bicho::kQuemado);
}

TEST_F(Vida, ARouteThroughWaterLeadsOutOfItAgain) {
  EscritorSEC lago("YARD");
  const auto franja = [&](float x0, float x1, TipoSuelo suelo) {
    EscritorSEC::Suelo losa = Losa(x0, 0, x1, 400);
    losa.suelo = suelo;
    lago.Anade(losa);
  };
  franja(0, 200, TipoSuelo::Tierra);
  franja(200, 250, TipoSuelo::Orilla);
  franja(250, 450, TipoSuelo::Agua);
  franja(450, 500, TipoSuelo::Orilla);
  franja(500, 700, TipoSuelo::Tierra);
  Pon("DATA/MISIONES/YARD/YARD.SEC", lago.Bytes());
  ASSERT_TRUE(Empieza(Soldado("OTTO", 100, 100, 0,
                              "NO_ESCANEAR 1 RUTAS ( [ .NOMBRE R .TIPO LOOP .ESCALAS ( "
                              "( IR_A_PUNTO [ .ESC YARD .XYZ ( 350 200 0 ) ] ) "
                              "( IR_A_PUNTO [ .ESC YARD .XYZ ( 600 200 0 ) ] ) "
                              "( IR_A_PUNTO [ .ESC YARD .XYZ ( 350 100 0 ) ] ) "
                              "( IR_A_PUNTO [ .ESC YARD .XYZ ( 100 100 0 ) ] ) ) ] )")));
  for (const float x : {350, 600, 350, 100})
    Hasta([&] { return std::abs(Quien("OTTO").GetPosicion().x - x) < 5; });
}

// By what befalls the one who has it.
TEST_F(Vida, AWindowIsFreeForTheNextAlly) {
  const auto apuesta = [](std::string_view quien) {
    Ordena(VerboOrden::VIGILA_EN_VENTANA, operandos::Objetivo{&Quien("VENTANA")}, false, quien);
    Hasta([quien] { return Quien(quien).estadoFisico == EstadoFisico::VentanaAbajo; });
  };
  for (const bool muere : {true, false}) {
    ASSERT_TRUE(Juega("TORRE", {{"[ .TOKEN POSTE1",
                                 "MACRO ALIADO TOKEN JOE ESC DESVAN X 165 Y 385 ENDMACRO "
                                 "MACRO ALIADO TOKEN JIM ESC DESVAN X 175 Y 345 ENDMACRO [ .TOKEN POSTE1"}}));
    Corre(3);
    apuesta("JOE");
    if (muere) {
      EnviaImpacto(Quien("JOE"), {Impacto(TipoImpacto::Mortal)});
      Hasta([] { return Quien("JOE").estado & Bicho::kMuerto; });
    } else {
      Quien("JOE").Mensaje(CodigoMensaje::EMPUJAR);
      Hasta([] { return Quien("JOE").estadoFisico == EstadoFisico::Andando; });
    }
    apuesta("JIM");
  }
}

TEST_F(Vida, FromAWindowACrowdReachesAsFarAsFromElsewhere) {
  Pon("DATA/PARAMETRICA/CHUSMA.DAT",
      "[ .TIPOS_VISTA ( [ .NOMBRE KEEN ] ) .TIPOS_ARMA ( [ .NOMBRE GUN .SHOOT FUSIL .ALCANCE_MAX 140 ] ) "
      ".TIPOS_CHUSMA ( [ .NOMBRE REBEL .VISTA KEEN .ARMA GUN ] ) ]");
  std::string aliado = Lee("DATA/MACROS/ALIADO.MAC");
  aliado.insert(aliado.find(".DISPARADOR"), ".PARAMETRICO 1 .TIPO_CHUSMA_PARAMETRICO REBEL ");
  Pon("DATA/MACROS/ALIADO.MAC", aliado);
  ASSERT_TRUE(Juega("TORRE", {{"[ .TOKEN POSTE1",
                               "MACRO ALIADO TOKEN JOE ESC DESVAN X 165 Y 385 ENDMACRO MACRO SOLDADO TOKEN "
                               "OTTO X 140 Y 190 ANGULO 270 ENDMACRO [ .TOKEN POSTE1"}}));
  Corre(3);
  Ordena(VerboOrden::VIGILA_EN_VENTANA, operandos::Objetivo{&Quien("VENTANA")}, false, "JOE");
  Hasta([] { return Quien("OTTO").vida < Quien("OTTO").vidaMaxima; });
}

TEST_F(Vida, WhoIsKilledAtAWindowFallsWithAStraightTorso) {
  for (const std::string quien : {"ALIADO", "SOLDADO"}) {
    SCOPED_TRACE(quien);
    ASSERT_TRUE(Juega(
        "TORRE",
        {{"[ .TOKEN POSTE1", "MACRO " + quien + " TOKEN JOE ESC DESVAN X 165 Y 385 ENDMACRO [ .TOKEN POSTE1"},
         {".ENTES",
          ".GRUPOS_SCRIPT [ .LISTA_GRUPOS ( [ .NOMBRE G .MIEMBROS ( JOE ) .SCRIPTS ( [ .NOMBRE S "
          ".SIMPLE 0 .ORDENES ( ! SET_EL_VENTANA_ABAJO VENTANA ! ESPERAR_INFINITO ! FIN ) ] ) "
          ".SCRIPT_DE_GRUPO [ .ORDENES ( ! LANZAR_SCRIPT S ) ] ] ) ] .ENTES"}}));
    const auto tuerce = [](const Animador& suyo) { return suyo.GetModelo()->GetArticulacion() != nullptr; };
    Corre(200);
    const Bicho& joe = Quien("JOE");
    ASSERT_TRUE(tuerce(*joe.animador) && tuerce(*joe.dummy->animador));
    EnviaImpacto(Quien("JOE"), {Impacto(TipoImpacto::Mortal)});
    Corre(3);
    EXPECT_FALSE(tuerce(*joe.animador) || tuerce(*joe.dummy->animador));
  }
}

TEST_F(Vida, AFenceIsCrossedByItsLadder) {
  EscritorSEC patio("YARD");
  EscritorSEC::Suelo valla = Losa(490, 0, 500, 1000, 90);
  valla.opciones = Sector::kPlano | Sector::kValla;
  for (const auto& losa : {Losa(0, 0, 490, 1000), valla, Losa(500, 0, 1000, 1000)}) patio.Anade(losa);
  Pon("DATA/MISIONES/YARD/YARD.SEC", patio.Bytes());
  ASSERT_TRUE(Empieza(
      Soldado("OTTO", 300, 100, 0, "OIDO ( ) ALCANCE 1") +
      Peaton("BREVANE", 300, 600,
             ".BANDO ALIADO .COMPORTAMIENTO ( ComporUsuario [ .ACCIONES ( ( AUGoTo [ ] ) ( AUUsarEscala [ ] "
             ") ) ] )") +
      Cosa("ESCALA", 490, 200,
           ".COMPORTAMIENTO ( ComporEscala [ .PUNTOBAJO ( 480 200 1 ) .PUNTOALTO ( 495 200 91 ) ] )")));
  Corre(3);
  Aleman().Empezar(Acercarse, Blanco::En(En(700, 200)));
  Hasta([] { return DistanciaA(Quien("OTTO"), 700, 200) < 5; });
  for (const float x : {512.f, 478.f}) {
    Ordena(VerboOrden::USA_ESCALA, operandos::Objetivo{&Quien("ESCALA")});
    HastaQueAcabe();
    EXPECT_LT(DistanciaA(Quien(), x, 200), 5);
  }
}
