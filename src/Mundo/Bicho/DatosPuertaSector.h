// What a door between two rooms publishes. It stands in a small sector of its own, a wall while it is closed.
#pragma once

#include "Mundo/Bicho/DatosPuerta.h"

struct VolumenEspecial;

struct DatosPuertaSector : DatosTipo {
  enum class Estado : int32_t { Abriendo, Cerrando, Abierta, Cerrada };

  // From where somebody works it on side A, and on side B, into which it opens; or where he is, if that is
  // nearer.
  PosicionMundo PuntoEspera(const Bicho& quien) const;
  PosicionMundo PuntoPaso(const Bicho& quien) const;

  Bicho* bicho = nullptr;  // the door, which owns this
  bool abierta = false;    // all the way
  Estado estadoPublico = Estado::Cerrada;
  bool bloqueada = false, forzable = false, candada = false;
  bool retenida = false;  // the sliding door that goes with it holds it
  bool electrificable = false, electrificada = false;
  TipoPuerta tipoPuerta = TipoPuerta::Puerta;

  PosicionMundo puntoLadoA, puntoLadoB;  // one in each room
  Vector3 base0, centro;                 // the first hinge, and the middle of the opening
  Angulo anguloApertura = 0;
  const VolumenEspecial* volumenReferencia = nullptr;  // the volume of its last leaf

 private:
  PosicionMundo OSuSitio(const Bicho& quien, const PosicionMundo& punto) const;
  std::optional<PosicionMundo> TrasLaHoja(const Bicho& quien) const;
};
