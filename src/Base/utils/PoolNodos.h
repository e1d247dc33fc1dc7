// A pool of equal-sized elements: carves large blocks and hands freed elements out again, last in, first out.
#pragma once

#include <cstddef>
#include <memory>
#include <vector>

class PoolNodos {
 public:
  PoolNodos(size_t bytesElemento, size_t elementosPorBloque);

  // An element without contents; null only when memory is exhausted. The first one allocates the first block.
  void* Toma();
  // Gives an element back; null is ignored.
  void Devuelve(void* elemento);

 private:
  struct Libre {
    Libre* siguiente;
  };

  size_t bytesElemento, elementosPorBloque;
  std::vector<std::unique_ptr<std::byte[]>> bloques;
  size_t cortados = 0;  // elements already carved from the newest block
  Libre* libres = nullptr;
};

// The program's pool for list nodes of this size. It outlives every list, those of static objects too.
template <size_t Bytes>
PoolNodos& PoolDe() {
  static PoolNodos& pool = *new PoolNodos(Bytes, 4000);
  return pool;
}
