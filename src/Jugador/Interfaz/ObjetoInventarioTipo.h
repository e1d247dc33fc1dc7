// What a panel's buttons stand for: a weapon or a tool that stays in hand, or an order that is given at once.
#pragma once

#include <optional>
#include <span>
#include <string_view>

#include "Jugador/Herramientas/HerramientaAccion.h"
#include "Medios/Input/OrdenesJuego.h"
#include "Mundo/Bicho/EstadoPersonaje.h"
#include "Mundo/Bicho/TipoBicho.h"

struct ObjetoInventarioTipo {
  // A character has it when all of this holds.
  struct Oferta {
    enum class Cuando {
      EnSuperficie,
      Sumergido,
      Nunca,
      Siempre,
      SinBoton,
      DePie,
      Tumbado,
      ConBombaPuesta,
      ConSenueloEncendido,
      ConSenueloApagado,
      ABordo,
      ConEscotilla,
      ParaDespegar,
      ParaAterrizar,
      ConTeclado,
      SinTeclado
    };
    Cuando cuando = Cuando::Nunca;
    // The character has the action for this order; NULO: the action for verboAlSeleccionar.
    VerboOrden verbo = VerboOrden::NULO;
    Habilidad habilidad = Habilidad::Ninguna;
    TipoBicho objeto = TipoBicho::NULO;            // the character carries such a thing
    int32_t EstadoPersonaje::*municion = nullptr;  // this ammunition isn't used up
    bool (*condicion)(const ObjetoInventarioTipo&, const Bicho& personaje) = nullptr;
    VerboOrden oBien = VerboOrden::NULO;  // having the action for this order does in place of verbo's
  };

  bool LoTiene(const Bicho& personaje) const;
  bool LeFalta(const Bicho& personaje) const;  // he could use one, but carries none
  // Its command is for the interface, not for the character.
  bool EsDeInterfaz() const {
    return herramienta == Herramienta::Ninguna && verboAlSeleccionar == VerboOrden::NULO;
  }
  // The number on its button: shots left, or things, doses or uses of what he carries, if more than one.
  std::optional<int32_t> Cuenta(const Bicho& personaje) const;

  std::string_view nombre;
  int32_t numero, codigo;  // numero: its own, for saved games. codigo: its picture, which kinds may share.
  std::string_view tema;   // the notebook's page about it
  std::optional<OrdenJuego> orden;
  Herramienta herramienta;  // Ninguna: the button acts at once, and doesn't stay pressed
  VerboOrden verboAlSeleccionar, verboAlDeseleccionar;
  Oferta oferta = {};
};

// In the order of their buttons, of which those that act at once come first.
std::span<const ObjetoInventarioTipo> TiposObjeto();
std::span<const ObjetoInventarioTipo> TiposObjetoGrupo();

// The notebook's page about the button with this picture; empty for none.
std::string_view BuscaTextoBoton(int32_t codigo);

// Whether he has learnt what the thing's button does; true for a thing without one.
bool SabeUsarObjeto(const Bicho& personaje, TipoBicho objeto);
