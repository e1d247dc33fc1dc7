// Large blocks of memory, and how much there is in use.
#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>

namespace plataforma {

// Not cleared. For what is filled from its start on: where the system has large pages, a block of some
// megabytes gets those, since touching thousands of small ones takes longer than filling them.
std::unique_ptr<uint8_t[]> NuevoBloque(size_t bytes);

// What the program has, as of the last second: finding out takes a while.
struct UsoMemoria {
  // Pieces, by new and delete, but for some that a thread has yet to tell.
  int64_t pedidos = 0, liberados = 0, maximoVivos = 0;
  size_t enUso = 0, maxima = 0;  // bytes; the second one of all that the system gave it
  int bloquesLibres = 0;         // pieces that could be used again
  int bloquesLiberados = 0;      // and those just given back, which the next requests get first
};
UsoMemoria MideMemoria();

}  // namespace plataforma
