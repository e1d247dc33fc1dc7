// What the machines of a session say to each other below the game's own messages, and how that is written.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace plataforma {

constexpr size_t kMaxJugadores = 8, kLetrasNombre = 32;
constexpr size_t kMaxMensaje = 64 << 10;         // a longer one doesn't get through
constexpr uint32_t kATodos = 0, kAnfitrion = 1;  // as player ids; the others' are above these

// The sum of the sources that this program was built from, which main tells. Others would play another game.
inline uint32_t compilacion = 0;

// Another machine's text as it may be shown: a font takes control characters for commands.
std::string SinControles(std::string_view texto);

struct Jugador {
  uint32_t id = 0;
  std::string nombre{};
};

struct Descripcion {
  std::string nombre{};
  bool abierta = true;  // to newcomers
  std::array<uint32_t, 3> datos{};
  std::vector<Jugador> jugadores{};  // the host first, then in the order in which they came
  // The host's. Of a session of another one nothing else is known.
  uint32_t compilacion = plataforma::compilacion;
};

struct PaqueteRed {
  enum Tipo : uint8_t {
    Busqueda,  // to whoever may be a host
    Saludo,    // of a newcomer, with his name in datos
    Estado,    // the answer to both, and sent again with each change; receptor is the one who is told
    Mensaje
  };
  Tipo tipo = Busqueda;
  uint32_t emisor = 0, receptor = 0;
  Descripcion sesion{};
  std::vector<uint8_t> datos{};

  std::vector<uint8_t> Escribe() const;
  // None unless it is a whole packet of this program, with a list of players that a session can have. A
  // Saludo has to come from the same build.
  static std::optional<PaqueteRed> Lee(std::span<const uint8_t> bytes);
};

}  // namespace plataforma
