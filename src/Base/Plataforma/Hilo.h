// Threads for work that can also be done without them.
#pragma once

#include <system_error>
#include <thread>
#include <utility>

namespace plataforma {

// None, and not joinable, where the system gives no more: the caller does the work itself then.
template <class F>
std::jthread ArrancaHilo(F&& trabajo) {
  try {
    return std::jthread(std::forward<F>(trabajo));
  } catch (const std::system_error&) {
    return {};
  }
}

}  // namespace plataforma
