#include "LibreriaGrafica/GraficoRLE.h"

#include "LibreriaGrafica/FilasGrafico.h"

namespace {

struct FilasRLE : Tramos8 {
  static constexpr unsigned kUltimoModo = 6;
  static constexpr bool kEspejo = true, kMediaExacta = false;
  static auto Abre(const Grafico& g, int fila) { return static_cast<const GraficoRLE&>(g).AbreFila(fila); }
};

}  // namespace

RutinaFila GraficoRLE::GetRutinaFila(unsigned modo, bool escalado, bool conMascara) const {
  if (Vacio()) return nullptr;
  if (modo & kEspejado) {
    if ((modo & 15) != 1 || escalado || conMascara) return nullptr;
    modo = 0;
  }
  return filas::GetRutina<FilasRLE>(modo, escalado, conMascara);
}

void GraficoRLE::DecodificaFila(std::span<uint8_t> destino, int fila, int x) const {
  std::fill(destino.begin(), destino.end(), 0);
  const int fin = std::min(ancho, x + static_cast<int>(destino.size()));
  if (x >= fin) return;
  for (auto tramo = AbreFila(fila);; tramo.Sigue()) {
    const int desde = std::max(tramo.Desde(), x), hasta = std::min(tramo.Fin(), fin);
    if (desde < hasta && tramo.Clase() != ClaseTramo::Transparente)
      std::copy_n(tramo.Pixeles() + (desde - tramo.Desde()), hasta - desde, destino.begin() + (desde - x));
    if (tramo.Fin() >= fin) return;
  }
}
