/*
 * Makes blank pictures, and reads a file of unknown format by trying one reader after the other
 * until one accepts it.
 */
#include "Medios/LibreriaGrafica/Imagen.h"

bool Imagen::Crea(int anchoPixeles, int altoPixeles, int bitsPixel) {
  if (anchoPixeles <= 0 || altoPixeles <= 0 || anchoPixeles > kLadoMaximo || altoPixeles > kLadoMaximo)
    return false;
  ancho = anchoPixeles;
  alto = altoPixeles;
  bits = bitsPixel;
  // Counts whole bytes, so depths below 8 must be rounded up by the caller, as LeeBMP does.
  pixeles.assign(static_cast<size_t>(ancho) * alto * (bits / 8), 0);
  return true;
}

std::optional<Imagen> LeeImagen(std::span<const uint8_t> fichero) {
  for (const auto lee : {LeeBMP, LeePCX, LeeIFF, LeeTarga})
    if (auto imagen = lee(fichero)) return imagen;
  return std::nullopt;
}
