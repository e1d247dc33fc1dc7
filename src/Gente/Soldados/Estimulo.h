// What a soldier's senses make of all that he sees, hears and is told.
#pragma once

#include <cstdint>

#include "Gente/Soldados/Blanco.h"

// The lower, the more urgent. The numbers are fixed; the gaps are for what no soldier notices yet.
enum class TipoEstimulo : int32_t {
  Ninguno = 0,
  Pandilla = 3,  // an intruder in company, to one who could throw a grenade at them
  Intruso = 4,
  VentanaMarcada = 5,        // a window from which shots have come, to one who could throw a grenade into it
  Asomado = 6,               // an intruder, through his dummy
  VehiculoTomado = 8,        // with an intruder in it
  CompaneroCae = 9,          // he sees a comrade die
  Sospechoso = 10,           // a glimpse of an intruder, by one who suspects nothing
  RuidoSenalado = 12,        // to a sniper, by a comrade
  PidenGranadaVentana = 13,  // a comrade who has no grenade asks for one through the window there
  PidenGranada = 14,         // a comrade who has no grenade asks for one at that place
  // Asks for one at that place, thrown from before the window that is the stimulus's entity.
  PidenGranadaDesdeFuera = 15,
  Atacante = 16,    // somebody who has just hit him
  Senalado = 19,    // somebody whom a comrade that he sees is aiming at
  Denunciado = 20,  // somebody whom a comrade that he hears is shouting or shooting at
  Pasos = 25,       // with whoever makes them
  Disparos = 26,    // or an explosion
  Ruido = 27,       // of a blow or a cry, or one that others are nearer to
  Alarma = 29,
  CadaverEmboscado = 30,  // killed by somebody who was lying low
  Cadaver = 31,
  Prisionero = 32,              // a comrade who is stunned or tied up
  Desnudo = 33,                 // one who has been robbed of his uniform
  Golpecitos = 34,              // on a wall
  CadaverEmboscadoNotado = 35,  // these two: he has seen it before, but was called away
  CadaverNotado = 36,
  Foso = 37,
  Chivatazo = 38,  // an informer tells him of an intruder
  Pisada = 39,
  PorRegistrar = 41,  // a thing that somebody may be hiding in
  Timbre = 42,        // of a telephone
  Senuelo = 43,
  Interlocutor = 44,
  Nino = 45,
  Botella = 46,
  Tabaco = 47,
  Rumor = 48,
  PasosPerro = 51,  // of the squad's dog
};
inline constexpr int kNumTiposEstimulo = 52;

// A set of stimuli, one bit each.
template <class... Tipos>
constexpr uint64_t Estimulos(Tipos... tipos) {
  return (... | (uint64_t{1} << static_cast<int>(tipos)));
}
inline constexpr uint64_t kCadaveres =
    Estimulos(TipoEstimulo::CadaverEmboscado, TipoEstimulo::Cadaver, TipoEstimulo::CadaverEmboscadoNotado,
              TipoEstimulo::CadaverNotado);

inline constexpr uint64_t kEnemigosALaVista = Estimulos(TipoEstimulo::Pandilla, TipoEstimulo::Intruso,
                                                        TipoEstimulo::Asomado, TipoEstimulo::VehiculoTomado);

struct Estimulo {
  bool EsDe(uint64_t tipos) const { return tipos & Estimulos(tipo); }

  TipoEstimulo tipo = TipoEstimulo::Ninguno;
  Blanco blanco;
};
