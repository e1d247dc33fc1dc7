// Sessions of several machines, in which messages arrive whole and in their order, over one UDP port.
#pragma once

#include <memory>
#include <string_view>

#include "Base/Plataforma/PaqueteRed.h"

namespace plataforma {

// The port of hosts, and of addresses that name none: 24661, or what BREVANTOS_PUERTO says.
uint16_t PuertoRed();

struct SesionHallada {
  Descripcion descripcion;
  uint32_t ip = 0;
  uint16_t puerto = 0;
};

// Asks for sessions about once a second, for as long as somebody looks at the answers. With
// BREVANTOS_SIN_DIFUSION set it asks no other machine unless an address names one.
class BusquedaRed {
 public:
  // "NAME" or "NAME:PORT"; without an address, the local network. Null when it names no machine.
  static std::unique_ptr<BusquedaRed> Crea(std::string_view direccion);
  virtual ~BusquedaRed() = default;

  virtual std::vector<SesionHallada> Halladas() = 0;  // those that have answered lately, also closed ones
};

struct Noticia {
  enum Tipo { Mensaje, Cambio, Perdida };
  Tipo tipo = Mensaje;
  uint32_t emisor = 0, receptor = 0;  // of a loss: the host if he has left, 0 if he can't be reached
  std::vector<uint8_t> datos{};
  Descripcion sesion{};  // of a change: how the session is from here on
};

// This machine's place in a session, which it leaves with the object's end. Everything passes through the
// host, who vouches for the senders. A thread keeps the line alive while the program loads a mission.
class Red {
 public:
  // Null: the port is taken; the host doesn't answer within some seconds, or refuses. The first news is a
  // change.
  static std::unique_ptr<Red> Crea(Descripcion sesion, std::string_view jugador);
  static std::unique_ptr<Red> Une(const SesionHallada& sesion, std::string_view jugador);
  virtual ~Red() = default;

  virtual uint32_t IdLocal() const = 0;
  virtual void Envia(uint32_t destino, std::span<const uint8_t> datos) = 0;  // kAnfitrion, or all the others
  virtual std::vector<Noticia> Recibe() = 0;                                 // since the last time
  virtual void CierraEntradas() = 0;                                         // the host's to say
  virtual uint32_t MsIdaYVuelta() = 0;  // of the slowest line, at its best in the last seconds
};

}  // namespace plataforma
