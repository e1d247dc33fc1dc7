#include "LibreriaGrafica/GraficoTramos.h"

#include <algorithm>

#include "utils/LectorBytes.h"

namespace {

// Whether the runs from here on reach the width within their data. More runs than a row can need are damage
// too.
template <class Formato>
bool FilaEntera(std::span<const uint8_t> datos, size_t donde, int ancho) {
  int x = 0;
  for (unsigned turno = 0; turno < Formato::kCiclo * (ancho + 1u); ++turno) {
    if (donde >= datos.size()) return false;
    const uint8_t n = datos[donde++];
    x += n;
    if (turno % Formato::kCiclo != 0) donde += n * sizeof(typename Formato::Pixel);
    if (x >= ancho) return donde <= datos.size();
  }
  return false;
}

// The run of one class, after empty ones for the classes before it.
template <class Formato>
void AnadeTramo(std::vector<uint8_t>& datos, unsigned& turno, ClaseTramo clase, const uint8_t* pixeles,
                size_t n) {
  for (; Formato::Clase(turno) != clase; turno = (turno + 1) % Formato::kCiclo) datos.push_back(0);
  datos.push_back(static_cast<uint8_t>(n));
  if (turno != 0) datos.insert(datos.end(), pixeles, pixeles + n * sizeof(typename Formato::Pixel));
  turno = (turno + 1) % Formato::kCiclo;
}

}  // namespace

template <class Formato>
bool GraficoTramos<Formato>::Carga(int anchoPixeles, int altoPixeles, std::span<const uint8_t> tabla,
                                   std::span<const uint8_t> tramos) {
  Empieza(0);
  if (anchoPixeles < 0 || altoPixeles < 0 || anchoPixeles > kLadoMaximo || altoPixeles > kLadoMaximo ||
      tabla.size() / sizeof(uint32_t) < static_cast<size_t>(altoPixeles))
    return false;
  ancho = anchoPixeles;
  alto = altoPixeles;
  datos.assign(tramos.begin(), tramos.end());
  LectorBytes lector(tabla);
  uint32_t transparente = 0;  // where the row that stands in for damaged ones begins; none yet while 0
  for (int i = 0; i < alto; ++i) {
    filas.push_back(lector.U32());
    if (FilaEntera<Formato>(tramos, filas.back(), ancho)) continue;
    if (transparente == 0) {
      transparente = static_cast<uint32_t>(datos.size());
      unsigned turno = 0;
      for (int x = 0; x <= ancho; x += 255)
        AnadeTramo<Formato>(datos, turno, ClaseTramo::Transparente, nullptr, 255);
    }
    filas.back() = transparente;
  }
  return true;
}

template <class Formato>
void GraficoTramos<Formato>::Empieza(int anchoPixeles) {
  ancho = anchoPixeles;
  alto = 0;
  filas.clear();
  datos.clear();
}

template <class Formato>
void GraficoTramos<Formato>::AnadeFila(const Pixel* pixeles, const ClaseTramo* clases) {
  filas.push_back(static_cast<uint32_t>(datos.size()));
  ++alto;
  unsigned turno = 0;
  for (int x = 0; x < ancho;) {
    const int limite = std::min(ancho, x + 255);
    int fin = x + 1;
    while (fin < limite && clases[fin] == clases[x]) ++fin;
    AnadeTramo<Formato>(datos, turno, clases[x], reinterpret_cast<const uint8_t*>(pixeles + x),
                        static_cast<size_t>(fin - x));
    x = fin;
  }
}

template <class Formato>
bool GraficoTramos<Formato>::EsTransparente(int x, int fila) const {
  if (Grafico::EsTransparente(x, fila)) return true;
  auto tramo = AbreFila(fila);
  while (tramo.Fin() <= x) tramo.Sigue();
  return tramo.Clase() == ClaseTramo::Transparente;
}

template class GraficoTramos<Tramos8>;
template class GraficoTramos<Tramos16>;
template class GraficoTramos<Tramos16ConBordes>;
