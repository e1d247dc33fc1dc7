// Items that the mission's rules hear of, or that wait for one of its events.
#include "Cosas/Armas/ArmasMundo.h"
#include "Gente/Equipo/EntornoPersonaje.h"
#include "Mision/Intendencia/ReglasMision.h"

namespace {

class ObjetosMision : public EntornoPersonaje {
 protected:
  static std::string Objeto(std::string_view token, int x, const std::string& comportamiento) {
    return Cosa(token, x, 300, ".LISTAS ( SELE ) .COMPORTAMIENTO ( " + comportamiento + " )");
  }
  void Juega(const std::string& objetos) {
    const std::string personaje = Peaton(
        "BREVANE", 100, 100,
        ".BANDO ALIADO .COMPORTAMIENTO ( ComporUsuario [ .ACCIONES ( ( AUGoTo [ ] ) ( AUCoger [ ] ) ) ] )");
    ASSERT_TRUE(
        Arranca(".BICHOS ( " + personaje + objetos +
                    ") .INTENDENCIA [ .FLAGS ( ALL ) .GESTOR_CHICHINABOS [ .FLAG_TODOS_CONSEGUIDOS ALL ] ]",
                ".COLECCIONARIO [ .PAGINAS ( [ .PIEZAS ( [ ] [ ] ) ] ) ]"));
    Corre(1);
  }
};

}  // namespace

TEST_F(ObjetosMision, PiecesGoIntoTheAlbumAndTheLastRaisesItsFlag) {
  Juega(Objeto("ONE", 100, "ComporChichinabo [ .ID_CHICHINABO 1 ]") +
        Objeto("ZERO", 200, "ComporChichinabo [ ]"));
  for (const char* pieza : {"ONE", "ZERO"}) {
    EXPECT_FALSE(mundo->Reglas().flags.Valor(0));
    Ordena(VerboOrden::COGE_BICHO, operandos::Objetivo{&Quien(pieza)});
    HastaQueAcabe();
    CompruebaGrabacion(2);
    EXPECT_FALSE(mundo->BuscaBichoPorToken(pieza));
    EXPECT_TRUE(mundo->Reglas().chichinabos.Conseguido(1));
  }
  EXPECT_TRUE(mundo->Reglas().flags.Valor(0));
}

TEST_F(ObjetosMision, OnesEventIsAnothersCueAlsoAfterALoad) {
  Juega(Objeto("CHARGE", 100,
               "ComporBombaRetardo [ .EVENTO_QUE_LANZA DONE .EVENTO_QUE_ME_HACE_EXPLOTAR FDMT ]") +
        Objeto("BOX", 400, "ComporCaja [ .EVENTO_SELECCIONABLE DONE ]") +
        Objeto("MINE", 450,
               "ComporMina [ .RADIOINI 0 .RADIOFIN 20 .ALTURA 20 .VELEXPANSION 10 .DURACION 11 "
               ".NUM_BRAZOS 1 .NUM_TROZOS 1 ]"));
  CompruebaGrabacion(2);
  EXPECT_FALSE(Quien("BOX").categorias & SELE);
  Quien("CHARGE").Mensaje(CodigoMensaje::ACTUA_SOBRE, Quien());
  EXPECT_TRUE(Quien("BOX").categorias & SELE);

  Quien("MINE").Mensaje(CodigoMensaje::DESACTIVA_EXPLOSIVO);
  EXPECT_EQ(mundo->Armas().explosiones.size(), 1u);
  Corre(2);
  EXPECT_FALSE(mundo->BuscaBichoPorToken("CHARGE"));
}

TEST_F(ObjetosMision, TheRadiosCodesTellOnceThatSomebodyHasFoundThem) {
  Juega(Cosa("OYENTE", 500, 800) +
        Cosa("CODES", 100, 300,
             ".BICHOENCUAD [ ] .COMPORTAMIENTO ( ComporCodigosRadio [ .EVENTO_CODIGOS CODI ] )"));
  const Buzon& oyente = PonBuzon("OYENTE");
  SuscribeBichoAEvento(EventoDe("CODI"), Quien("OYENTE"));
  for (int vez = 0; vez < 2; ++vez) {
    Ordena(VerboOrden::COGE_BICHO, operandos::Objetivo{&Quien("CODES")});
    HastaQueAcabe();
    EXPECT_EQ(std::ranges::count(oyente.codigos, CodigoMensaje::EVENTO_MISION), 1);
    ASSERT_TRUE(Quien().DejaObjetoEnSuelo(Quien("CODES")));
  }
}

TEST_F(ObjetosMision, TheRadioAnswersItsOperatorOnceHeHasTheCodes) {
  ASSERT_TRUE(Arranca(".INTENDENCIA [ ] .BICHOS ( " + Personaje("BREVANE", 100, 800) +
                      Cosa("OYENTE", 50, 50) + Cosa("RADIO", 150, 50, R"(.COMPORTAMIENTO ( ComporRadio
      [ .EVENTO_VURE VURE .EVENTO_CODIGOS CODI .CONFIG_SONIDOS [ .SONIDOS_INICIALES [ ] .SONIDOS_ANTES_VURE [ ]
        .SONIDOS_ESPERANDO_HUIDA [ ] .SONIDOS_INVASION [ ] ] ] ))") +
                      " )"));
  Corre(1);
  const Buzon& oyente = PonBuzon("OYENTE");
  mundo->Reglas().SuscribeBichoAEvento(EventoDe("VURE"), Quien("OYENTE"));
  const auto avisosTrasUsarla = [&] {
    Quien("RADIO").Mensaje(CodigoMensaje::ACTUA_SOBRE, Quien());
    return std::ranges::count(oyente.codigos, CodigoMensaje::EVENTO_MISION);
  };
  Quien().cautiverio |= Bicho::kMalherido;
  EXPECT_EQ(avisosTrasUsarla(), 0);
  mundo->Reglas().LanzaEvento(EventoDe("CODI"));
  EXPECT_EQ(avisosTrasUsarla(), 1);
  EXPECT_EQ(avisosTrasUsarla(), 1);
}
