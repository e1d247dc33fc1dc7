// What the world keeps for those who see, hear and smell: mundo->Percepcion().
#pragma once

#include <memory>
#include <span>
#include <vector>

#include "Cuerpo/Sentidos/GestorRastros.h"
#include "Cuerpo/Sentidos/LineasMirada.h"
#include "Cuerpo/Sentidos/LucesMundo.h"
#include "Cuerpo/Sentidos/RepartoReacciones.h"
#include "Cuerpo/Sentidos/SelectorVigilado.h"
#include "Cuerpo/Sentidos/Testigo.h"
#include "Cuerpo/Sentidos/TiposChusma.h"
#include "Cuerpo/Sentidos/VistaCompartida.h"
#include "Cuerpo/Sentidos/ZonasAlarma.h"
#include "Cuerpo/Sentidos/ZonasPerdidas.h"

class PintorConoVision;
class SeccionMundo;

class PercepcionMundo {
 public:
  PercepcionMundo();
  ~PercepcionMundo();

  // --- The world's: before the entities' tick, after it, and when everybody stands where he will be drawn
  // ---
  void EmpiezaTick();
  void Reparte();
  void TerminaTick();
  void Serializa(FlujoMemoria& flujo, const SeccionMundo* seccion);  // before the entities

  ZonasAlarma zonasAlarma;
  ZonasPerdidas zonasPerdidas;
  RepartoReacciones reacciones;
  VistaCompartida vistaCompartida;
  TiposChusma tiposChusma;
  GestorRastros rastros;
  LucesMundo luces;
  LineasMirada lineasMirada;

  // The creatures whose dummy is active; one who has left the world in this tick is null.
  std::span<const Ref<Bicho>> ConDummyActivo() const { return conDummy; }

  // --- What the player at this machine has asked to be shown. Nothing in the game depends on it. ---
  void Vigila(Bicho& bicho);  // shows his vision cone
  // Shows his vision cone, unless a player commands him or something that happened before is shown.
  void VigilaPorSuceso(Bicho& bicho);
  void PonTestigo(const PosicionMundo& donde);  // shows the cone of whoever sees that spot
  void DejaDeVigilar();
  void MuestraYa();  // draws all this at once, for a world that stands still
  Bicho* GetVigilado() const { return vigilado.Actual(); }
  void SerializaVigilancia(FlujoMemoria& flujo);

  Testigo testigo;

 private:
  friend class DummyBicho;

  void Dibuja();

  std::vector<Ref<Bicho>> conDummy;
  SelectorVigilado vigilado;
  std::unique_ptr<PintorConoVision> pintor;
};
