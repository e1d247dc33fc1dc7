// Puts little-endian fields one after the other: what LectorBytes reads.
#pragma once

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>

class EscritorBytes {
 public:
  template <class T>
  void Pon(T v) {
    bytes.append(reinterpret_cast<const char*>(&v), sizeof v);
  }
  void Entero(auto v) { Pon(static_cast<uint32_t>(v)); }
  void Reales(auto... v) { (Pon(static_cast<float>(v)), ...); }
  void Texto(std::string_view t, size_t n) {
    bytes.append(t.substr(0, n)).append(n - std::min(n, t.size()), '\0');
  }
  void Ceros(size_t n) { bytes.append(n, '\0'); }

  // A 32-bit field whose value is known later only.
  size_t Hueco() {
    Entero(0);
    return bytes.size() - 4;
  }
  void Llena(size_t hueco, auto v) {
    const auto valor = static_cast<uint32_t>(v);
    std::memcpy(&bytes[hueco], &valor, sizeof valor);
  }

  std::string bytes;
};
