// An enemy soldier's member script: how he takes it, leaves it for what he notices, and comes back to it.
#pragma once

#include "Gente/Soldados/Actividad.h"
#include "Mision/Guiones/TareaScript.h"

// Each order that takes time is one of his activities from IdActividad::Guion on (Tareas.cpp), and reads its
// arguments from the script when it begins.
class GuionSoldado {
 public:
  explicit GuionSoldado(ComporAlemanScript& s) : soldado(s) {}

  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro);
  // The soldier is about to start this activity. Answers the one to start in its place, mostly the same.
  IdActividad AntesDe(IdActividad id);
  void Serializa(FlujoMemoria& flujo);

  void EjecutarScript();   // starts on the script's present order
  void ContinuarScript();  // starts on the script's next order

  ActorScript Actor() const;
  uint64_t EstimulosIgnorados() const;  // by the script's reaction flags
  bool DejaSalirDelSitio() const { return !script.EnMarcha() || (script.GetReactividad() & kSalirDelSitio); }

  ScriptEnCurso script;
  bool enGuion = false;       // what he does now is his script's doing
  bool interrumpido = false;  // he has left his script for something else
  bool escaneando = false;
  bool sentado = false;      // in a cabin, by an order of his script
  bool botellaMala = false;  // the box that he has last tried is drugged
  void PonFantasma(bool ahora);
  void Trasladado();
  void DejaPose() const;  // in which his script has left him; it lasts while he stands guard at his post

 private:
  bool EjecutaInstantanea();
  void Acaba();
  void Levantate();

  ComporAlemanScript& soldado;
  Fantasma fantasma;
};
