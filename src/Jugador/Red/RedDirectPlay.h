// The way to a session: the kind of connection, the sessions found on it, and the one that is open.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Jugador/Red/SesionRed.h"

// By the rows of the providers. They differ in how long the game gives a message to arrive.
enum class ConexionRed { Local = 1, Remota };

class RedDirectPlay {
 public:
  // Looks for sessions from now on: at the address, or without one in the local network. False when it names
  // no machine.
  bool EligeConexion(ConexionRed conexion, std::string_view direccion);
  bool EsRemota() const { return conexionElegida == ConexionRed::Remota; }
  const std::string& Direccion() const { return direccionElegida; }  // empty in the local network

  void BuscaSesiones();  // once a frame: the list fills as the hosts answer
  const std::vector<plataforma::SesionHallada>& Sesiones() const { return sesiones; }
  bool NadieResponde() const { return framesSinNadie > kFramesHastaResponder; }  // for some seconds

  // The new session takes the open one's place. False: no session is open any more.
  bool CreaSesion(plataforma::Descripcion descripcion, std::string_view nombreJugador);
  bool UneSesion(size_t indice, std::string_view nombreJugador);
  void CierraSesion() { Abre(nullptr); }
  SesionRed* Sesion() const { return sesion.get(); }

  void Cierra();

 private:
  static constexpr int kFramesHastaResponder = 125;

  bool Abre(std::unique_ptr<plataforma::Red> linea);

  ConexionRed conexionElegida = ConexionRed::Local;
  std::string direccionElegida;
  std::unique_ptr<plataforma::BusquedaRed> busqueda;
  std::vector<plataforma::SesionHallada> sesiones;
  int framesSinNadie = 0;
  std::unique_ptr<SesionRed> sesion;
};
