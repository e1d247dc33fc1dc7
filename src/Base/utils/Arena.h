// Memory for objects that all end together: taken by advancing a pointer, given back in one go.
#pragma once

#include <algorithm>
#include <cstddef>
#include <cstring>
#include <memory>
#include <new>
#include <span>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

class Arena {
 public:
  Arena() = default;
  Arena(const Arena&) = delete;
  Arena& operator=(const Arena&) = delete;

  // Aligned for pointers and doubles.
  void* Toma(size_t bytes) {
    bytes = (bytes + 7) & ~size_t{7};
    if (bytes > static_cast<size_t>(fin - libre)) NuevoBloque(bytes);
    return std::exchange(libre, libre + bytes);
  }

  // No destructor runs when the arena ends.
  template <class T, class... Args>
  T* Crea(Args&&... args) {
    static_assert(std::is_trivially_destructible_v<T> && alignof(T) <= 8);
    return new (Toma(sizeof(T))) T(std::forward<Args>(args)...);
  }

  template <class T>
  std::span<T> Copia(const T* datos, size_t cuantos) {
    static_assert(std::is_trivially_copyable_v<T> && alignof(T) <= 8);
    if (cuantos == 0) return {};
    T* copia = static_cast<T*>(Toma(cuantos * sizeof(T)));
    std::memcpy(static_cast<void*>(copia), datos, cuantos * sizeof(T));
    return {copia, cuantos};
  }

  // The copy is followed by a zero.
  std::string_view Copia(std::string_view texto) {
    char* copia = static_cast<char*>(Toma(texto.size() + 1));
    texto.copy(copia, texto.size());
    copia[texto.size()] = 0;
    return {copia, texto.size()};
  }

 private:
  // Blocks grow with the need, but stay small enough for the heap to hand them out again. Out of line, so
  // that Toma is short enough to be inlined.
  [[gnu::noinline]] void NuevoBloque(size_t minimo) {
    const size_t bytes = std::max(minimo, siguiente);
    siguiente = std::min<size_t>(siguiente * 2, 65536);
    bloques.push_back(std::make_unique_for_overwrite<std::byte[]>(bytes));
    libre = bloques.back().get();
    fin = libre + bytes;
  }

  std::vector<std::unique_ptr<std::byte[]>> bloques;
  std::byte* libre = nullptr;
  std::byte* fin = nullptr;
  size_t siguiente = 1024;
};
