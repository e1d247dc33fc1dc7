// What a door, a hatch or a hole that leads to another place publishes: who may pass, and where they come
// out.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "Mundo/Bicho/Bicho.h"

enum class TipoPuerta : int32_t {
  Puerta,
  TrampillaSubmarina,
  PasoEntreInteriores,
  Agujero,
  Avion,
  PuertaSubmarinaAgachado,
  PuertaAcuatica,
  PuertaEscala,
};

TipoPuerta TipoPuertaPorNombre(std::string_view nombre);  // a plain door for an unknown one

// Why somebody is associated with a door (Bicho::AsociaPuerta): it opens to the one, and gives way to the
// other.
inline constexpr int32_t kParaPasar = 1, kParaDerribar = 3;

struct DatosPuerta : DatosTipo {
  enum class ModoAlEntrar : int32_t { Ninguno, Andar, Bucear, Agacharse, Nadar };
  enum class AnimAntes : int32_t { TirarsePorTrampilla, AbrirEscotilla, Ninguna };
  enum class AnimDespues : int32_t { BajadaTobogan, Ninguna };

  void Serializa(FlujoMemoria& flujo);  // all but bichosEnPuerta

  PosicionMundo acceso;  // on the other side; without a sector when it leads nowhere
  Angulo anguloAcceso = 0;
  PosicionMundo puntoHoja, puntoFrente;  // on this side: by the leaf's free edge, and in front

  bool bloqueada = false, candada = false, cerradaConLlave = false;
  bool soldada = false;     // only the blowtorch opens it
  bool inutilizada = true;  // until the world starts
  bool condenada = false;   // out of use until a destruction opens it
  bool Trabada() const { return bloqueada || soldada || candada || inutilizada; }
  bool forzable = false, alarmarAlForzar = false;
  bool cerrada = true;
  bool derribable = true, derribada = false;
  bool soloAgachado = false, soloCanijos = false;
  bool buscadorNoEncuentra = false;  // no route leads through it
  bool sePuedeMirarATraves = false;
  bool invertirAnguloApertura = false;

  TipoPuerta tipoPuerta = TipoPuerta::Puerta;
  ModoAlEntrar modoAlEntrar = ModoAlEntrar::Ninguno;
  AnimAntes animAntesEntrar = AnimAntes::Ninguna;
  AnimDespues animDespuesEntrar = AnimDespues::Ninguna;
  std::optional<Angulo> mejorAngulo;  // the angle from which a camera sees it best
  bool mejorAnguloForzado = false;

  Ref<Bicho> puertaAsociada;  // the other side of the same opening
  std::vector<Ref<Bicho>> bichosEnPuerta;
};

// Takes both sides of a door out of play, or brings them back; false when they were so already.
bool InutilizaPuerta(Bicho& puerta, bool si);
