/*
 * Picks a row routine by mode, scaling and mask through the settings in Formato; an empty buffer
 * gets none, so callers must expect null.
 */
#include "Medios/LibreriaGrafica/BufferRaster.h"

#include "Medios/LibreriaGrafica/FilasGrafico.h"

namespace {

struct Formato : filas::FormatoTramos<BufferRaster> {
  static constexpr unsigned kUltimoModo = kANivel;
  static constexpr bool kEspejo = false, kMediaExacta = false;
};

}  // namespace

RutinaFila BufferRaster::GetRutinaFila(unsigned modo, bool escalado, bool conMascara) const {
  return Vacio() ? nullptr : filas::GetRutina<Formato>(modo, escalado, conMascara);
}
