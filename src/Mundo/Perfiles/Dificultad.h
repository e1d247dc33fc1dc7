// The three difficulties, and what differs between them.
#pragma once

#include <array>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

enum class Dificultad : int32_t { Facil, Normal, Dificil };
inline constexpr std::array kDificultades{Dificultad::Facil, Dificultad::Normal, Dificultad::Dificil};

// What every part of the game plays by. The player's choice is kept with the profiles.
Dificultad DificultadActual();
void SetDificultadActual(Dificultad dificultad);

// One value for each difficulty, easy first. A list that leaves one out doesn't compile.
template <class T>
struct PorDificultad : std::array<T, kDificultades.size()> {
  using Valores = std::array<T, kDificultades.size()>;

  constexpr PorDificultad() : Valores{} {}
  template <std::convertible_to<T>... V>
  requires(sizeof...(V) == kDificultades.size()) constexpr PorDificultad(const V&... valores)
      : Valores{static_cast<T>(valores)...} {}

  constexpr T& operator[](Dificultad d) { return Valores::operator[](static_cast<size_t>(d)); }
  constexpr const T& operator[](Dificultad d) const { return Valores::operator[](static_cast<size_t>(d)); }
  const T& Actual() const { return (*this)[DificultadActual()]; }
};

// What a level forgives the squad.
struct Clemencia {
  bool reviven;     // its dead can be brought back
  bool noArden;     // flames only hurt
  bool noSeHunden;  // its dead stay at the water's surface, within reach
};
const Clemencia& ClemenciaActual();

// For a number from a file or another machine: the nearest difficulty that there is.
Dificultad AcotaDificultad(int32_t numero);
Dificultad DificultadPorNombre(std::string_view nombre);  // FACIL, NORMAL, DIFICIL; easy for any other
std::string_view NombreDificultad(Dificultad dificultad);
std::string TextoDificultad(Dificultad dificultad);  // for the player
// The name of a parameter that data give once for each difficulty: RADIO_ and NORMAL.
std::string ClaveDificultad(std::string_view clave, Dificultad dificultad = DificultadActual());
