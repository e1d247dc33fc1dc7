#include "Base/utils/FicheroMemoria.h"

#include <algorithm>

size_t FicheroMemoria::Lee(void* buffer, size_t n) {
  const size_t leidos = std::min(n, bytes.size() - posicion);
  std::copy_n(bytes.data() + posicion, leidos, static_cast<uint8_t*>(buffer));
  posicion += leidos;
  return leidos;
}

size_t FicheroMemoria::Escribe(const void* buffer, size_t n) {
  if (bytes.size() - posicion < n) bytes.resize(posicion + n);
  std::copy_n(static_cast<const uint8_t*>(buffer), n, bytes.data() + posicion);
  posicion += n;
  return n;
}

bool FicheroMemoria::Busca(int64_t donde, Desde desde) {
  const int64_t origen = desde == Desde::Posicion ? Posicion() : desde == Desde::Principio ? 0 : Longitud();
  if (donde < -origen || donde > Longitud() - origen) return false;
  posicion = static_cast<size_t>(origen + donde);
  return true;
}
