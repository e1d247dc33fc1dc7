// Walking by direction, for as long as the player holds one.
#pragma once

#include "Cuerpo/Peaton/Calculos.h"

class MotorPeaton::Gobierno : Unidad {
 public:
  using Unidad::Unidad;

  void Recibe(Angulo rumbo, float velocidad, bool corre);
  void Actualiza();
  void Frena();

  void Serializa(FlujoMemoria& flujo) {
    flujo.Campos(controlRecibido, giroRapidoControl, saltoAutotransferHecho);
  }

 private:
  void Suelta();
  void GiroControl();
  bool PasoControl();
  void SaltaSiEsAutotransfer(const Sector* anterior);

  bool controlRecibido = false;         // the player has steered since the last tick
  bool giroRapidoControl = false;       // turns faster, until the walker first faces the direction
  bool saltoAutotransferHecho = false;  // the walker has just been transferred, and isn't sent straight back
};
