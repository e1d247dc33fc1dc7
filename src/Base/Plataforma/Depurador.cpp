#include "Base/Plataforma/Depurador.h"

#include <csignal>
#include <fstream>
#include <string>

namespace plataforma {

void ParaEnDepurador() {
  std::ifstream estado("/proc/self/status");
  for (std::string campo; estado >> campo;) {
    if (campo != "TracerPid:") continue;
    int depurador = 0;
    if (estado >> depurador && depurador != 0) std::raise(SIGTRAP);
    return;
  }
}

}  // namespace plataforma
