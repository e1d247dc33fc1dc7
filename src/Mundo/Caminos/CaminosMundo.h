// What the world keeps for everybody's routes.
#pragma once

#include <memory>

#include "Mundo/Caminos/Autotransfers.h"
#include "Mundo/Caminos/CacheBuscador.h"
#include "Mundo/Caminos/MI_Mapa.h"

class GestorCarceles;
struct PuntosHuida;
class RedRailes;
class SeccionMundo;

struct CaminosMundo {
  CaminosMundo();
  ~CaminosMundo();

  void LeePuntosSalida(const ElementoNotacion& lista);
  // Seccion, for a load: the mission's section MUNDO.
  void Serializa(FlujoMemoria& flujo, const SeccionMundo* seccion);
  void SerializaRailes(FlujoMemoria& flujo, const SeccionMundo* seccion);  // before those who stand on them

  std::unique_ptr<RedRailes> railes;
  uint32_t ocioCopilotos = 0;  // the idle ticks of all who ride beside a driver
  std::unique_ptr<PuntosHuida> puntosHuida;
  Autotransfers autotransfers;
  CacheBuscador cache;
  MI_Mapa mapaInvasion;  // empty in a mission without one
  std::unique_ptr<GestorCarceles> carceles;
  std::vector<PosicionMundo> puntosSalida;  // where those who flee leave the map; some may be nowhere
};
