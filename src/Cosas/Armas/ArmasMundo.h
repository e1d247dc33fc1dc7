// What has been fired or set off in the world and has yet to strike, and the scenery that may suffer it.
#pragma once

#include <memory>
#include <vector>

#include "Base/utils/GeneradorAleatorio.h"
#include "Cosas/Armas/Explosion.h"
#include "Cosas/Armas/GestorGranadas.h"
#include "Cosas/Armas/Proyectil.h"
#include "Cuerpo/Escena/GestorParticulas.h"

struct Destrucciones;

struct ArmasMundo {
  ArmasMundo();
  ~ArmasMundo();

  void CreaExplosion(const PosicionMundo& lugar, TipoExplosion tipo, Bicho* causante) {
    explosiones.emplace_back(lugar, tipo, causante);
  }

  void ActualizaDisparos();
  void ActualizaExplosiones();
  // Knocks over the street lamps that a vehicle touches, after it has moved.
  void AtropellaFarolas(Bicho& vehiculo);
  void Serializa(FlujoMemoria& flujo);

  std::vector<Proyectil> proyectiles;
  std::vector<Explosion> explosiones;
  GestorGranadas granadas;
  std::unique_ptr<Destrucciones> destrucciones;
  GestorParticulas particulas;
  GeneradorAleatorio azarEfectos{"BalaExpl"};  // only chooses pictures, and isn't saved
};
