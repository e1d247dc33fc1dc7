// A mission of the campaign, as a player sees it who points and clicks.
#pragma once

#include "EntornoInterfaz.h"
#include "Mundo/Ordenes/ControlPersonajes.h"
#include "Mundo/Suelo/Escenario.h"

class EntornoCampana : public EntornoInterfaz {
 protected:
  static Vector3 Vista() {
    return partida->GetVentanas()->Visores().Activo()->camara.LugarActual().sitio.punto;
  }
  static PosicionMundo En(const Vector3& p) {
    return {p, mundo->GetEscenario(0)->GetSectorEnPunto(EnPlanta(p))};
  }
  static void Manda(std::string_view quien, VerboOrden verbo, Operandos operandos = {}) {
    partida->ordenes.Emite(Quien(quien), {verbo, false, 0, operandos});
  }
  void Empieza(const char* mision, std::initializer_list<std::pair<std::string, std::string>> cambios = {}) {
    Juega(mision, cambios);
    gestorAplicacion->PideJuego();
    Frames(3);
  }
  // Where the view shows it.
  Cursor Sobre(const Vector3& p) {
    partida->GetVentanas()->Visores().Activo()->camara.CentraEn(p);
    Frames(15);
    Senala(Pixel(p));
    Frames(1);
    return CursorActual();
  }
};
