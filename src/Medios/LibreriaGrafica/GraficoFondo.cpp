#include "Medios/LibreriaGrafica/GraficoFondo.h"

#include <algorithm>

#include "Medios/LibreriaGrafica/FilasDeFichero.h"

bool GraficoFondo::Descomprime(int anchoPixeles, int altoPixeles, std::span<const uint8_t> tabla,
                               std::span<const uint8_t> datos, bool conPixeles) {
  ancho = alto = 0;
  filas.assign(1, 0);
  tramos.clear();
  pixeles.clear();
  ancho = anchoPixeles;
  const bool bien = RecorreFilasDeFichero(anchoPixeles, altoPixeles, tabla, datos, [&](LectorBytes& fila) {
    if (!DescomprimeFila(fila, conPixeles)) tramos.resize(filas.back());
    filas.push_back(static_cast<uint32_t>(tramos.size()));
    ++alto;
  });
  if (!bien) ancho = 0;
  return bien;
}

bool GraficoFondo::DescomprimeFila(LectorBytes& lector, bool conPixeles) {
  for (int x = 0; x < ancho;) {
    const uint8_t clase = lector.U8();
    const int largo = conPixeles ? lector.U16() : lector.U8();
    const auto propios = lector.Toma(conPixeles && !(clase & 0x80) ? largo : 0);
    if (lector.Fallo()) return false;
    const int desde = x;
    x = std::min(x + largo, ancho);
    if (x == desde) continue;
    tramos.push_back({static_cast<uint16_t>(desde), static_cast<uint16_t>(x), clase,
                      static_cast<uint32_t>(pixeles.size())});
    pixeles.insert(pixeles.end(), propios.begin(), propios.end());
  }
  return true;
}
