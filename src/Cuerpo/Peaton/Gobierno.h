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

  bool controlRecibido = false;         // since the last tick
  bool giroRapidoControl = false;       // until it first faces the direction
  bool saltoAutotransferHecho = false;  // so that it isn't sent straight back
};
