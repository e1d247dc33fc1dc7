// Finds the rows of a compressed picture by the table of offsets that all such files have.
#pragma once

#include <cstdint>
#include <span>

#include "Base/utils/LectorBytes.h"
#include "Medios/LibreriaGrafica/Grafico.h"

// Hands each row's data to lee, in order; a row that lies outside the data gets none, nor do those beyond
// Grafico::kMaximoLeido. False, and no row, for an impossible size or a table that is too short.
template <class Lee>
bool RecorreFilasDeFichero(int ancho, int alto, std::span<const uint8_t> tabla,
                           std::span<const uint8_t> datos, Lee lee) {
  if (ancho < 0 || alto < 0 || ancho > Grafico::kLadoMaximo || alto > Grafico::kLadoMaximo ||
      tabla.size() / sizeof(uint32_t) < static_cast<size_t>(alto))
    return false;
  LectorBytes lector(tabla);
  size_t leidos = 0;
  for (int y = 0; y < alto; ++y) {
    const uint32_t donde = lector.U32();
    LectorBytes fila(donde < datos.size() && leidos < Grafico::kMaximoLeido ? datos.subspan(donde)
                                                                            : datos.first(0));
    lee(fila);
    leidos += fila.Posicion();
  }
  return true;
}
