#include "Mundo/Bicho/RosterAliados.h"

#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Mundo.h"
#include "Mundo/Perfiles/Dificultad.h"

namespace {

constexpr std::array<std::string_view, kNumRoles> kTokens{
    "NULO",     "BREVANE", "FRANCOTIRADOR", "CONDUCTOR", "ARTIFICIERO", "ESPIA",
    "LANCHERO", "CANTORA", "RATERO",        "CANELO",    "ROBLES",      "CHUSMA"};

constexpr bool DelEquipo(Rol rol) { return rol > Rol::Ninguno && rol < Rol::Chusma; }

}  // namespace

std::string_view RosterAliados::Token(Rol rol) { return kTokens.at(static_cast<size_t>(rol)); }

Bicho* RosterAliados::GetBicho(Rol rol) {
  return mundo && DelEquipo(rol) ? mundo->BuscaBichoPorToken(Token(rol)) : nullptr;
}

Rol RosterAliados::IndicePorNombre(std::string_view nombre) {
  for (size_t i = 1; i < kTokens.size(); ++i)
    if (kTokens[i] == nombre) return static_cast<Rol>(i);
  return Rol::Ninguno;
}

Rol RosterAliados::IndiceDeBicho(const Bicho& bicho) {
  if (bicho.tipo == TipoBicho::CHUSMA) return Rol::Chusma;
  const std::string_view token = bicho.token;
  for (Rol rol : kEquipo)
    if (IgualSinCaja(Token(rol), token)) return rol;
  return Rol::Ninguno;
}

bool EsMiembroEquipo(const Bicho& bicho) { return DelEquipo(RosterAliados::IndiceDeBicho(bicho)); }

bool PuedeRevivir(const Bicho& bicho) {
  return ClemenciaActual().reviven || RosterAliados::IndiceDeBicho(bicho) == Rol::Canelo;
}

std::string_view CarpetaHablaDeRol(std::string_view rol) {
  static constexpr std::pair<std::string_view, std::string_view> kCarpetas[] = {
      {"RATERO", "ESA\\LADRON\\"},        {"BREVANE", "ESA\\BREVANE\\"},
      {"ESPIA", "ESA\\ESPIA\\"},          {"CANTORA", "ESA\\CANTORA\\"},
      {"FRANCOTIRADOR", "ESA\\FRANCO\\"}, {"ARTIFICIERO", "ESA\\ARTIFICIERO\\"},
      {"LANCHERO", "ESA\\LANCHERO\\"},    {"CONDUCTOR", "ESA\\CONDUCTOR\\"},
      {"GHURKA", "ESA\\GHURKA\\"},        {"LAMA", "ESA\\LAMA\\"},
      {"NAUFRAGO", "ESA\\NAUFRAGO\\"},    {"PILOTO", "ESA\\PILOTO\\"},
      {"SMITH", "ESA\\SMITH\\"},          {"TRIPULACION", "ESA\\TRIPULACION\\"}};
  for (const auto& [clave, carpeta] : kCarpetas)
    if (IgualSinCaja(clave, rol)) return carpeta;
  return {};
}
