#include "utils/PoolNodos.h"

#include <algorithm>
#include <new>

namespace {

size_t Alineado(size_t bytes) {
  constexpr size_t a = alignof(std::max_align_t);
  return (std::max(bytes, sizeof(void*)) + a - 1) / a * a;
}

}  // namespace

PoolNodos::PoolNodos(size_t bytes, size_t porBloque) : bytesElemento(Alineado(bytes)), elementosPorBloque(porBloque) {}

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
  ++enUso;
  return elemento;
}

void PoolNodos::Devuelve(void* elemento) {
  if (!elemento) return;
  libres = new (elemento) Libre{libres};
  --enUso;
}

void PoolNodos::Libera() {
  bloques.clear();
  libres = nullptr;
  cortados = enUso = 0;
}

bool PoolNodos::Contiene(const void* direccion) const {
  const auto* d = static_cast<const std::byte*>(direccion);
  return std::any_of(bloques.begin(), bloques.end(), [&](const auto& b) {
    return !std::less<>()(d, b.get()) && std::less<>()(d, b.get() + bytesElemento * elementosPorBloque);
  });
}
