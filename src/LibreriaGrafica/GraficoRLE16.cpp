#include "LibreriaGrafica/GraficoRLE16.h"

#include "LibreriaGrafica/FilasGrafico.h"

namespace {

struct FilasRLE16 : Tramos16 {
  static constexpr unsigned kUltimoModo = 5;
  static constexpr bool kEspejo = false, kMediaExacta = false;
  static auto Abre(const Grafico& g, int fila) { return static_cast<const GraficoRLE16&>(g).AbreFila(fila); }
};

}  // namespace

RutinaFila GraficoRLE16::GetRutinaFila(unsigned modo, bool escalado, bool conMascara) const {
  return Vacio() ? nullptr : filas::GetRutina<FilasRLE16>(modo, escalado, conMascara);
}
