// What tests of rails need, and of what moves by itself: a yard with rails, and things in it that
// act each tick.
#pragma once

#include "Cosas/Railes/RedRailes.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/EntornoMundo.h"

// 1 and 2 make a straight line, 2 stored backwards; 3 forks from their node, and 4 leaves it at a right
// angle. 5 and 6 are the halves of a round.
class EntornoRailes : public EntornoMundo {
 protected:
  void SetUp() override {
    EntornoMundo::SetUp();
    mundo->Caminos().railes->Lee(Lee(R"(( [ .ESCENARIO YARD
      .NODOS ( [ .ID 1 .POS ( 100 500 10 ) ] [ .ID 2 .POS ( 400 500 10 ) ] [ .ID 3 .POS ( 700 500 10 ) ]
               [ .ID 4 .POS ( 700 700 10 ) ] [ .ID 5 .POS ( 400 200 10 ) ]
               [ .ID 6 .POS ( 100 800 10 ) ] [ .ID 7 .POS ( 300 800 10 ) ] )
      .ARISTAS ( [ .ID 1 .TIPO normal .NODO0 1 .NODO1 2 .R1 ( 300 0 ) .R4 ( 300 0 ) ]
                 [ .ID 2 .TIPO NORMAL .NODO0 3 .NODO1 2 .R1 ( -300 0 ) .R4 ( -300 0 ) ]
                 [ .ID 3 .TIPO NORMAL .NODO0 2 .NODO1 4 .R1 ( 300 0 ) .R4 ( 300 0 ) ]
                 [ .ID 4 .TIPO NORMAL .NODO0 2 .NODO1 5 .R1 ( 0 -300 ) .R4 ( 0 -300 ) ]
                 [ .ID 5 .TIPO NORMAL .NODO0 6 .NODO1 7 .R1 ( 0 300 ) .R4 ( 0 -300 ) ]
                 [ .ID 6 .TIPO NORMAL .NODO0 7 .NODO1 6 .R1 ( 0 -300 ) .R4 ( 0 300 ) ] ) ] ))"));
  }
  static AristaRail* Arista(int32_t id) { return AristaDeEscenario(0, id); }
  Bicho& Activo(std::string_view token, const std::string& resto) {
    Bicho& bicho = Pon(token, resto);
    bicho.PonPosicion({{500, 500, 10}, patio->GetSector(0)}, 0);
    mundo->RegistraBicho(bicho, EJEC);
    mundo->AplicaCambios();
    return bicho;
  }
  static void Ticks(int cuantos) {
    while (cuantos-- > 0) mundo->Actualiza();
  }
};
