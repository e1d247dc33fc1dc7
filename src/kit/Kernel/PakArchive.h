// The kit's files: those of its table of contents from its archive, all others loose from the same folder.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace kit {

struct PakEntry {
  std::string_view nombre;
  uint32_t posicion, tamano;
  uint32_t hash = 0;  // stands for the name where that isn't to be kept
};

constexpr std::string_view kArchivo = "VrelFile.pak";
inline constexpr PakEntry kIndice[] = {
#include "kit/Kernel/Indice.inc"
};

uint32_t PakNameHash(std::string_view nombre);
// Bytes that lie at that place of the archive; done twice, they are as before.
void Revuelve(std::span<uint8_t> bytes, uint32_t posicion);

class PakArchive {
 public:
  explicit PakArchive(std::string carpetaKit, std::span<const PakEntry> entradas = kIndice)
      : carpeta(std::move(carpetaKit)), indice(entradas) {}

  // Read once, and kept. None for a file that is missing or cut short; a loose one never stands in for one
  // of the table.
  std::optional<std::span<const uint8_t>> Lee(std::string_view nombre);

 private:
  std::optional<std::vector<uint8_t>> LeeDeDisco(std::string_view nombre) const;

  std::string carpeta;  // ends in "/"
  std::span<const PakEntry> indice;
  std::map<std::string, std::optional<std::vector<uint8_t>>, std::less<>> leidos;
};

inline std::string_view ComoTexto(std::span<const uint8_t> bytes) {
  const std::string_view texto(reinterpret_cast<const char*>(bytes.data()), bytes.size());
  return texto.substr(0, texto.find('\0'));  // the archive fills a file's place with zeros
}

}  // namespace kit
