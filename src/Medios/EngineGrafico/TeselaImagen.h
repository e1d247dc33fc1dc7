// The tiles that large pictures are cut into: 64 x 64 pixels in 3592 bytes.
//
// A tile begins with 8 bytes that tell which of its 64 blocks hold anything. A block has 8 x 8 pixels: each
// quarter has a bank of 16 brightnesses, each 2 x 2 group the number of its hue, and each pixel one of the 16
// brightnesses.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

class TransformacionColor;

inline constexpr int kLadoTesela = 64;
inline constexpr size_t kBytesTesela = 3592;

using TeselaCodificada = std::array<uint8_t, kBytesTesela>;

// All colours of a picture file: 16 banks of 1024 hues of 16 brightnesses.
class ColoresTeselas {
 public:
  static constexpr size_t kBytesFichero = 320;  // 16 x 16 values of Y, 32 of Cb, 32 of Cr
  static constexpr size_t kPorTono = 16, kPorBanco = 1024 * kPorTono, kColores = 16 * kPorBanco;

  // With a transformation there is a second set, of lit colours.
  ColoresTeselas(std::span<const uint8_t, kBytesFichero> yuv, const TransformacionColor* luz);

  std::span<const uint16_t, kColores> Colores(bool conLuz) const {
    return std::span<const uint16_t, kColores>(conLuz && !iluminados.empty() ? iluminados : colores);
  }

 private:
  std::vector<uint16_t> colores, iluminados;
};

bool EstaVacia(const TeselaCodificada& tesela);  // it shows nothing
// Into rows that lie so many pixels apart.
void Descomprime(const TeselaCodificada& tesela, std::span<const uint16_t, ColoresTeselas::kColores> colores,
                 uint16_t* pixeles, size_t paso);
