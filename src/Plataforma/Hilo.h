// A thread that can be asked to stop and is always waited for.
#pragma once

#include <functional>
#include <thread>

namespace plataforma {

class Hilo {
 public:
  ~Hilo() { Termina(); }
  bool Arranca(std::function<void(std::stop_token)> trabajo);
  void Termina();  // asks, then waits
  bool EnMarcha() const { return hilo.joinable(); }

 private:
  std::jthread hilo;
};

}  // namespace plataforma
