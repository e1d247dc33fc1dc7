// The spots of a mission that creatures go to and stand at, one at a time: a window, a door, a parapet.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/EstadoLogico.h"

struct ZonaEscenario;

// Free, reserved by one who is on his way, or held. One who is deleted leaves it free.
class PosicionNombrada {
 public:
  bool Lee(const ElementoNotacion& definicion);  // false when POS or ESTADO_LOGICO is wrong
  void ActualizaDesdeTransfer();                 // a spot at a window is where that is
  void Serializa(FlujoMemoria& flujo);

  // For a creature that wants the spot. Both leave another's claim as it is.
  void Reserva(Bicho& bicho) { Toma(bicho, true); }
  void Asigna(Bicho& bicho) { Toma(bicho, false); }
  void Ocupa();                     // its creature has arrived
  void Libera(const Bicho& bicho);  // only if it is his
  Bicho* Ocupante() const { return ocupante; }
  bool Reservada() const { return ocupante && reservada; }

  int32_t IndiceEscenario() const;    // -1 when it is nowhere
  ZonaEscenario* ZonaTarget() const;  // the zone that is watched from this spot; may be null

  Nombre32 nombre;
  PosicionMundo lugar;
  Angulo angulo = 0;
  Postura postura = Postura::Normal;
  Ref<Bicho> transfer;  // the window or the door
  int32_t escenarioTarget = -1, zonaTarget = -1;

 private:
  void Toma(Bicho& bicho, bool deCamino);

  Ref<Bicho> ocupante;
  bool reservada = false, puertaTomada = false;
};

// They stay where they are as long as the world lives.
class BancoPosiciones {
 public:
  bool Lee(const ElementoNotacion& lista);  // after the entities. One without a name is named after the last.
  void ActualizaDesdeTransfer();
  void Serializa(FlujoMemoria& flujo);

  std::span<PosicionNombrada> Posiciones() { return posiciones; }
  PosicionNombrada* BuscaPosicion(std::string_view nombre);  // in any letter case; null when unknown
  PosicionNombrada* PosicionDe(const Bicho& ocupante);
  // One at that window or door, on either side, that somebody else than him holds; null when there is none.
  PosicionNombrada* OtraEn(const Bicho& transfer, const Bicho* menos);

 private:
  std::vector<PosicionNombrada> posiciones;
};

void SerializaRef(FlujoMemoria& flujo, PosicionNombrada*& posicion);
