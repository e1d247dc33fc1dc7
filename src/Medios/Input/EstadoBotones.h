// Which of the watched keys and mouse buttons are held down, in two words that a recording can keep.
#pragma once

#include <array>
#include <cstdint>

#include "Medios/Input/EventoInput.h"

struct EstadoBotones {
  static constexpr std::array kVigiladas = {
      tecla::kArriba, tecla::kAbajo,   tecla::kIzquierda, tecla::kDerecha, tecla::kControl,    tecla::kShift,
      tecla::kAlt,    tecla::kEspacio, tecla::kSuma,      tecla::kResta,   tecla::kMultiplica, tecla::kDivide,
      tecla::kInicio, tecla::kFin,     tecla::kF10,       tecla::kF11,     tecla::kEnter,      tecla::kTab};

  uint32_t teclas = 0;  // bit i + 1: the i-th watched key
  uint32_t raton = 0;   // bit 0 left, 1 middle, 2 right

  // Keys that aren't watched are never held.
  constexpr void PonTecla(int codigo, bool pulsada) {
    teclas = pulsada ? teclas | Bit(codigo) : teclas & ~Bit(codigo);
  }
  constexpr bool Tecla(int codigo) const { return teclas & Bit(codigo); }
  constexpr bool Boton(int bit) const { return raton >> bit & 1; }

  bool operator==(const EstadoBotones&) const = default;

 private:
  static constexpr uint32_t Bit(int codigo) {
    for (size_t i = 0; i < kVigiladas.size(); ++i)
      if (kVigiladas[i] == codigo) return 2u << i;
    return 0;
  }
};
