// What tests of orders need: a second scenario, REEF, with two sectors, and orders of every kind.
#pragma once

#include <string>

#include "Base/utils/FlujoMemoria.h"
#include "Mundo/EntornoMundo.h"
#include "Mundo/Ordenes/Orden.h"

class EntornoOrdenes : public EntornoMundo {
 protected:
  EntornoOrdenes()
      : arrecife(&mundo->AnadeEscenario(HazEscenario("REEF", {Losa(0, 0, 9, 9), Losa(9, 0, 19, 9)}))) {
    for (const char* token : {"T1", "T2", "T3"}) Pon(token);
  }

  // An order with something in every field: the first number is 1, the second 2, and so on for each sort of
  // field.
  Orden Llena(VerboOrden verbo) {
    FlujoLectura vacio({});
    Orden orden{.verbo = verbo, .modificador = true, .jugador = 3, .operandos = {}};
    EXPECT_TRUE(PreparaOperandos(vacio, orden));
    std::visit([](auto& op) { operandos::Recorre(op, Relleno{}); }, orden.operandos);
    return orden;
  }

  Escenario* arrecife;

 private:
  struct Relleno {
    int bichos = 0, lugares = 0, numeros = 0, bits = 0;
    void operator()(Ref<Bicho>& b) { b = mundo->BuscaBichoPorToken("T" + std::to_string(++bichos)); }
    void operator()(Vector3& p) { p = {static_cast<float>(++lugares), 2, 0.5f}; }
    void operator()(PosicionMundo& p) {
      (*this)(p.punto);
      p.sector = mundo->GetEscenario(1)->GetSector(1);
    }
    void operator()(BordeSector*& b) { b = mundo->GetEscenario(1)->GetSector(1)->GetBorde(2); }
    void operator()(Nombre32& n) { n = "ROPE"; }
    void operator()(int32_t& n) { n = ++numeros; }
    void operator()(bool& b) { b = ++bits % 2 == 1; }
  };
};
