#include "Base/Plataforma/Memoria.h"

#include <malloc.h>
#include <sys/mman.h>
#include <sys/resource.h>

#include "Base/Plataforma/Reloj.h"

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

UsoMemoria MideMemoria() {
  static UsoMemoria uso;
  static int64_t caduca = 0;
  if (const int64_t ahora = Cuenta(); ahora >= caduca) {
    const struct mallinfo2 info = mallinfo2();
    rusage recursos{};
    getrusage(RUSAGE_SELF, &recursos);
    uso = {info.uordblks + info.hblkhd, static_cast<size_t>(recursos.ru_maxrss) * 1024,
           static_cast<int>(info.ordblks)};
    caduca = ahora + kFrecuencia;
  }
  return uso;
}

}  // namespace plataforma
