// The two script languages, run by members who do nothing but what the test tells them.
#include <gmock/gmock.h>

#include "Mision/Guiones/ListaGruposScript.h"
#include "Mision/Guiones/ScriptEnCurso.h"
#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/EntornoMundo.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Geometria/PosicionNombrada.h"

namespace {

struct Actor final : Comportamiento {
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override {
    if (codigo == CodigoMensaje::ESTADO_SCRIPT) script.Contesta(parametro);
    if (codigo == CodigoMensaje::FINALIZA_SCRIPT) script.Detiene();
    if (auto* peticion = parametro.Como<PeticionScript>()) script.Lanza(*peticion);
  }
  ScriptEnCurso script;
};

}  // namespace

class Lenguaje : public EntornoMundo {
 protected:
  void SetUp() override {
    for (float x = 100; const char* token : {"A", "B", "C"}) {
      auto bicho = std::make_unique<Bicho>();
      bicho->token = token;
      bicho->PonPosicion({{x, 100, 10}, patio->GetSectorEnPunto({x, 100})}, 0);
      bicho->SetComportamiento(std::make_unique<Actor>());
      Bicho& suyo = mundo->AnadeBicho(std::move(bicho));
      Script(token).SetBicho(suyo);
      x += 100;
    }
    ASSERT_TRUE(
        mundo->Geometria().posiciones.Lee(Lee("( [ .NOMBRE P .POS [ .ESC YARD .XYZ ( 5 5 10 ) ] ] [ .NOMBRE "
                                              "Q .POS [ .ESC YARD .XYZ ( 9 9 10 ) ] ] )")));
  }

  static ScriptEnCurso& Script(std::string_view token = "A") {
    return static_cast<Actor*>(mundo->BuscaBichoPorToken(token)->GetComportamiento())->script;
  }
  static GrupoScript& Grupo() { return *mundo->Grupos().GetGrupo(0); }

  // What reading it reports.
  std::string Compila(const std::string& scripts, const std::string& deGrupo = "! LANZAR_SCRIPT S") {
    for (const char* token : {"A", "B", "C"}) Script(token).Detiene();
    mundo->Grupos() = ListaGruposScript();
    testing::internal::CaptureStderr();
    mundo->Grupos().LeeGrupos(
        Lee("[ .VARIABLES ( TDS_BOOL Visto ) .VAR_EVENTOS ( ( VIST Visto ) ) .LISTA_GRUPOS ( [ .NOMBRE G "
            ".MIEMBROS ( A B NADIE C ) .FLAGS_CONFIGURABLES_EP ( UNO DOS ) .FLAGS_ESTADO_PUBLICO ( "
            "TODOS_MIEMBROS_MUERTOS ) "
            ".SCRIPTS ( " +
            scripts + " ) .SCRIPT_DE_GRUPO [ .ORDENES ( " + deGrupo + " ) ] ] ) ]"),
        false);
    return testing::internal::GetCapturedStderr();
  }
  static std::string Programa(const std::string& ordenes, const std::string& nombre = "S") {
    return "[ .NOMBRE " + nombre +
           " .SIMPLE 0 .FLAGS_GRUPO_CUANDO_MIEMBRO_MUERE ( DOS ) .VARIABLES ( TDS_NUMERO I TDS_NUMERO N "
           "TDS_NUMERO{} L TDS_POSPREDEF{} PS ) .ORDENES ( " +
           ordenes + " ) ] ";
  }
  static void Ticks(int n = 1) {
    while (n-- > 0) mundo->Grupos().Actualiza();
  }
  // The first argument of each order that the member is given, until the script ends.
  static std::string Ordenes() {
    std::string texto;
    for (int i = 0; i < 20 && Script().EnMarcha(); ++i, Script().Continua())
      if (Script().GetTipoOrden() != OrdenScript::FIN) texto += Script().GetArg(0).Imprime() + " ";
    return texto;
  }
  static std::string EnMarcha() {
    std::string quienes;
    for (const char* token : {"A", "B", "C"}) quienes += Script(token).EnMarcha() ? token : "";
    return quienes;
  }
};

TEST_F(Lenguaje, ScriptsGiveTheirOrdersAsTheirControlStructuresSay) {
  const std::pair<const char*, const char*> casos[] = {
      {"junk ! // a note ! esperar_tiempo 1", "1 "},
      {"! : X ! ESPERAR_TIEMPO $I ! IF ( $I < 2 ) ! ADDVAR $I 1 ! GOTO x ! ENDIF", "0 1 2 "},
      {"! IF $I ! IF $N ! ESPERAR_TIEMPO 1 ! ENDIF ! ELSE ! ESPERAR_TIEMPO 2 ! ENDIF ! ESPERAR_TIEMPO 3",
       "2 3 "},
      {"! IF ( ! $I ) GOTO X ENDIF ! ESPERAR_TIEMPO 1 ! : X ! ESPERAR_TIEMPO 2", "2 "},
      {"! FOR $I 1 TO 2 ! FOR $N $I TO 2 ! ESPERAR_TIEMPO $N ! NEXT ! NEXT", "1 2 2 "},
      {"! FOR $I 1 TO 3 ! IRAPOSP P ! NEXT", "P P P "},
      {"! WHILE_DO ( $I != 2 ) ! ADDVAR $I 1 ! ESPERAR_TIEMPO $I ! END_WHILE_DO", "1 2 "},
      {"! SETVAR $I 2 ! DO ! ESPERAR_TIEMPO $I ! ADDVAR $I -1 ! WHILE $I", "2 1 "},
      {"! SETVAR $L ( 4 5 6 ) ! ESPERAR_TIEMPO ( $L { 7 } ) ! ESPERAR_TIEMPO ( $L {{ 7 }} )", "5 6 "},
      {"! SETVAR ( $L { 0 } ) 8 ! SETVAR ( $L { 5 } ) 9 ! ESPERAR_TIEMPO ( %GetLongLista ( $L ) )", "1 "},
      {"! SET_ANGULO 30 ! SET_ANGULO 45 ! SET_ANGULO 270 ! SET_ANGULO 360", "29 45 -90 0 "},
      {"! IF ( ( %GetNumGrupo ( G ) ) == ( %GetNumGrupo ( H ) ) ) ! ESPERAR_TIEMPO 1 ! ENDIF", ""},
      {"! SETVAR $PS ( P Q ) ! ESPERAR_TIEMPO ( %GetNumPosPredefLibreUOcupada ( $PS LIBRE 3 ) )", "1 "},
      {"! DISPARA_MATA $Yo ! DISPARA_MATA ( %GetMiembroMasCercanoAMiembro ( $MiGrupo C ) )", "A C "},
  };
  for (const auto& [ordenes, esperado] : casos) {
    ASSERT_EQ(Compila(Programa(std::string(ordenes) + " ! FIN")), "") << ordenes;
    Ticks();
    EXPECT_EQ(Ordenes(), esperado) << ordenes;
  }
}

TEST_F(Lenguaje, WhatDoesNotCompileIsNamedAndLeavesTheMissionWithoutGroups) {
  const std::pair<const char*, const char*> casos[] = {
      {"! FIN ! VUELA", "script S: order 2, VUELA: there is no such order"},
      {"! ESPERAR_TIEMPO", "too few"},
      {"! // 1 2 3 4 5 6", "too many"},
      {"! SETVAR 5 3", "takes no first argument"},
      {"! ESPERAR_TIEMPO $Yo", "TDS_NUMERO is due, not TDS_MIEMBRO"},
      {"! ESPERAR_TIEMPO $Z", "no variable \"Z\""},
      {"! IRAPOSP P NORMAL TRUE", "CORRIENDO or ANDANDO"},
      {"! IRAPOSP R", "no position \"R\""},
      {"! FOR $I 1 to 2 ! NEXT", "TO is due"},
      {"! IF $I", "no ENDIF"},
      {"! IF $I GOTO X ! FIN ! ELSE ! ENDIF ! : X", "at once"},
      {"! : X ! : x", "two labels"},
      {"! GOTO X", "no label"},
  };
  for (const auto& [ordenes, motivo] : casos) {
    EXPECT_THAT(Compila(Programa(ordenes)), testing::HasSubstr(motivo));
    EXPECT_EQ(mundo->Grupos().GetGrupo(0), nullptr) << ordenes;
  }
  EXPECT_THAT(Compila("[ .NOMBRE S .ORDENES ( ! SETVAR $Visto TRUE ) ]"), testing::HasSubstr("SIMPLE 0"));
  EXPECT_THAT(Compila(Programa("! DISPARA_MATA NADIE")), testing::HasSubstr("nobody is called \"NADIE\""));
  Ticks();
  EXPECT_EQ(EnMarcha(), "");
}

TEST_F(Lenguaje, ScriptsThatNeverWaitAreEnded) {
  Compila(Programa("! ADDVAR $I 1"), "! LANZAR_SCRIPT S ! : X ! GOTO X");
  testing::internal::CaptureStderr();
  Ticks(2);
  EXPECT_THAT(testing::internal::GetCapturedStderr(),
              testing::ContainsRegex("script S: it loops.*\n.*its script loops"));
  EXPECT_EQ(EnMarcha(), "");
}

TEST_F(Lenguaje, AScriptLaunchedOnTopOfAnotherHandsBackToItAlsoAfterALoad) {
  Compila(Programa("! SETVAR $I 7 ! LANZAR_SCRIPT_NOMBRE G T $Yo MANTENER_ANT ! ESPERAR_TIEMPO $I ! FIN") +
          Programa("! ESPERAR_TIEMPO $EsteScript ! FIN", "T"));
  Ticks(2);
  FlujoEscritura guardado;
  Script().Serializa(guardado);
  Script() = ScriptEnCurso();
  FlujoLectura lectura({guardado.Datos().begin(), guardado.Datos().end()});
  Script().Serializa(lectura);
  EXPECT_EQ(Ordenes(), "1 7 ");
}

TEST_F(Lenguaje, AnInterruptedScriptIsTakenUpAfterItsLastNamedPosition) {
  Compila(Programa("! IRAPOSP Q ! ESPERAR_TIEMPO 1 ! ESPERAR_TIEMPO 2 ! FIN"));
  Ticks();
  Script().Continua();
  Script().Continua();
  Script().Interrumpe();
  EXPECT_EQ(Script().GetPosRecontinuar()->nombre, "Q");
  Script().ReanudaEnEtiqueta();
  EXPECT_EQ(Ordenes(), "1 2 ");
}

TEST_F(Lenguaje, CriteriaChooseTheMembers) {
  const std::pair<const char*, const char*> casos[] = {
      {"S", "A"},
      {"S ( CUALQUIERA CANT TODOS )", "AC"},
      {"S ( CUALQUIERA CANT TODOS FLAGS ( INVERTIR ) )", "B"},
      {"S ( BICHO C )", "C"},
      {"S ( MIEMBRO B )", ""},
      {"S ( MIEMBRO B ) [ .USAR_CRISELBI_SCRIPT_SINO 1 ]", "A"},
      {"S ( BICHO_MAS_CERCANO_A_POS ( 240 100 10 YARD ) )", "C"},
      {"S ( MAS_CERCANO_A_MI FLAGS ( O_SINSCRIPT ) )", "A"},
      {"S ! LANZAR_SCRIPT S ( CUALQUIERA FLAGS ( SINSCRIPT ) )", "AC"},
      {"S ( CUALQUIERA CANT 2 ) ! FINALIZAR_SCRIPT ( CON_SCRIPT S )", "C"},
  };
  mundo->BuscaBichoPorToken("B")->estado |= Bicho::kMuerto;
  for (const auto& [criterio, esperado] : casos) {
    ASSERT_EQ(Compila(Programa("! ESPERAR_INFINITO"), std::string("! LANZAR_SCRIPT ") + criterio), "")
        << criterio;
    Ticks();
    EXPECT_EQ(EnMarcha(), esperado) << criterio;
  }
}

TEST_F(Lenguaje, AHandlerBreaksIntoAWaitWhichThenStartsOver) {
  Compila(Programa("! ESPERAR_INFINITO"),
          "! ON_GOSUB H ( EVENTO VIST ) ! ESPERAR_TIEMPO 3 ! LANZAR_SCRIPT S ! FIN ! : H ! ACTIVA_FLAGS ( "
          "UNO ) ! RETURN");
  Ticks(2);
  mundo->Grupos().AlEvento(EventoDe("VIST"));
  EXPECT_TRUE(mundo->Grupos().variables.GetValor(0)->Bool());
  Ticks(2);
  EXPECT_EQ(Grupo().flagsPublicos, 0x1000u);
  Ticks(3);
  EXPECT_EQ(EnMarcha(), "");
  Ticks();
  EXPECT_EQ(EnMarcha(), "A");

  for (const char* token : {"A", "B", "C"}) mundo->BuscaBichoPorToken(token)->estado |= Bicho::kMuerto;
  Script().Detiene();
  Ticks();
  EXPECT_EQ(Grupo().flagsPublicos, 0x3001u);
}
