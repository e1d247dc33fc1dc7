// Puts the rows of background pictures on the screen: their own pixels, and the surfaces that lie in them.
#pragma once

#include <algorithm>

#include "Medios/LibreriaGrafica/Estirado.h"
#include "Medios/LibreriaGrafica/FilasGrafico.h"
#include "Medios/LibreriaGrafica/GraficoFondo.h"

namespace filas {

template <class Columnas>
struct FuenteTextura {
  const uint8_t* texeles;
  const uint16_t* colores;
  uint32_t u, v, du, dv;
  Columnas columnas;

  template <int n>
  [[gnu::always_inline]] __m128i Toma(int i) const {
    return Reune<n>([&, columna = columnas(i)](int j) {
      const auto x = static_cast<uint32_t>(columna(j));
      return colores[texeles[((v + x * dv) >> 8 & 0xFF00) | ((u + x * du) >> 16 & 0xFF)]];
    });
  }
};

// One row on its way to the screen. Columns are the picture's.
template <class Paso>
class PintorFila {
 public:
  PintorFila(const GraficoFondo& g, const TrozoFila& trozo)
      : grafico(g), t(trozo), paso(t), todos(std::min(t.cuenta, paso.Hasta(g.Ancho() - paso.primera))) {}

  bool SeVe(const GraficoFondo::Tramo& tramo) const {
    return tramo.fin > paso.primera && paso.Hasta(std::max(tramo.desde - paso.primera, 0)) < todos;
  }

  template <class Op>
  void Propios(const GraficoFondo::Tramo& tramo, const Op& op) const {
    if (!t.colores) return;
    Columnas(tramo.desde, tramo.fin, op, [&](int salta, auto columnas) {
      return FuentePixeles<uint8_t, Paso::kSeguido, decltype(columnas)>{grafico.Pixeles(tramo) + salta,
                                                                        t.colores, columnas};
    });
  }

  // What the first surface leaves free is for the others.
  template <class Op>
  void Planos(const GraficoFondo::Tramo& tramo, const Op& op) const {
    Planos(grafico.planos, tramo.desde, tramo.fin, op);
  }

 private:
  // fuente(salta, columnas) gives the source of the pixels from column desde + salta on.
  template <class Op, class Fuente>
  void Columnas(int desde, int fin, const Op& op, const Fuente& fuente) const {
    const int primera = std::max(desde - paso.primera, 0), k = paso.Hasta(primera);
    const int n = std::min(paso.Hasta(fin - paso.primera), todos) - k;
    if (fin > paso.primera && n > 0)
      MezclaPixeles(t.destino + k, n, fuente(paso.Desde(k) + paso.primera - desde, paso.Columnas(k, n)), op);
  }

  template <class Op>
  void Planos(std::span<const PlanoFondo* const> planos, int desde, int fin, const Op& op) const {
    if (planos.empty() || desde >= fin) return;
    const PlanoFondo& plano = *planos.front();
    uint32_t u = 0, v = 0;
    int sigue = -1;  // the column at which u and v stand
    for (const PlanoFondo::Tramo& trozo : plano.Fila(t.fila)) {
      const int a = std::max<int>(trozo.desde, desde), b = std::min<int>(trozo.fin, fin);
      if (a >= b) continue;
      const PlanoFondo::Cara& cara = plano.caras[trozo.cara];
      const auto du = static_cast<uint32_t>(cara.du), dv = static_cast<uint32_t>(cara.dv);
      if (a != sigue) {  // else the texture runs on from the face before
        const PlanoFondo::Vertice borde = cara.En(t.fila);
        u = static_cast<uint32_t>(Fijo(borde.u)) + du * static_cast<uint32_t>(a - trozo.desde);
        v = static_cast<uint32_t>(Fijo(borde.v)) + dv * static_cast<uint32_t>(a - trozo.desde);
      }
      Planos(planos.subspan(1), desde, a, op);
      Columnas(a, b, op, [&](int salta, auto columnas) {
        const auto s = static_cast<uint32_t>(salta);
        return FuenteTextura<decltype(columnas)>{plano.texeles, plano.colores, u + s * du, v + s * dv, du, dv,
                                                 columnas};
      });
      u += du * static_cast<uint32_t>(b - a);
      v += dv * static_cast<uint32_t>(b - a);
      desde = sigue = b;
    }
    Planos(planos.subspan(1), desde, fin, op);
  }

  const GraficoFondo& grafico;
  const TrozoFila& t;
  const Paso paso;
  const int todos;
};

// pinta(row, run) draws one run.
template <class Paso, class Pinta>
void PintaFilas(const Grafico& grafico, const TrozoFila& trozo, const Pinta& pinta) {
  const auto& g = static_cast<const GraficoFondo&>(grafico);
  TrozoFila t = trozo;
  for (; t.fila < trozo.fila + trozo.filas; ++t.fila, t.destino += t.salto) {
    const PintorFila<Paso> fila(g, t);
    for (const GraficoFondo::Tramo& tramo : g.Fila(t.fila))
      if (fila.SeVe(tramo)) pinta(fila, tramo);
  }
}

}  // namespace filas
