// Being on guard, and dazzling whoever is.
#include "Cosas/Decorado/EntornoEnseres.h"

using Vigilar = EntornoEnseres;

TEST_F(Vigilar, InADuelWhoIsOnGuardShootsAtTheOtherSide) {
  std::string rival = Agente("ESPIA", 100, 300, "MACRO PISTOLA TOKEN PISTOLA2 ENDMACRO");
  rival.replace(rival.find("ALIADO"), 6, "ALEMAN .MICUADRICULA [ .DIMCUADX 4 .DIMCUADY 4 .GFXCUAD CUADRIC ]");
  ASSERT_TRUE(Arranca(".BICHOS ( " + Agente("BREVANE", 250, 300, "MACRO PISTOLA ENDMACRO") + rival +
                      " ) .INTENDENCIA [ .LOCAL [ .MISION VERSUS ] ]"));
  for (const auto& [quien, aQuien] : {std::pair("ESPIA", "BREVANE"), std::pair("BREVANE", "ESPIA")}) {
    SCOPED_TRACE(quien);
    Ordena(VerboOrden::VIGILA_ZONA, operandos::Punto{Quien(aQuien).GetLugar()}, false, quien);
    Hasta([&] { return Quien(aQuien).vida < Quien(aQuien).vidaMaxima; });
    Ordena(VerboOrden::DESAPOSTATE, {}, false, quien);
  }
}

TEST_F(Vigilar, AMirrorBlindsAGuardForAWhile) {
  ASSERT_TRUE(Empieza(Agente("BREVANE", 100, 300, "[ .TOKEN MIRROR .COMPORTAMIENTO ( ComporEspejo [ ] ) ]") +
                      Soldado("OTTO", 300, 300, 0)));
  Sobre(VerboOrden::DESLUMBRA_BICHO, "OTTO");
  HastaQueHaga(Deslumbrado);
  EXPECT_NEAR(HastaQueHaga(Guardia), 100, 1);
}
