#include "Medios/LibreriaGrafica/GraficoPixels.h"

#include "Medios/LibreriaGrafica/FilasGrafico.h"

namespace {

template <class P>
struct Formato {
  using Pixel = P;
  static constexpr unsigned kUltimoModo = kANivel;
  static constexpr bool kEspejo = false, kMediaExacta = sizeof(P) == 2;

  // A row is one run as wide as the picture.
  template <class F>
  static void Recorre(const Grafico& g, int fila, int columna, const F& tramo) {
    const P* const pixeles = static_cast<const GraficoPixels&>(g).Fila<P>(fila);
    tramo(filas::kLleno, 0, g.Ancho() - columna, pixeles + columna);
  }
};

}  // namespace

bool GraficoPixels::Crea(int anchoPixeles, int altoPixeles, int bitsPixel) {
  std::vector<uint8_t> memoria = std::move(pixeles);  // a picture may be made anew in every frame
  *this = {};
  const bool posible =
      anchoPixeles >= 0 && altoPixeles >= 0 && anchoPixeles <= kLadoMaximo && altoPixeles <= kLadoMaximo;
  if (!posible || (bitsPixel != 8 && bitsPixel != 16 && bitsPixel != 32)) return false;
  ancho = anchoPixeles;
  alto = altoPixeles;
  bits = bitsPixel;
  pixeles = std::move(memoria);
  pixeles.assign(static_cast<size_t>(ancho) * alto * bits / 8, 0);
  return true;
}

RutinaFila GraficoPixels::GetRutinaFila(unsigned modo, bool escalado, bool conMascara) const {
  switch (bits) {
    case 8: return filas::GetRutina<Formato<uint8_t>>(modo, escalado, conMascara);
    case 16: return filas::GetRutina<Formato<uint16_t>>(modo, escalado, conMascara);
    default: return nullptr;
  }
}
