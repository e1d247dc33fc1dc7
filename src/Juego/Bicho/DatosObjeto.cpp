/*
 * Translates between weapons, ammunition types, magazine names and ranks by position in constant
 * tables. One weapon table serves both directions, and the magazine names are sized and ordered to
 * match it, so a new weapon needs its row in both.
 */
#include "Juego/Bicho/DatosObjeto.h"

#include <algorithm>
#include <array>

namespace {

// By TipoArmaPersonaje.
constexpr std::array kTiposDeArma{TipoBicho::NULO,        TipoBicho::PISTOLA,    TipoBicho::RIFLE_FRANCO,
                                  TipoBicho::RIFLE,       TipoBicho::METRALLETA, TipoBicho::ARPON,
                                  TipoBicho::LANZALLAMAS, TipoBicho::BAZOOKA,    TipoBicho::TIRACHINAS};

}  // namespace

// The index in the table is the ammunition type: BAZOOKA is at 7 and gives 7. A weapon that isn't
// listed gives 0, the row of NULO.
TipoArmaPersonaje TipoMunicionDeArma(TipoBicho arma) {
  const auto* fila = std::ranges::find(kTiposDeArma, arma);
  return static_cast<TipoArmaPersonaje>(fila == kTiposDeArma.end() ? 0 : fila - kTiposDeArma.begin());
}

// The inverse lookup; a value past the table, or a negative one, which turns huge as size_t, gives
// NULO.
TipoBicho ArmaDeTipoMunicion(TipoArmaPersonaje municion) {
  const auto i = static_cast<size_t>(municion);
  return i < kTiposDeArma.size() ? kTiposDeArma[i] : TipoBicho::NULO;
}

// Empty for types 0, 6 and 8, which have no magazine name. Unlike ArmaDeTipoMunicion, a value
// outside the table throws, because of at().
std::string_view NombreCargador(TipoArmaPersonaje municion) {
  constexpr std::array<std::string_view, kTiposDeArma.size()> kNombres{"",
                                                                       "CARGADOR_PISTOLA",
                                                                       "CARGADOR_RIFLE",
                                                                       "CARGADOR_RIFLECORTO",
                                                                       "CARGADOR_ZETA",
                                                                       "CARGADOR_ARPON",
                                                                       "",
                                                                       "CARGADOR_BAZOOKA",
                                                                       ""};
  return kNombres.at(static_cast<size_t>(municion));
}

// The position of the name is the rank, so RANGO_CABO gives 2; an unknown name gives Ninguno.
Rango CodigoRango(std::string_view nombre) {
  constexpr std::array kNombres{"RANGO_NINGUNO", "RANGO_SOLDADO", "RANGO_CABO", "RANGO_OFICIAL"};
  for (size_t i = 0; i < kNombres.size(); ++i)
    if (IgualSinCaja(nombre, kNombres[i])) return static_cast<Rango>(i);
  return Rango::Ninguno;
}
