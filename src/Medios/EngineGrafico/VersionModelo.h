// What the versions of model files differ in, and how their readers take counts and vectors from them.
#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

#include "Base/utils/LectorBytes.h"
#include "Base/utils/Tipos.h"

struct VersionModelo {
  std::string_view letras;
  bool nombresPartes, nombresFilas, reservaPartes;  // the rows' names come with the materials'
  bool compacta;                                    // small numbers in faces, and keys in place of samples
  bool marcaTriangulos;  // a byte before the mesh tells whether only triangles are drawn
  bool framesDeMenos;    // an animation has one frame more than is written
};

constexpr VersionModelo kVersionesModelo[] = {
    {"1010", false, false, false, false, false, true}, {"1020", true, false, false, false, false, true},
    {"1030", true, true, false, false, false, true},   {"1040", true, true, true, false, false, true},
    {"1050", true, true, true, true, false, false},    {"1060", true, true, true, true, true, true}};

// A count of things that take at least so many bytes each.
inline size_t LeeCuenta(LectorBytes& lector, size_t bytesCadaUno, const char* que) {
  const uint32_t n = lector.U32();
  if (lector.Fallo() || n > lector.Restan() / bytesCadaUno)
    throw std::runtime_error(std::string("it has too few bytes for its ") + que);
  return n;
}

inline Vector3 LeeVector(LectorBytes& lector) {
  const float x = lector.F32(), y = lector.F32(), z = lector.F32();
  return {x, y, z};
}
