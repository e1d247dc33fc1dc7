#include "LibreriaGrafica/BufferRaster.h"

#include "LibreriaGrafica/FilasGrafico.h"

namespace {

struct FilasRaster : Tramos16ConBordes {
  static constexpr unsigned kUltimoModo = 6;
  static constexpr bool kEspejo = false, kMediaExacta = false;
  static auto Abre(const Grafico& g, int fila) { return static_cast<const BufferRaster&>(g).AbreFila(fila); }
};

}  // namespace

RutinaFila BufferRaster::GetRutinaFila(unsigned modo, bool escalado, bool conMascara) const {
  return Vacio() ? nullptr : filas::GetRutina<FilasRaster>(modo, escalado, conMascara);
}
