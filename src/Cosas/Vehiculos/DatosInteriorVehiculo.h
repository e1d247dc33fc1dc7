// What the seats and the hatch of a vehicle with an interior work it by, and what they all do alike.
#pragma once

#include "Cosas/Vehiculos/GestorAnimTanque.h"
#include "Cosas/Vehiculos/GestorEstadosVehiculo.h"

struct DatosInteriorVehiculo : DatosTipo {
  GestorEstadosVehiculo estados;
  GiroProgresivo torreta, canon;
  GestorAnimTanque animaciones{torreta, canon};
  float velocidadNormal = 0, velocidadRapida = 0;
  Angulo velocidadGiro = 0;
  PosicionMundo destino;  // where its crew arrives inside
};

// With MONTA_INTERIOR, SIENTA_EN_ASIENTO and SALE_POR_ESCOTILLA. Whoever is accepted gets a message when he
// is there.
struct PeticionTripulante {
  Bicho& quien;
  bool aceptada = false;
};

// Somebody turns to a thing and then plays an animation at it. Meanwhile nobody bumps into him.
class Ademan {
 public:
  void Empieza(Bicho& quien, const Bicho& cosa);
  bool Encarado();             // once a tick; true in the one in which his turn has ended
  void Anima(IdAnimacion id);  // one that he lacks is over at once
  bool Acabado();              // in each of the ticks after that
  void Suelta();               // lets him go: he is as he was before
  void Serializa(FlujoMemoria& flujo);

  Bicho* Quien() const;  // null once he is out of play
  Bicho* VivoOMuerto() const { return quien; }
  bool Girando() const { return girando; }

 private:
  Ref<Bicho> quien;
  bool chocaba = false, girando = false;
  int32_t ticks = 0;
};

// The lid of a hatch, which opens and closes by the marks in the animation of whoever goes through it.
class TapaTanque {
 public:
  void Empieza(const Bicho& quien, IdAnimacion animacion);
  float Avanza();  // once a tick: 0 closed, -1 open
  void Serializa(FlujoMemoria& flujo);

 private:
  int32_t tick = 0, abierta = 0, cierra = 0, cerrada = 0;
};

// At that place, even if somebody stands in the way there.
void Traslada(Bicho& bicho, const PosicionMundo& lugar, Angulo rumbo);
