// Lets a thread bring a file to the disk, so that the game needn't wait for it.
#pragma once

#include <functional>
#include <future>
#include <string>
#include <string_view>
#include <thread>

class EscritorAparte {
 public:
  // Begins when the one before is done, and ends before this object does. Gives what escribe answers.
  std::future<bool> Escribe(std::string ruta, std::function<bool()> escribe);
  void Espera(std::string_view ruta);  // for as long as that file is being written

 private:
  std::string fichero;
  std::jthread hilo;
};
