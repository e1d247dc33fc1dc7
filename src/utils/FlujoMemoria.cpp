#include "utils/FlujoMemoria.h"

#include <algorithm>
#include <array>
#include <cstring>

void FlujoMemoria::Relleno(size_t n) {
  std::array<uint8_t, 64> ceros{};
  for (; n > 0; n -= std::min(n, ceros.size())) Bytes(ceros.data(), std::min(n, ceros.size()));
}

void FlujoMemoria::Cadena(std::string& texto) {
  uint32_t bytes = static_cast<uint32_t>(texto.size()) + 1;
  Campo(bytes);
  if (Guarda()) {
    Bytes(texto.data(), bytes);
    return;
  }
  texto.clear();
  if (bytes > Restan()) return Falla("a text is longer than the data");
  texto.resize(bytes);
  Bytes(texto.data(), bytes);
  texto.resize(std::min(texto.find('\0'), texto.size()));
}

void FlujoMemoria::Nombre(Nombre32& nombre) {
  std::string texto(nombre.Vista());
  Cadena(texto);
  if (!Guarda()) nombre = texto;
}

uint32_t FlujoMemoria::Cuenta(size_t cuantos, size_t bytesPorElemento) {
  uint32_t n = static_cast<uint32_t>(cuantos);
  Campo(n);
  if (!Guarda() && n * static_cast<uint64_t>(bytesPorElemento) > Restan()) {
    Falla("a count is larger than the data");
    return 0;
  }
  return n;
}

void FlujoMemoria::Etiqueta(std::string_view cuatro) {
  char letras[5] = {};
  if (Guarda()) std::copy_n(cuatro.begin(), 4, letras);
  Bytes(letras, 4);
  if (!Guarda() && cuatro != std::string_view(letras, 4)) Falla("the record " + std::string(cuatro) + " is missing");
}

void FlujoMemoria::Falla(std::string m) {
  if (motivo.empty()) motivo = std::move(m);
}

void FlujoEscritura::Bytes(void* origen, size_t n) {
  const auto* b = static_cast<const uint8_t*>(origen);
  if (!Fallo()) datos.insert(datos.end(), b, b + n);
}

void FlujoLectura::Bytes(void* destino, size_t n) {
  if (n > Restan()) Falla("the data end too soon");
  if (Fallo()) {
    std::memset(destino, 0, n);
    return;
  }
  std::memcpy(destino, datos.data() + posicion, n);
  posicion += n;
}
