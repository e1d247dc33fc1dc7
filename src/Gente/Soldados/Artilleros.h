// What a soldier who mans a static gun keeps between his activities.
#pragma once

#include "Gente/Soldados/Actividad.h"

class ElementoNotacion;

// A gunner only sits there, for a lookout to fire the gun; the other one aims and fires it himself.
struct PuestoArtillero {
  enum class Rol : int32_t { Ninguno, Artillero, ConductorArma };

  void Lee(const ElementoNotacion& definicion);
  void Serializa(FlujoMemoria& flujo);
  void Ocupa(const Bicho& soldado);  // at his first tick; outside a cabin he is a soldier like any other

  IdActividad EnVezDe(IdActividad id) const;  // his gun is his post, while it stands
  bool Alcanza(const Bicho& otro) const;      // he is neither too near nor outside its arc
  // Goes back to his gun, if the gun can do what he was to do.
  bool VuelveAlArma(ComporAlemanScript& soldado, const Blanco& blanco) const;

  Rol rol = Rol::Ninguno;
  Ref<Bicho> arma;
  Angulo anguloReposo = 0;
  bool escucha = true;   // he turns the gun towards noises
  PosicionMundo mirada;  // where the activity about to start is: he gets out facing it. Isn't saved.
};
