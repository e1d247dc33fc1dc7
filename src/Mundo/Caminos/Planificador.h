// Finds a creature's route over the sectors, from one scenario to another if need be.
#pragma once

#include <cstdint>

#include "Mundo/Caminos/FlagsCamino.h"
#include "Mundo/Caminos/Movilidad.h"
#include "Mundo/Caminos/Trayecto.h"
#include "Mundo/Geometria/RequisitosSector.h"

class Bicho;

struct PeticionRuta {
  PosicionMundo inicio, fin;
  Movilidad movilidad = Movilidad::Aliado;
  uint32_t flags = 0;  // FlagCamino
  RequisitosSector requisitos = {};
  bool puertasEstrictas = true;  // a key that is turned, or whatever holds the far side, shuts a door too
  bool filtraEstado = false;     // refused while the creature climbs, falls, jumps and the like
  float limiteCoste = -1;        // gives up on meeting a dearer way; negative for never
};

// Straight there if it can be, else by a search. False, and the route is empty, when there is none. Once it
// has seen a search as large it allocates nothing.
bool PlanificarRuta(Bicho& bicho, const PeticionRuta& peticion, Trayecto& trayecto);
// As PlanificarRuta, but only straight there.
bool PlanificarRutaRecta(Bicho& bicho, const PeticionRuta& peticion, Trayecto& trayecto);
// By every means that the ground offers, whether this creature has them or not.
bool PlanificaRutaBicho(Bicho& bicho, const PosicionMundo& desde, const PosicionMundo& destino,
                        Trayecto& trayecto);
