// What the world keeps for everybody's routes.
#pragma once

#include "Juego/Aliados/PuntosHuida.h"
#include "Juego/Caminos/Autotransfers.h"
#include "Juego/Caminos/CacheBuscador.h"
#include "Juego/Caminos/MI_Mapa.h"
#include "Juego/Patrullas/GestorCarceles.h"
#include "Juego/Railes/RedRailes.h"

class SeccionMundo;

struct CaminosMundo {
  void LeePuntosSalida(const ElementoNotacion& lista);
  void Serializa(FlujoMemoria& flujo, const SeccionMundo* seccion);        // loading: the mission's
  void SerializaRailes(FlujoMemoria& flujo, const SeccionMundo* seccion);  // before those who stand on them

  RedRailes railes;
  uint32_t ocioCopilotos = 0;  // the idle ticks of all who ride beside a driver
  PuntosHuida puntosHuida;
  Autotransfers autotransfers;
  CacheBuscador cache;
  MI_Mapa mapaInvasion;  // empty in a mission without one
  GestorCarceles carceles;
  std::vector<PosicionMundo> puntosSalida;  // where those who flee leave the map; some may be nowhere
};
