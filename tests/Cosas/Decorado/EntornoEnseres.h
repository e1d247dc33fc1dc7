// What tests of furniture and other things to use need: somebody who can use them, and the things.
#pragma once

#include "Gente/Soldados/EntornoSoldados.h"

class EntornoEnseres : public EntornoSoldados {
 protected:
  using M = CodigoMensaje;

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
