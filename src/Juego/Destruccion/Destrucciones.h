// What explosions and the mission can do to the scenery: mundo->Armas().destrucciones.
#pragma once

#include <list>
#include <vector>

#include "Juego/Destruccion/DetectorExplosion.h"
#include "Juego/Destruccion/Farola.h"
#include "Juego/Destruccion/GestorDestrozos.h"
#include "Juego/Destruccion/GestorParedesRompibles.h"
#include "Juego/Destruccion/GestorScriptsDestruccion.h"

class SeccionMundo;

struct Destrucciones {
  void Lee(SeccionMundo& seccion);  // after the entities and the facades, which it names
  void Serializa(FlujoMemoria& flujo);
  void Actualiza();  // once a tick, after the explosions

  void Sufre(const OndaExpansiva& onda);
  void AtropellaFarolas(const Bicho& vehiculo);

  GestorDestrozosLogicos logicos;
  GestorDestrozosGraficos graficos;
  GestorScriptsDestruccion scripts;
  GestorParedesRompibles paredes;
  std::vector<DetectorExplosion> detectores;  // those that haven't fired
  std::list<Farola> farolas;
};
