// Large blocks of memory.
#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>

namespace plataforma {

// Not cleared. For what is filled from its start on: where the system has large pages, a block of some
// megabytes gets those, since touching thousands of small ones takes longer than filling them.
std::unique_ptr<uint8_t[]> NuevoBloque(size_t bytes);

}  // namespace plataforma
