/*
 * Picks the row painter for pictures made of surfaces alone. GetRutinaFila takes it from the
 * kPlanos table of the wanted step, where each entry pairs an operation for class 1 with one for
 * class 2.
 */
#include "Medios/LibreriaGrafica/GraficoPlanos.h"

#include <array>

#include "Medios/LibreriaGrafica/FilasFondo.h"

namespace {

using filas::Escalado;
using filas::PintaFilas;
using filas::PintorFila;
using filas::UnoAUno;
using op565::Copia;
using op565::Mitad;

template <class Paso, class Op1, class Op2>
void PintaPlanos(const Grafico& g, const TrozoFila& t) {
  PintaFilas<Paso>(g, t, [](const PintorFila<Paso>& fila, const GraficoFondo::Tramo& tramo) {
    // Nada stands for a class the mode leaves out: the test is dropped at compile time, so Planos
    // is never instantiated with it.
    if constexpr (!std::is_same_v<Op1, Nada>)
      if (tramo.clase == 1) fila.Planos(tramo, Op1());
    if constexpr (!std::is_same_v<Op2, Nada>)
      if (tramo.clase == 2) fila.Planos(tramo, Op2());
  });
}

// By ModoMezcla.
template <class Paso>
constexpr std::array<RutinaFila, 6> kPlanos = {nullptr,
                                               PintaPlanos<Paso, Copia, Mitad>,
                                               PintaPlanos<Paso, Nada, Copia>,
                                               PintaPlanos<Paso, Mitad, Mitad>,
                                               PintaPlanos<Paso, Mitad, Mitad>,
                                               PintaPlanos<Paso, Copia, Nada>};

}  // namespace

RutinaFila GraficoPlanos::GetRutinaFila(unsigned modo, bool escalado, bool) const {
  modo &= 15;
  // Without surfaces there is nothing to paint, as the picture has no pixels of its own to fall
  // back on.
  if (Vacio() || planos.empty() || modo >= kPlanos<UnoAUno>.size()) return nullptr;
  return escalado ? kPlanos<Escalado>[modo] : kPlanos<UnoAUno>[modo];
}
