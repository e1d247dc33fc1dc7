/*
 * Builds and searches pictures kept as three linked lists: filas tells where each row's runs begin
 * in tramos, and each run where its pixels begin in pixeles. Rows come either from the program, by
 * Empieza and then AnadeFila, or from a file, by Descomprime. Both close a row by adding the
 * number of runs so far to filas, which thus has one entry more than there are rows.
 */
#include "Medios/LibreriaGrafica/GraficoTramos.h"

#include <cstring>

#include "Medios/LibreriaGrafica/FilasDeFichero.h"

template <class Pixel>
void GraficoTramos<Pixel>::Empieza(int anchoPixeles) {
  ancho = anchoPixeles;
  alto = 0;
  filas.assign(1, 0);
  tramos.clear();
  pixeles.clear();
}

template <class Pixel>
void GraficoTramos<Pixel>::AnadeFila(const Pixel* colores, const ClaseTramo* clases) {
  for (int x = 0, fin; x < ancho; x = fin) {
    for (fin = x + 1; fin < ancho && clases[fin] == clases[x];) ++fin;
    if (clases[x] == ClaseTramo::Transparente) continue;
    tramos.push_back({static_cast<uint32_t>(x), clases[x] == ClaseTramo::Borde, static_cast<uint32_t>(fin),
                      static_cast<uint32_t>(pixeles.size())});
    pixeles.insert(pixeles.end(), colores + x, colores + fin);
  }
  filas.push_back(static_cast<uint32_t>(tramos.size()));
  ++alto;
}

template <class Pixel>
bool GraficoTramos<Pixel>::EsTransparente(int x, int fila) const {
  if (Grafico::EsTransparente(x, fila)) return true;
  // Runs are in order, so the first one that ends beyond x decides. With runs 2 to 4 and 8 to 9,
  // column 6 meets the second, which begins later, so it is transparent.
  for (const TramoFila& t : Fila(fila))
    if (static_cast<int>(t.fin) > x) return static_cast<int>(t.desde) > x;
  return true;
}

template <class Pixel>
bool GraficoTramos<Pixel>::Descomprime(int anchoPixeles, int altoPixeles, std::span<const uint8_t> tabla,
                                       std::span<const uint8_t> datos, bool conBordes) {
  Empieza(anchoPixeles);
  const bool bien = RecorreFilasDeFichero(anchoPixeles, altoPixeles, tabla, datos, [&](LectorBytes& fila) {
    if (!DescomprimeFila(fila, conBordes)) {
      // Drops what a damaged row left behind. filas.back() is still the number of runs before this
      // row, and the pixels are cut where the last kept run ends.
      tramos.resize(filas.back());
      pixeles.resize(tramos.empty() ? 0 : tramos.back().pixel + tramos.back().fin - tramos.back().desde);
    }
    filas.push_back(static_cast<uint32_t>(tramos.size()));
    ++alto;
  });
  if (!bien) ancho = 0;
  return bien;
}

template <class Pixel>
bool GraficoTramos<Pixel>::DescomprimeFila(LectorBytes& lector, bool conBordes) {
  const int turnos = conBordes ? 4 : 2;
  // More runs than a row can need are damage too.
  for (int x = 0, i = 0; x < ancho; ++i) {
    // Counts of 0 don't move x, so this bounds the loop: a row of 10 columns with edges gives up
    // after 45 runs.
    if (i > turnos * (ancho + 1)) return false;
    const int turno = i % turnos, cuantos = lector.U8();
    const auto bytes = lector.Toma(turno == 0 ? 0 : cuantos * sizeof(Pixel));
    if (lector.Fallo()) return false;
    // A run that passes the row's end is cut, though all its bytes are taken: at column 250 of
    // 256, a count of 20 stores 6 pixels.
    const int desde = x, n = std::min(cuantos, ancho - x);
    x += n;
    if (bytes.empty()) continue;

    const bool esBorde = conBordes && turno != 2;
    // Runs end at 255 pixels; what goes on in the next one of the same class is one run here.
    if (tramos.size() > filas.back() && static_cast<int>(tramos.back().fin) == desde &&
        tramos.back().esBorde == esBorde)
      tramos.back().fin = static_cast<uint32_t>(x);
    else
      tramos.push_back({static_cast<uint32_t>(desde), esBorde, static_cast<uint32_t>(x),
                        static_cast<uint32_t>(pixeles.size())});
    pixeles.resize(pixeles.size() + n);
    std::memcpy(&pixeles[pixeles.size() - n], bytes.data(), n * sizeof(Pixel));
  }
  return true;
}

// The templates are defined here and not in the header, so other files can only link these two.
template class GraficoTramos<uint8_t>;
template class GraficoTramos<uint16_t>;
