#include "Plataforma/Memoria.h"

#include <sys/mman.h>

namespace plataforma {

std::unique_ptr<uint8_t[]> NuevoBloque(size_t bytes) {
  constexpr size_t kPaginaGrande = size_t{2} << 20;
  auto bloque = std::make_unique_for_overwrite<uint8_t[]>(bytes);
  void* alineado = bloque.get();
  // Only advice: the block serves as well when it isn't taken.
  if (std::align(kPaginaGrande, kPaginaGrande, alineado, bytes))
    madvise(alineado, bytes / kPaginaGrande * kPaginaGrande, MADV_HUGEPAGE);
  return bloque;
}

}  // namespace plataforma
