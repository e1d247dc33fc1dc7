#include "Base/Plataforma/Memoria.h"

#include <malloc.h>
#include <sys/mman.h>
#include <sys/resource.h>

#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <new>
#include <utility>

#include "Base/Plataforma/Reloj.h"

namespace {

// Also counted before the program's own objects are there, and after their end.
constinit std::atomic<int64_t> pedidos = 0, liberados = 0, maximoVivos = 0;

// A thread hands its counts over when it has so many: threads that share a counter wait for each other.
constexpr int32_t kTanda = 64;
constinit thread_local int32_t pedidosDelHilo = 0, liberadosDelHilo = 0;

void Entrega() {
  const int64_t p = pedidos.fetch_add(std::exchange(pedidosDelHilo, 0), std::memory_order_relaxed);
  const int64_t l = liberados.fetch_add(std::exchange(liberadosDelHilo, 0), std::memory_order_relaxed);
  if (p - l > maximoVivos.load(std::memory_order_relaxed))
    maximoVivos.store(p - l, std::memory_order_relaxed);
}

[[maybe_unused]] void* AnotaPedido(void* bloque) {
  if (!bloque) throw std::bad_alloc();
  if (++pedidosDelHilo >= kTanda) Entrega();
  return bloque;
}

[[maybe_unused]] void AnotaLiberado(void* bloque) {
  if (bloque && ++liberadosDelHilo >= kTanda) Entrega();
  std::free(bloque);
}

}  // namespace

// All the other forms end in these. A sanitizer keeps its own, which tell more.
#if defined(__has_feature)
#define CON_SANITIZADOR __has_feature(address_sanitizer)
#elif defined(__SANITIZE_ADDRESS__)
#define CON_SANITIZADOR 1
#else
#define CON_SANITIZADOR 0
#endif
#if !CON_SANITIZADOR
void* operator new(size_t bytes) { return AnotaPedido(std::malloc(std::max<size_t>(bytes, 1))); }
void* operator new(size_t bytes, std::align_val_t alineado) {
  const auto a = static_cast<size_t>(alineado);
  return AnotaPedido(std::aligned_alloc(a, (std::max<size_t>(bytes, 1) + a - 1) / a * a));
}
void operator delete(void* bloque) noexcept { AnotaLiberado(bloque); }
void operator delete(void* bloque, size_t) noexcept { AnotaLiberado(bloque); }
void operator delete(void* bloque, std::align_val_t) noexcept { AnotaLiberado(bloque); }
void operator delete(void* bloque, size_t, std::align_val_t) noexcept { AnotaLiberado(bloque); }
#endif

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
    uso = {.pedidos = pedidos,
           .liberados = liberados,
           .maximoVivos = maximoVivos,
           .enUso = info.uordblks + info.hblkhd,
           .maxima = static_cast<size_t>(recursos.ru_maxrss) * 1024,
           .bloquesLibres = static_cast<int>(info.ordblks),
           .bloquesLiberados = static_cast<int>(info.smblks)};
    caduca = ahora + kFrecuencia;
  }
  return uso;
}

}  // namespace plataforma
