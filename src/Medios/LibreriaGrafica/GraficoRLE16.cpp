/*
 * Picks the row painter for 5-6-5 pictures stored as runs from the templates shared with
 * GraficoRLE, or null when the picture is empty.
 */
#include "Medios/LibreriaGrafica/GraficoRLE16.h"

#include "Medios/LibreriaGrafica/FilasGrafico.h"

namespace {

struct Formato : filas::FormatoTramos<GraficoRLE16> {
  static constexpr unsigned kUltimoModo = kSuma;
  static constexpr bool kEspejo = false, kMediaExacta = false;
};

}  // namespace

RutinaFila GraficoRLE16::GetRutinaFila(unsigned modo, bool escalado, bool conMascara) const {
  return Vacio() ? nullptr : filas::GetRutina<Formato>(modo, escalado, conMascara);
}
