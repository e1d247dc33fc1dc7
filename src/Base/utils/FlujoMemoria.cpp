#include "Base/utils/FlujoMemoria.h"

#include <algorithm>
#include <array>
#include <cstring>

#include "Base/utils/Crc32.h"
#include "Base/utils/Informe.h"
#include "Base/utils/LectorBytes.h"
#include "Base/utils/SistemaFicheros.h"

namespace {

// A saved game: these letters, the length of its contents in 32 bits, the contents, their CRC-32. The oldest
// ones end without it.
constexpr std::string_view kMarcaPartida = "SAVT";

}  // namespace

void FlujoMemoria::Relleno(size_t n) {
  std::array<uint8_t, 64> ceros{};
  for (; n > 0; n -= std::min(n, ceros.size())) Bytes(ceros.data(), std::min(n, ceros.size()));
}

void FlujoMemoria::CadenaConCero(std::string& texto) {
  if (Guarda()) return Bytes(texto.data(), std::strlen(texto.c_str()) + 1);
  texto.clear();
  char letra = 0;
  for (Campo(letra); letra; Campo(letra)) texto += letra;
  if (Fallo()) texto.clear();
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

void FlujoMemoria::Puntos(std::vector<Punto2>& puntos) {
  puntos.resize(Cuenta(puntos.size(), sizeof(Punto2)));
  for (Punto2& punto : puntos) Campo(punto);
}

void FlujoMemoria::Etiqueta(std::string_view cuatro) {
  char letras[5] = {};
  if (Guarda()) std::copy_n(cuatro.begin(), 4, letras);
  Bytes(letras, 4);
  if (!Guarda() && cuatro != std::string_view(letras, 4))
    Falla("the record " + std::string(cuatro) + " is missing");
}

void FlujoMemoria::Elemento(std::string_view clase, std::string_view nombre) {
  std::string nuevo(clase);
  if (!nombre.empty()) nuevo.append(" ").append(nombre);
  CambiaElemento(std::move(nuevo));
}

void FlujoMemoria::Falla(std::string_view m) {
  if (Fallo()) return;
  if (!elemento.empty()) motivo.append(elemento).append(": ");
  motivo.append(m);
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

std::string FlujoEscritura::ComoFichero() const {
  if (Fallo() || datos.empty()) return {};
  const uint32_t longitud = static_cast<uint32_t>(datos.size());
  std::string fichero(kMarcaPartida);
  fichero.reserve(fichero.size() + sizeof longitud + datos.size() + sizeof(uint32_t));
  fichero.append(reinterpret_cast<const char*>(&longitud), sizeof longitud);
  fichero.append(datos.begin(), datos.end());
  const uint32_t crc = ActualizaCrc(0, datos);
  fichero.append(reinterpret_cast<const char*>(&crc), sizeof crc);
  return fichero;
}

std::optional<FlujoLectura> FlujoLectura::CargaDeFichero(std::string_view nombre) {
  const auto fichero = sistemaFicheros->LeeFicheroEntero(nombre);
  if (!fichero) return std::nullopt;
  auto flujo = DePartida(*fichero);
  if (!flujo)
    Informa(Gravedad::Error, "%.*s: not a saved game, or damaged", static_cast<int>(nombre.size()),
            nombre.data());
  return flujo;
}

std::optional<FlujoLectura> FlujoLectura::DePartida(std::span<const uint8_t> fichero) {
  LectorBytes lector(fichero);
  if (lector.Texto(kMarcaPartida.size()) != kMarcaPartida) return std::nullopt;
  const auto datos = lector.Toma(lector.U32());
  if (datos.empty()) return std::nullopt;
  if (lector.Restan() >= sizeof(uint32_t) && lector.U32() != ActualizaCrc(0, datos)) return std::nullopt;
  return FlujoLectura({datos.begin(), datos.end()});
}
