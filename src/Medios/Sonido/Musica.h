// A piece of music that goes round and round, as loud as the player's settings say, if they allow any.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

class Musica {
 public:
  Musica() = default;
  ~Musica() { Para(); }
  Musica(const Musica&) = delete;
  Musica& operator=(const Musica&) = delete;

  // Once a frame. The same file goes on, another one begins; an empty name is silence. A file that can't be
  // played is tried once.
  void Toca(std::string_view fichero);
  void Para() { Toca({}); }
  void Pausa(bool si);

 private:
  std::string sonando;
  uint32_t stream = 0;
};
