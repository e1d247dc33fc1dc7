// The lobby of a session: who plays, in which colour, with whom of the squad, and which mission.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Jugador/Partida/ResumenPartida.h"
#include "Jugador/Red/ListaMisionesRed.h"
#include "Jugador/Red/SesionRed.h"
#include "Mundo/Ordenes/ControlPersonajes.h"
#include "Mundo/Perfiles/Dificultad.h"

class ChatRed;

struct JugadorPartida {
  uint32_t id = 0;
  std::string nombre{};
  int32_t color = -1;
  int32_t datos = 0;  // the player's side in a versus game
  std::string idQuickSave{}, misionQuickSave{};
};

// Players ask, the host decides and tells everybody; so all agree when he says that the game starts.
class SalaRed {
 public:
  enum Variante : uint8_t { kNueva, kGuardada };
  // The session's three words. The buffer is the host's, since a game only runs with the same one everywhere.
  struct Ajustes {
    uint32_t mision;
    Dificultad dificultad;
    uint32_t ticksColchon;
  };
  static constexpr uint32_t kMaxColchon = 250;

  // g: this machine's saved game of the last network game, if it can be read.
  SalaRed(SesionRed& s, const ListaMisionesRed& l, ChatRed& c, const std::optional<ResumenPartida>& g);

  // Once a frame. Answers when the game starts; the messages behind that one are left for it.
  std::optional<Variante> Actualiza();

  // By ControlPersonajes::kPersonajes: who takes part in the mission, in its list's order, or all where that
  // doesn't say.
  static std::vector<size_t> PersonajesDe(const MisionRed* mision);
  std::vector<size_t> Personajes() const { return PersonajesDe(Mision()); }
  void EnviaAliadoEscogido(size_t personaje);  // this player takes a character, or gives up one of his
  void EnviaDatosJugador(int32_t bando);
  bool PuedeEmpezar() const;  // somebody has a character; in a versus game, both sides have a player
  // For the host alone.
  void PonDificultad(Dificultad dificultad);
  void EmpiezaPartida(Variante variante);

  void ReparteMandos() const;  // tells ControlPersonajes

  const Ajustes& GetAjustes() const { return ajustes; }
  const MisionRed* Mision() const { return lista.GetMision(ajustes.mision); }  // null: this machine lacks it
  bool EsVersus() const { return Mision() && Mision()->tipo == TipoMisionRed::Versus; }
  const std::vector<JugadorPartida>& Jugadores() const { return jugadores; }  // by player index
  size_t IndiceJugador(uint32_t id) const;                                    // past the end for none
  const JugadorPartida* BuscaJugador(uint32_t id) const;
  const ControlPersonajes::Duenos& Duenos() const { return duenos; }
  ResumenPartida::Mandos Mandos() const;  // the owners' names
  uint16_t ColorJugador(uint32_t id) const;

  // All machines have the same saved game of this mission.
  bool quickSaveComun = false;

  // Carries out the messages that the running game gets as well. False for a message of another kind.
  bool RecibeComun(const MensajeRed& m);
  void EnviaDatosCheats();

 private:
  JugadorPartida* Busca(uint32_t id) { return const_cast<JugadorPartida*>(BuscaJugador(id)); }
  void ActualizaJugadores();
  void AsignaColores();
  void PonDueno(size_t personaje, int32_t id);
  void ComparaQuickSaves();
  void DevuelveMandos();
  void EnviaTodo();
  void EnviaDatosPartida();
  void Recibe(MensajeRed m);
  void LeeDatosPartida(const MensajeRed& m);

  SesionRed& sesion;
  const ListaMisionesRed& lista;
  ChatRed& chat;
  const std::optional<ResumenPartida>& guardada;
  Ajustes ajustes{};
  std::vector<JugadorPartida> jugadores;
  ControlPersonajes::Duenos duenos;
  // The host's: sent once for all that came, or a flood of requests would hold him.
  bool tablaCambiada = false;
  bool empezada = false;  // the host has said so, and changes nothing any more
};
