/*
 * Picks the row painter for pictures that mix stored pixels with surfaces. GetRutinaFila looks the
 * mode up in one of two tables built at compile time, one for unscaled and one for stretched
 * painting. Their entries are instances of PintaPixelsPlanos, which gives each stretch of a row
 * the steps its class asks for.
 */
#include "Medios/LibreriaGrafica/GraficoPixelsPlanos.h"

#include <array>

#include "Medios/LibreriaGrafica/FilasFondo.h"

namespace {

using filas::Escalado;
using filas::PintaFilas;
using filas::PintorFila;
using filas::UnoAUno;
using op565::Copia;
using op565::Media;
using op565::Mitad;

template <class Paso, class Op>
void PintaPixelsPlanos(const Grafico& g, const TrozoFila& t) {
  PintaFilas<Paso>(g, t, [](const PintorFila<Paso>& fila, const GraficoFondo::Tramo& tramo) {
    // Op, the blend of the mode, only touches the picture's own pixels. Surfaces get a fixed
    // operation below, whatever the mode.
    if (tramo.clase == 1 || tramo.clase == 2) fila.Propios(tramo, Op());
    // Has to follow the line above: class 2 needs its own pixels painted first, so that the
    // surface is blended over them.
    if (tramo.clase == 2) fila.Planos(tramo, Mitad());
    if (tramo.clase == 130) fila.Planos(tramo, Copia());
  });
}

// By ModoMezcla. The exact average belongs to kMitad, but to kMitadJusta when stretched.
constexpr std::array<RutinaFila, 6> kPixelsPlanos = {nullptr,
                                                     PintaPixelsPlanos<UnoAUno, Copia>,
                                                     nullptr,
                                                     PintaPixelsPlanos<UnoAUno, Media>,
                                                     PintaPixelsPlanos<UnoAUno, Mitad>,
                                                     nullptr};
constexpr std::array<RutinaFila, 6> kPixelsPlanosEscalada = {nullptr,
                                                             PintaPixelsPlanos<Escalado, Copia>,
                                                             nullptr,
                                                             PintaPixelsPlanos<Escalado, Mitad>,
                                                             PintaPixelsPlanos<Escalado, Media>,
                                                             nullptr};

}  // namespace

RutinaFila GraficoPixelsPlanos::GetRutinaFila(unsigned modo, bool escalado, bool) const {
  modo &= 15;
  // Modes 6 to 15 survive the mask, so this check must come before the tables are indexed. Modes
  // 0, 2 and 5 give null as well.
  if (Vacio() || modo >= kPixelsPlanos.size()) return nullptr;
  return (escalado ? kPixelsPlanosEscalada : kPixelsPlanos)[modo];
}
