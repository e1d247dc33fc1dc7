// The timed sequences that a destruction sets off: blasts, ruins, events of the mission, a shaking camera.
#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

#include "Mundo/Suelo/PosicionMundo.h"

class ElementoNotacion;
class FlujoMemoria;

// A script runs once, and is gone then.
class GestorScriptsDestruccion {
 public:
  void Lee(const ElementoNotacion& lista);
  void Lanza(uint32_t id);  // starts all scripts of that id; one that runs counts its ticks anew
  void Actualiza();         // once a tick
  bool EnMarcha() const { return std::ranges::any_of(scripts, &ScriptDestruccion::enMarcha); }
  void Serializa(FlujoMemoria& flujo);

 private:
  struct EventoDestruccion {
    enum class Tipo : int32_t { Logica, Grafica, Mapa, Colores, Explosion, Intendencia, Camara };

    bool Lee(const ElementoNotacion& e);  // false for a kind that there isn't
    void Ejecuta() const;
    void FijaCamara() const;
    void Serializa(FlujoMemoria& flujo);

    Tipo tipo = Tipo::Logica;
    uint32_t tick = 0, duracion = 0, id = 0;
    int32_t escenario = -1;
    Nombre32 elemento;    // the part of the background that it changes
    int32_t numero = 0;   // the number of the colours, or of the camera
    bool opcion = false;  // by its kind: on; with sound; shaking
    PosicionMundo lugar;
    float zoom = 1;
  };
  struct ScriptDestruccion {
    uint32_t id = 0, ticks = 0;
    bool enMarcha = false;
    std::vector<EventoDestruccion> eventos;
  };

  std::vector<ScriptDestruccion> scripts;
};
