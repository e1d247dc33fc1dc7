#include "LibreriaGrafica/GraficoPixels.h"

#include "LibreriaGrafica/FilasGrafico.h"

namespace {

// An uncompressed row is one run as wide as the picture.
class LectorSeguido {
 public:
  LectorSeguido(const uint8_t* fila, int a) : pixeles(fila), ancho(a) {}
  void Sigue() {}
  static constexpr ClaseTramo Clase() { return ClaseTramo::Lleno; }
  static constexpr int Desde() { return 0; }
  int Fin() const { return ancho; }
  const uint8_t* Pixeles() const { return pixeles; }

 private:
  const uint8_t* pixeles;
  int ancho;
};

template <class P>
struct FilasSeguidas {
  using Pixel = P;
  static constexpr unsigned kUltimoModo = 6;
  static constexpr bool kEspejo = false, kMediaExacta = sizeof(P) == 2;
  static auto Abre(const Grafico& g, int fila) {
    const auto* pixeles = static_cast<const GraficoPixels&>(g).Fila<P>(fila);
    return LectorSeguido(reinterpret_cast<const uint8_t*>(pixeles), g.Ancho());
  }
};

}  // namespace

bool GraficoPixels::Crea(int anchoPixeles, int altoPixeles, int bitsPixel) {
  *this = {};
  const bool posible =
      anchoPixeles >= 0 && altoPixeles >= 0 && anchoPixeles <= kLadoMaximo && altoPixeles <= kLadoMaximo;
  if (!posible || (bitsPixel != 8 && bitsPixel != 16 && bitsPixel != 32)) return false;
  ancho = anchoPixeles;
  alto = altoPixeles;
  bits = bitsPixel;
  pixeles.resize(static_cast<size_t>(ancho) * alto * bits / 8);
  return true;
}

RutinaFila GraficoPixels::GetRutinaFila(unsigned modo, bool escalado, bool conMascara) const {
  switch (bits) {
    case 8: return filas::GetRutina<FilasSeguidas<uint8_t>>(modo, escalado, conMascara);
    case 16: return filas::GetRutina<FilasSeguidas<uint16_t>>(modo, escalado, conMascara);
    default: return nullptr;
  }
}
