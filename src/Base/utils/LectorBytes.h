// Reads little-endian fields from a block of memory and never beyond it; the base of every file reader.
#pragma once

#include <bit>
#include <cstdint>
#include <cstring>
#include <span>
#include <string_view>
#include <type_traits>

// A read past the end gives zeros and sets Fallo() for good, so a reader may test once, after a whole record.
class LectorBytes {
 public:
  LectorBytes() = default;
  explicit LectorBytes(std::span<const uint8_t> b) : bytes(b) {}

  template <class T>
  requires std::is_arithmetic_v<T> T Lee() {
    static_assert(std::endian::native == std::endian::little);
    T valor{};
    if (const auto trozo = Toma(sizeof(T)); trozo.size() == sizeof(T))
      std::memcpy(&valor, trozo.data(), sizeof(T));
    return valor;
  }
  uint8_t U8() { return Lee<uint8_t>(); }
  uint16_t U16() { return Lee<uint16_t>(); }
  uint32_t U32() { return Lee<uint32_t>(); }
  int32_t I32() { return Lee<int32_t>(); }
  float F32() { return Lee<float>(); }

  // The next n bytes, or none (and a failure) when fewer are left.
  std::span<const uint8_t> Toma(size_t n) {
    if (n > Restan()) {
      fallo = true;
      posicion = bytes.size();
      return {};
    }
    const auto trozo = bytes.subspan(posicion, n);
    posicion += n;
    return trozo;
  }

  // A text field of n bytes, ended by its first zero.
  std::string_view Texto(size_t n) {
    const auto trozo = Toma(n);
    const std::string_view t(reinterpret_cast<const char*>(trozo.data()), trozo.size());
    return t.substr(0, t.find('\0'));
  }

  void Ve(size_t donde) {
    if (donde > bytes.size()) fallo = true;
    posicion = donde > bytes.size() ? bytes.size() : donde;
  }
  size_t Posicion() const { return posicion; }
  size_t Restan() const { return bytes.size() - posicion; }
  bool Fallo() const { return fallo; }

 private:
  std::span<const uint8_t> bytes;
  size_t posicion = 0;
  bool fallo = false;
};
