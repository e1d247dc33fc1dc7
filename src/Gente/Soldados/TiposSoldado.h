// What a soldier's model says of him: his weapon, his uniform, his language and his rank.
#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "Base/utils/IdTexto.h"
#include "Mundo/Bicho/CodigosBicho.h"
#include "Mundo/Bicho/TipoBicho.h"

class Bicho;

enum class Graduacion : int32_t { Ninguna, Soldado, Cabo, Oficial };
inline constexpr int32_t kSinUniforme = 37;

struct DatosTipoSoldado {
  int32_t arma = 0;  // a kind of weapon of Disparador; 0 for none
  Bando bando = Bando::Neutral;
  int32_t tipo = kSinUniforme;  // the kind of his uniform
  bool nieve = false, japones = false, ss = false, ignifugo = false;
  Graduacion graduacion = Graduacion::Ninguna;
  IdTexto codigoTexto = IdTexto::Ninguno;
};

struct ArmaSoldado {
  TipoBicho tipo;
  std::string_view macro;  // the macro that makes the item
};

// A model is named by its .ANI file, in any letter case. An unknown one answers none, empty or 0.
std::optional<DatosTipoSoldado> BuscaTipoSoldado(std::string_view modelo);
std::optional<int32_t> CodigoUniforme(std::string_view nombre);   // "UNIFORME_CABO", exactly
std::string_view NombreUniforme(int32_t codigo);                  // empty for a number that is none
std::string_view NombreUniformeSoldado(std::string_view modelo);  // the item's macro
IdTexto CodigoTextoTipoSoldado(std::string_view modelo);          // the id of the text that says what he is
// Empty when it has no weapon.
std::string_view MacroArma(const Bicho& criatura, std::string_view modelo, TipoBicho arma);
std::optional<ArmaSoldado> GetArmaSoldadoSegunTipo(const Bicho& criatura, std::string_view modelo);
