// What explosions and the mission can do to the scenery: mundo->Armas().destrucciones.
#pragma once

#include <list>
#include <vector>

#include "Cosas/Destruccion/DetectorExplosion.h"
#include "Cosas/Destruccion/Farola.h"
#include "Cosas/Destruccion/GestorDestrozos.h"
#include "Cosas/Destruccion/GestorParedesRompibles.h"
#include "Cosas/Destruccion/GestorScriptsDestruccion.h"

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
