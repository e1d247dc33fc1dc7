// Packed files that are kept beside the tests.
#pragma once

#include <zlib.h>

#include <array>
#include <cstdint>
#include <filesystem>
#include <span>
#include <stdexcept>
#include <vector>

inline std::vector<uint8_t> LeeGz(const std::filesystem::path& fichero) {
  std::vector<uint8_t> bytes;
  std::array<uint8_t, 1 << 14> trozo;
  const gzFile f = gzopen(fichero.c_str(), "rb");
  for (int n; (n = gzread(f, trozo.data(), trozo.size())) > 0;)
    bytes.insert(bytes.end(), trozo.begin(), trozo.begin() + n);
  if (gzclose(f) != Z_OK) throw std::runtime_error(fichero.string() + " can't be read");
  return bytes;
}

inline void EscribeGz(const std::filesystem::path& fichero, std::span<const uint8_t> bytes) {
  const gzFile f = gzopen(fichero.c_str(), "wb9");
  const int escritos = gzwrite(f, bytes.data(), static_cast<unsigned>(bytes.size()));
  if (gzclose(f) != Z_OK || escritos != static_cast<int>(bytes.size()))
    throw std::runtime_error(fichero.string() + " can't be written");
}
