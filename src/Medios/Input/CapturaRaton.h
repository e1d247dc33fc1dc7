// The mouse as pure motion: the pointer stands still, and the screen reads how far the hand moved.
#pragma once

#include "Base/Plataforma/Ventana.h"
#include "Base/utils/Tipos.h"

class CapturaRaton {
 public:
  // From the pointer's present position, to which it returns at the end.
  void Activa(PuntoEntero2 puntero);
  void Desactiva();

  // A virtual pointer moves in this box from now on, beginning in its middle.
  void FijaCaja(const Rect& caja);
  // Where clicks count while there is no box.
  void FijaPunto(PuntoEntero2 punto) { fijo = punto; }

  // Once a frame; true when the virtual pointer was moved.
  bool Actualiza();

  void PoneMovimiento(const plataforma::Movimiento& m) { movimiento = m; }  // a recorded one instead

  bool Activada() const { return activada; }
  bool EnCaja() const { return activada && conCaja; }
  plataforma::Movimiento Movimiento() const { return movimiento; }  // of this frame
  PuntoEntero2 Cursor() const { return conCaja ? cursor : fijo; }
  PuntoEntero2 PuntoGuardado() const { return guardado; }

 private:
  bool activada = false, conCaja = false;
  PuntoEntero2 guardado, fijo, cursor;
  Rect caja;
  plataforma::Movimiento movimiento;
};
