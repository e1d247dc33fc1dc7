/*
 * Looks a kit file up by name and keeps what it read. Lee answers from its map and goes to
 * LeeDeDisco for a new name, which searches the index, reads from the archive or a loose file, and
 * passes archived bytes through Revuelve. Whatever makes the archive must use the same hash, table
 * and positions.
 */
#include "kit/Kernel/PakArchive.h"

#include <algorithm>
#include <array>
#include <filesystem>
#include <fstream>

#include "Base/utils/Tipos.h"

namespace kit {

namespace {

// They keep the files from a casual look, no more: any values do, as long as the archive is made with them.
constexpr uint32_t kConstanteHash = 0x5A3C96E1;
constexpr auto kTabla = [] {
  std::array<uint8_t, 256> tabla{};
  for (uint32_t x = 1; uint8_t & byte : tabla)
    byte = static_cast<uint8_t>((x = x * 1664525 + 1013904223) >> 24);
  return tabla;
}();

}  // namespace

uint32_t PakNameHash(std::string_view nombre) {
  uint32_t suma = 0;
  for (size_t i = 0; i < nombre.size(); ++i) suma += uint32_t{static_cast<uint8_t>(nombre[i])} << 8 * (i % 3);
  // The top bit keeps the hash from being 0, which in an entry means that the name itself is
  // compared.
  return (suma ^ kConstanteHash) | 0x80000000;
}

void Revuelve(std::span<uint8_t> bytes, uint32_t posicion) {
  for (uint8_t& byte : bytes) {
    // The key hangs on the place in the archive, so a piece needs its true position: at 0x1235 it
    // is kTabla[0x35] ^ 0x12, the second byte of 0x1234.
    byte ^= kTabla[posicion % 256] ^ static_cast<uint8_t>((posicion & ~3u) >> 8 * (posicion % 4));
    ++posicion;
  }
}

std::optional<std::span<const uint8_t>> PakArchive::Lee(std::string_view nombre) {
  auto leido = leidos.find(nombre);
  // A failure is kept too, so a file that appears later isn't found. Map nodes stay put, so spans
  // given out before remain valid.
  if (leido == leidos.end()) leido = leidos.emplace(nombre, LeeDeDisco(nombre)).first;
  if (!leido->second) return std::nullopt;
  return *leido->second;
}

std::optional<std::vector<uint8_t>> PakArchive::LeeDeDisco(std::string_view nombre) const {
  const auto entrada = std::ranges::find_if(indice, [&](const PakEntry& e) {
    return e.hash ? e.hash == PakNameHash(nombre) : IgualSinCaja(e.nombre, nombre);
  });
  const bool suelto = entrada == indice.end();
  const std::string ruta = carpeta + std::string(suelto ? nombre : kArchivo);
  std::error_code error;
  const uintmax_t largo = std::filesystem::file_size(ruta, error);
  if (error) return std::nullopt;
  std::vector<uint8_t> bytes(suelto ? largo : entrada->tamano);
  std::ifstream fichero(ruta, std::ios::binary);
  fichero.seekg(suelto ? 0 : entrada->posicion);
  if (!fichero.read(reinterpret_cast<char*>(bytes.data()), std::ssize(bytes))) return std::nullopt;
  if (!suelto) Revuelve(bytes, entrada->posicion);
  return bytes;
}

}  // namespace kit
