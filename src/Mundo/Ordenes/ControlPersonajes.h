// Which player commands which of the squad, when several play together.
#pragma once

#include <array>
#include <cstdint>
#include <string_view>

class Bicho;

// Whoever plays alone commands everyone.
class ControlPersonajes {
 public:
  static constexpr int32_t kNadie = -1;
  using Duenos = std::array<int32_t, 10>;  // player ids, in the order of kPersonajes
  static constexpr std::array<std::string_view, 10> kPersonajes = {
      "ESPIA",       "CANTORA",  "BREVANE", "FRANCOTIRADOR", "CONDUCTOR",
      "ARTIFICIERO", "LANCHERO", "RATERO",  "CANELO",        "ROBLES"};

  ControlPersonajes() { duenos.fill(kNadie); }

  // What the players of a lobby agreed on, as their game starts. A versus game has sides instead of owners.
  void EmpiezaCooperativa(const Duenos& acordados);
  void EmpiezaVersus(int32_t suBando, int32_t variante);
  void Limpia();  // back to playing alone; the owners stay as they are

  // By a character's token, in any letter case. Whoever isn't of the squad has no owner and is at everybody's
  // command.
  bool PuedoControlar(std::string_view personaje) const {
    return PuedeControlar(IdJugadorLocal(), personaje);
  }
  bool PuedeControlar(int32_t jugador, std::string_view personaje) const;
  bool EsMio(const Bicho& personaje) const;  // in a versus game: he began on this player's side
  int32_t GetDueno(std::string_view personaje) const;
  void PonDueno(std::string_view personaje, int32_t jugador);

  int32_t IdJugadorLocal() const { return enRed ? conexion.jugador : 0; }
  bool EsJugadorPrincipal() const { return !enRed || conexion.anfitrion; }

  bool Versus() const { return versus; }
  int32_t GetBando() const { return bando; }  // this player's side in a versus game: 0 or 1
  // This player has side 1, in the variant of the game where that matters.
  bool BandoUno() const { return bandoUno; }

  bool enRed = false;  // a network game is being prepared or played

  // Who this machine is among those connected, kept by the connection. No player's id is 0 or kNadie.
  struct Conexion {
    int32_t jugador = 0;
    bool anfitrion = false;
  };
  Conexion conexion;

 private:
  bool porPersonaje = false, versus = false, bandoUno = false;
  int32_t bando = -1;
  Duenos duenos;
};

extern ControlPersonajes* controlPersonajes;
