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
    VerboOrden verbo = VerboOrden::NULO;  // he has the action for it; NULO: for verboAlSeleccionar
    Habilidad habilidad = Habilidad::Ninguna;
    TipoBicho objeto = TipoBicho::NULO;            // he carries one
    int32_t EstadoPersonaje::*municion = nullptr;  // some is left
    bool (*condicion)(const ObjetoInventarioTipo&, const Bicho& personaje) = nullptr;
    VerboOrden oBien = VerboOrden::NULO;  // he has the action for this instead
  };

  bool LoTiene(const Bicho& personaje) const;
  // Its command is for the interface, not for him.
  bool EsDeInterfaz() const {
    return herramienta == Herramienta::Ninguna && verboAlSeleccionar == VerboOrden::NULO;
  }
  std::optional<int32_t> Cuenta(const Bicho& personaje) const;  // to be shown on its button

  std::string_view nombre;
  int32_t numero, codigo;  // its key; and what it looks like, which kinds may share
  std::optional<OrdenJuego> orden;
  Herramienta herramienta;  // Ninguna: it doesn't stay selected
  VerboOrden verboAlSeleccionar, verboAlDeseleccionar;
  Oferta oferta = {};
};

// In the order of their buttons.
std::span<const ObjetoInventarioTipo> TiposObjeto();
std::span<const ObjetoInventarioTipo> TiposObjetoGrupo();
