// Loads files of the bracketed notation, in text or binary form, into trees that the caller owns.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string_view>

#include "Base/utils/ElementoNotacion.h"

class AlmacenMacros;

// A whole file as a tree. Its nodes and their texts live as long as it does.
class ArbolNotacion {
 public:
  virtual ~ArbolNotacion() = default;
  virtual const ElementoNotacion& Raiz() const = 0;
};

class GestorNotacion {
 public:
  // Null when the file is missing (silently: many files are optional) or does not read (reported with file
  // and line). The macro store keeps macro files between loads; without one, a temporary store serves.
  std::unique_ptr<ArbolNotacion> CargaFichero(std::string_view nombre, AlmacenMacros* almacen = nullptr);

  // The same from memory; the name only serves the report.
  std::unique_ptr<ArbolNotacion> LeeTexto(std::string_view texto, AlmacenMacros* almacen = nullptr,
                                          std::string_view nombre = "text");
  std::unique_ptr<ArbolNotacion> LeeBytes(std::span<const uint8_t> bytes, AlmacenMacros* almacen = nullptr,
                                          std::string_view nombre = "data");

  // Data may hold one value for each difficulty: 0 easy, 1 normal, 2 hard. Asked anew at every such value.
  std::function<int()> dificultad = [] { return 0; };
};

extern GestorNotacion* gestorNotacion;
