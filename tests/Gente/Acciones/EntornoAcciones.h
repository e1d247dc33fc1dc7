// What tests of a character's work need: he, with hands and a backpack, the sample's soldiers, and a second
// scenario behind a window.
#pragma once

#include "Gente/Soldados/EntornoSoldados.h"
#include "Mundo/Bicho/DatosObjeto.h"
#include "Mundo/Bicho/Transfer.h"

class EntornoAcciones : public EntornoSoldados {
 protected:
  using enum VerboOrden;

  static std::string Prota(std::string_view token, int x, int y, std::string_view acciones = "",
                           std::string_view objetos = "", std::string_view claves = "") {
    return Peaton(
        token, x, y,
        ".BANDO ALIADO .REMOLQUE [ ] .DUMMY [ ] .VISTA ( VistaTriangular [ ] ) .USAHAB [ ] .ANIMADOR ( "
        "AnimadorHumano [ .VOL ( Cilindro [ .RADIO 8 .ALTURA 40 ] ) .ANIM PROTA.ANI ] ) .BICHOS ( " +
            std::string(objetos) +
            " ) .COMPORTAMIENTO ( ComporUsuario [ .ACCIONES ( ( AUGoTo [ ] ) ( AUCambiarPostura [ ] ) " +
            std::string(acciones) + " ) .ACCIONES2 MACRO COMBATE ENDMACRO " + std::string(claves) + " ] )");
  }
  // From the yard, at its west side, to the same spot of OTRO.
  static std::string Ventana(int x, int y) {
    const std::string sitio = std::to_string(x), linea = std::to_string(y);
    return "[ .TOKEN VENTANA .POS [ .ESC YARD .XYZ ( " + sitio + " " + linea +
           " 0 ) ] .ANGULO 180 .LISTAS ( SELE ) .COMPORTAMIENTO ( ComporVentana [ .POS [ .ESC OTRO .XYZ ( " +
           std::to_string(x + 40) + " " + linea +
           " 0 ) ] .MIRA 1 .SALTA 1 .PASA 1 .CLONAR 1 .MARCO_VENTANA [ .MARCO_P1 ( " +
           std::to_string(x + 20) + " " + std::to_string(y - 15) + " 20 ) .MARCO_P2 ( " +
           std::to_string(x + 20) + " " + std::to_string(y + 15) + " 20 ) .ALTURA_MARCO 30 ] ] ) ] ";
  }

  bool Empieza(const std::string& bichos) {
    Pon(kFichero,
        "[ .MUNDO [ .ESCENARIOS ( [ .NOMBRE YARD .SECTORES YARD.SEC ] [ .NOMBRE OTRO .SECTORES "
        "YARD.SEC ] ) .BICHOS ( " +
            bichos + " ) ] ]");
    return Partida::Arranca({"YARD", "YARD"});
  }

  // A mission of the sample, with the second text of each change in place of its first.
  bool Juega(const std::string& mision,
             std::initializer_list<std::pair<std::string_view, std::string_view>> cambios = {}) {
    std::string texto = Lee("DATA/MISIONES/IS/" + mision + ".MIS");
    for (const auto& [antes, despues] : cambios) texto.replace(texto.find(antes), antes.size(), despues);
    Pon("DATA/MISIONES/IS/" + mision + ".MIS", texto);
    return Partida::Arranca({mision, "IS"});
  }

  static void Sobre(VerboOrden verbo, std::string_view que, bool deprisa = false,
                    std::string_view a = "BREVANE") {
    Ordena(verbo, operandos::Objetivo{&Quien(que)}, deprisa, a);
  }
};
