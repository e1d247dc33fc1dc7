// What a script group and its members say to each other.
#pragma once

#include <cstdint>
#include <span>

#include "Mundo/Bicho/EventosMision.h"

class ContenedorDato;
class ScriptMiembro;

// What a member is doing, for groups that choose their members by it.
enum class Actitud : int32_t {
  Ninguna = -1,  // a patrol's
  DisparandoApostado,
  EsperandoParaApostarse,  // a named position is kept for him, and he isn't walking to it
  CorriendoYDisparando,    // runs with his weapon drawn
  Acercando,               // is on his way to that position
  Apostado,                // holds one, or is posted by an order
  Corriendo,
  AndandoTranquilo,
  TumbadoAsustado,  // lies, but isn't posted
  Disparando,
  Reserva,  // does none of these
};

// How far a creature heeds the world while it runs a script.
enum Reactividad : uint32_t {
  kReactivoVerEnemigos = 0x1,
  kReactivoOirSonidos = 0x2,
  kSalirDelSitio = 0x4,
  kAtenderCadaveres = 0x8,
  kAtenderDistracciones = 0x10,
};

// What a group may know of a member. The behaviour writes `activo` and `actitud`, its ScriptEnCurso the rest.
struct EstadoScriptMiembro {
  bool activo = true;  // free to be given a script
  Actitud actitud = Actitud::Ninguna;
  const ScriptMiembro* actual = nullptr;
  const ScriptMiembro* recordado = nullptr;       // the last that was stopped or replaced
  int32_t ordenActual = -1, ordenRecordada = -1;  // of the group's script, that launched each
  EventoMision eventoLanzado{};                   // by him, while its listeners hear of it
  int32_t lanzado = -1;                           // the tick in which he was last given a script
};

// Comes with ESTADO_SCRIPT; see ScriptEnCurso::Contesta.
struct ConsultaEstadoScript {
  const EstadoScriptMiembro* estado = nullptr;
};

// Comes with CONSULTA_EN_SCRIPT.
struct ConsultaEnScript {
  bool libre = false;  // he is in his script, or has nothing to do
};

// Comes with LANZA_SCRIPT. A member that takes it hands it to ScriptEnCurso::Lanza.
struct PeticionScript {
  const ScriptMiembro& script;
  int32_t orden = -1;       // of the group's script; -1 when another member's script asks
  bool mantener = false;    // the running script goes on when this one has ended
  bool aTodaCosta = false;  // even if the member is busy
  std::span<const ContenedorDato> argumentos = {};
  bool aceptada = false;
};
