// What hits an entity: every source of damage fills these and sends them as the message IMPACTO.
#pragma once

#include <cstdint>

#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;

// Each receiver gives each type its own kind of death.
enum class TipoImpacto : int32_t {
  Arpon,
  Pistola,
  Cuchillo,
  Degollado,  // also a broken neck
  RifleMira,
  Rifle,
  Ametralladora,
  Obus,
  Explosion,
  Caida,   // run over
  Mortal,  // by scenery, vehicles and scripts
  Frio,
  Fulminante,
  Fuego,
  Tiburon,
  Perro,
  Leve,
  Vapor,
  Mordisco,
  Cocodrilo,
  ACubierto,  // passed on to those inside a hiding place or a vehicle
  Soldado,
  Descarga,
  Aplastado,  // by his own fall, too
  Asfixia,
};
inline constexpr int kNumTiposImpacto = 25;

// How life is taken.
enum class ModoEnergia : int32_t { Cantidad, MitadDelMaximo, Toda, TodaSinRemedio };

struct Impacto {
  explicit Impacto(TipoImpacto tipo, int32_t valor = 0);  // takes the life that this type usually takes

  int32_t VidaQueDeja(int32_t vida, int32_t vidaMaxima) const;  // never below 0

  TipoImpacto tipo;
  int32_t valor;  // whatever its source has to add
  ModoEnergia modoEnergia;
  int32_t cantidad;  // -1 where the mode takes none
};

// An impact on its way. The message IMPACTO carries a const one.
struct Golpe {
  Impacto impacto;
  Bicho* atacante = nullptr;
  Bicho* duenoDoble = nullptr;  // the attacker, when he strikes through his double at a window or a door
  PosicionMundo lugar = {};
  int32_t retardo = 0;  // ticks until it takes effect
};

void EnviaImpacto(Bicho& victima, const Golpe& golpe);
