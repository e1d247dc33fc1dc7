// For tables with a row for each value of an enum: whether each row stands at the place of its own value.
#pragma once

#include <cstddef>
#include <functional>
#include <iterator>

constexpr bool EnOrden(const auto& tabla, auto valor) {
  for (size_t i = 0; i < std::size(tabla); ++i)
    if (static_cast<size_t>(std::invoke(valor, tabla[i])) != i) return false;
  return true;
}
