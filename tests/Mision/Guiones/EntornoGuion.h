// What tests of members of a script group need: soldiers and allies on the yard, the position P, and a group
// G that sends its first member off with the given orders.
#pragma once

#include "Gente/Aliados/ComporAliadoScript.h"
#include "Gente/Soldados/EntornoSoldados.h"
#include "Gente/Soldados/GuionSoldado.h"
#include "Mundo/Geometria/PosicionNombrada.h"

class ConGuion : public EntornoSoldados {
 protected:
  using Id = IdActividadAliado;

  // All of them are in the group, whose first member runs those orders.
  bool EmpiezaCon(const std::string& bichos, const std::string& miembros = "",
                  const std::string& ordenes = "! FIN", const std::string& resto = ".INTENDENCIA [ ]") {
    return Arranca(".BICHOS ( " + bichos +
                   " ) .BANCOPOSICIONES ( [ .NOMBRE P .POS [ .ESC YARD .XYZ ( 300 100 0 ) ] .ANGULO 90 "
                   ".ESTADO_LOGICO ARRODILLADO .ZONA_TARGET ( ALL YARD ) ] ) .GRUPOS_SCRIPT [ .LISTA_GRUPOS "
                   "( [ .NOMBRE G .MIEMBROS ( " +
                   miembros + " ) .SCRIPTS ( [ .NOMBRE S .SIMPLE 0 .ORDENES ( " + ordenes +
                   " ) ] ) .SCRIPT_DE_GRUPO [ .ORDENES ( ! LANZAR_SCRIPT S ) ] ] ) ] " + resto);
  }
  static std::string Amigo(const std::string& token, int x, int y, const std::string& claves = "") {
    return "MACRO ALIADO TOKEN " + token + " ESC YARD X " + std::to_string(x) + " Y " + std::to_string(y) +
           " " + claves + " ENDMACRO ";
  }
  static ComporAliadoScript& Aliado(std::string_view token = "JOE") {
    return dynamic_cast<ComporAliadoScript&>(*Quien(token).GetComportamiento());
  }
  static void HastaQueEste(Id id, std::string_view token = "JOE") {
    SCOPED_TRACE(std::string(token) + " to do " + std::to_string(static_cast<int>(id)));
    Hasta([&] { return Aliado(token).Hace(id); });
  }
  static bool Muerto(std::string_view token) { return Quien(token).estado & Bicho::kMuerto; }
};
