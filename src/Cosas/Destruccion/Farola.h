// A street lamp, which a vehicle or an explosion knocks over.
#pragma once

#include "Cosas/Armas/Explosion.h"
#include "Cuerpo/Escena/ObjetoContorno.h"
#include "Mundo/Suelo/FormaSimple.h"

class Farola {
 public:
  bool Lee(const ElementoNotacion& definicion);  // false, and reported, without a place
  void Serializa(FlujoMemoria& flujo);

  void Sufre(const OndaExpansiva& onda);
  void Sufre(const Bicho& vehiculo);  // falls if the vehicle touches it
  bool Derribada() const { return derribada; }

 private:
  void Derriba(const Vector3& desde, float fuerza);
  void LanzaFarol(Angulo rumbo, float fuerza) const;

  PosicionMundo lugar;
  int32_t escenario = -1;
  bool derribada = false;
  FormaCilindro forma;
  ObjetoContorno objeto;
  Angulo angInicial = 0, angFinal = 0;  // the angles between which it can fall
};
