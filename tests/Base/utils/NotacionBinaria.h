// Writes the binary form of the notation: by hand, node by node, or from a text.
#pragma once

#include <bit>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "Base/utils/LectorNotacion.h"

struct NotacionBinaria {
  struct Par {
    uint32_t a, b;
  };
  std::vector<Par> nodos, registros, miembros, listas;
  std::vector<uint32_t> elementos;
  std::string nombres, textos;

  static uint32_t Numero(float v) { return std::bit_cast<uint32_t>(v); }
  static uint32_t Guarda(std::string& textos, std::string_view t) {
    const auto donde = static_cast<uint32_t>(textos.size());
    textos.append(t).push_back('\0');
    return donde;
  }
  std::string Bytes() const;

  // A text without macro calls, such as ElementoNotacion::EscribeTexto writes.
  static std::string DeTexto(const std::string& texto);

  // Whether the binary form keeps a word as a number.
  static bool EsNumero(std::string_view palabra);

 private:
  uint32_t Convierte(LectorNotacion& lector, Token primero);
};
