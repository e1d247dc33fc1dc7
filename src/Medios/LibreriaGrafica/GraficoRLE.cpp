/*
 * Picks row painters for palette pictures stored as runs, and unpacks parts of rows into plain
 * indexes.
 */
#include "Medios/LibreriaGrafica/GraficoRLE.h"

#include "Medios/LibreriaGrafica/FilasGrafico.h"

namespace {

struct Formato : filas::FormatoTramos<GraficoRLE> {
  static constexpr unsigned kUltimoModo = kANivel;
  static constexpr bool kEspejo = true, kMediaExacta = false;
};

}  // namespace

RutinaFila GraficoRLE::GetRutinaFila(unsigned modo, bool escalado, bool conMascara) const {
  if (Vacio()) return nullptr;
  if (modo & kEspejado) {
    // Mirroring is a flag beside the mode. It is only served for solid, unscaled, unmasked
    // painting, where it becomes a mode of its own.
    if ((modo & 15) != kSolido || escalado || conMascara) return nullptr;
    modo = kReflejado;
  }
  return filas::GetRutina<Formato>(modo, escalado, conMascara);
}

void GraficoRLE::DecodificaFila(std::span<uint8_t> destino, int fila, int x) const {
  std::fill(destino.begin(), destino.end(), 0);
  for (const TramoFila& t : Fila(fila)) {
    const int inicio = t.desde, desde = std::max(inicio, x);
    const int fin = std::min(static_cast<int>(t.fin), x + static_cast<int>(destino.size()));
    // For a run of columns 10 to 19, x = 15 and 8 places, this copies 5 pixels, from the run's
    // sixth on, to the start of destino.
    if (desde < fin) std::copy_n(Pixeles(t) + (desde - inicio), fin - desde, destino.begin() + (desde - x));
  }
}
