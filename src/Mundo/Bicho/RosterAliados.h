// The squad is a fixed cast of roles; a mission gives a role to the entity that bears its name.
#pragma once

#include <array>
#include <cstdint>
#include <string_view>

class Bicho;

enum class Rol : int32_t {
  Ninguno,
  Brevane,
  Francotirador,
  Conductor,
  Artificiero,
  Espia,
  Lanchero,
  Cantora,
  Ratero,
  Canelo,  // the dog
  Robles,
  Chusma,  // every one of the allied crowd
};
inline constexpr int kNumRoles = 12;

// Keeps nothing: the world's index of tokens is the roster, so nobody stays on it who has left the world.
namespace RosterAliados {

inline constexpr std::array<Rol, 10> kEquipo{
    Rol::Brevane,  Rol::Francotirador, Rol::Conductor, Rol::Artificiero, Rol::Espia,
    Rol::Lanchero, Rol::Cantora,       Rol::Ratero,    Rol::Canelo,      Rol::Robles};

std::string_view Token(Rol rol);
Bicho* GetBicho(Rol rol);                      // null for the crowd and for a role that the mission lacks
Rol IndicePorNombre(std::string_view nombre);  // compared exactly
Rol IndiceDeBicho(const Bicho& bicho);

}  // namespace RosterAliados

bool EsMiembroEquipo(const Bicho& bicho);  // holds one of the named roles
bool PuedeRevivir(const Bicho& bicho);     // on the easy difficulty any ally only goes down; the dog always
// Where the recorded speech of a role lies, the squad's or a guest's; empty for an unknown one.
std::string_view CarpetaHablaDeRol(std::string_view rol);
