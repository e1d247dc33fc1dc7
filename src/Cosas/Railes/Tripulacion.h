// What the behaviours of the enemy's drivers, pilots and co-pilots have in common.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Marcas.h"

// The mission's events that each send a driver on the route that is named like them.
class EventosRuta {
 public:
  void Lee(const ElementoNotacion& definicion);  // the behaviour's
  void Serializa(FlujoMemoria& flujo);
  void Suscribe(Bicho& conductor) const;
  // The route for an event; empty for an event that sends nobody.
  std::string RutaDe(EventoMision evento) const;

 private:
  std::vector<EventoMision> eventos;
};

// The marks of those whom a crew fires at: intruders, the vehicles that they ride in, and their allies.
inline constexpr uint64_t kMarcasBlancoTripulacion =
    kMarcaIntruso | kMarcaLlevaIntruso | kMarcaCombatienteAliado;

EventoMision EventoDeCuatroLetras(const ElementoNotacion& definicion, std::string_view clave);  // else 0

// Takes from the crewman the life that an IMPACTO costs. True when none is left.
bool ImpactoMataTripulante(Bicho& tripulante, ParametroMensaje parametro);
// The crewman sees no more. His vehicle is a target no more and, when he drove it, shuts its engine down.
void MuereTripulante(Bicho& tripulante, Bicho* vehiculo);

void PonSentidosTripulante(Bicho& tripulante, bool activos);
void MarcaTripulado(Bicho& vehiculo);                        // the squad and its allies may fire at it
void DejaDeSerFantasma(Bicho& tripulante, Bicho* vehiculo);  // both of those, and a dot in the notebook
bool VehiculoApuntando(const Bicho* vehiculo);               // its shot hasn't left yet
