// The program's random generator. Seeded by name, it makes the same choices on every run and every machine.
#pragma once

#include <concepts>
#include <cstdint>
#include <string_view>

#include "Base/utils/FlujoMemoria.h"

// Each object embeds its own, seeded from its token or a fixed text, so that no draw depends on another
// object.
class GeneradorAleatorio {
 public:
  static constexpr int kMaximo = 0x7FFF;

  constexpr GeneradorAleatorio() = default;
  constexpr explicit GeneradorAleatorio(std::string_view nombre) { SiembraConNombre(nombre); }

  constexpr void SiembraConNombre(std::string_view nombre) {
    semilla = 0x12345678;
    // Characters above 127 count as negative numbers.
    for (const char c : nombre.substr(0, nombre.find('\0')))
      semilla = ((semilla << 7) * static_cast<uint32_t>(static_cast<int8_t>(c))) ^ 0xBACABEFA;
    sembrado = true;
  }
  constexpr void Olvida() { sembrado = false; }
  constexpr bool Sembrado() const { return sembrado; }

  // 0 to kMaximo.
  constexpr int Siguiente() {
    semilla = semilla * 214013 + 2531011;
    return static_cast<int>(semilla >> 16 & kMaximo);
  }

  // One of so many: 0 to cuantos - 1.
  template <std::integral T>
  constexpr T Hasta(T cuantos) {
    return static_cast<T>(Siguiente() % cuantos);
  }

  constexpr float Entre(float desde, float hasta) {
    return desde + (hasta - desde) * static_cast<float>(Siguiente()) / kMaximo;
  }

  void Serializa(FlujoMemoria& flujo) {
    flujo.Campo(sembrado);
    if (!sembrado) return;
    flujo.Campo(semilla);
    flujo.Relleno(4);
  }

 private:
  bool sembrado = false;
  uint32_t semilla = 0;
};
