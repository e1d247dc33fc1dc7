#include "Base/utils/PoolNodos.h"

#include <algorithm>
#include <new>

namespace {

size_t Alineado(size_t bytes) {
  constexpr size_t a = alignof(std::max_align_t);
  return (std::max(bytes, sizeof(void*)) + a - 1) / a * a;
}

}  // namespace

PoolNodos::PoolNodos(size_t bytes, size_t porBloque)
    : bytesElemento(Alineado(bytes)), elementosPorBloque(porBloque) {}

void* PoolNodos::Toma() {
  void* elemento;
  if (libres) {
    elemento = libres;
    libres = libres->siguiente;
  } else {
    if (bloques.empty() || cortados == elementosPorBloque) {
      std::unique_ptr<std::byte[]> bloque(new (std::nothrow) std::byte[bytesElemento * elementosPorBloque]);
      if (!bloque) return nullptr;
      bloques.push_back(std::move(bloque));
      cortados = 0;
    }
    elemento = bloques.back().get() + bytesElemento * cortados++;
  }
  return elemento;
}

void PoolNodos::Devuelve(void* elemento) {
  if (!elemento) return;
  libres = new (elemento) Libre{libres};
}
