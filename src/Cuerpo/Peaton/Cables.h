// Hand over hand along a cable, and hanging still from one that passes before a window.
#pragma once

#include "Cuerpo/Peaton/Unidad.h"
#include "Mundo/Geometria/Cable.h"

// Anybody may ask for what is public. While the motor is locked, such requests are ignored.
class MotorPeaton::Cables : Unidad {
 public:
  using Unidad::Unidad;

  void CuelgaDe(Cable& cable);             // taking hold of it from the ground
  void VeAlExtremo(const Vector3& punto);  // to the cable's end that lies towards that point
  void VeAPunto(const Vector3& punto);
  void Suelta();
  void SueltaEnVentana();  // lets go of a cable that passes before a window

 private:
  friend MotorPeaton;  // and with it its other units

  // --- Getting on ---
  void SaleDelPalo(Cable& cable);
  void CuelgaDePunta(Cable& cable);    // from its nearer end, facing the other end
  void CuelgaEnVentana(Cable& cable);  // at the cable's point nearest to the walker
  float ProyectaEnCable(const Cable& cable, Punto2 punto) const;  // how high somebody hangs there

  // --- On it ---
  void Ve(const Vector3& punto, bool alExtremo);
  void Gobierna(Angulo rumbo);
  void QuedaQuieto();

  void Actualiza();        // all its states
  void Termina();          // the getting on that is being played
  void SueltaSiSeHaIdo();  // after every change of state

  void Serializa(FlujoMemoria& flujo);

  bool Sostenido();
  Angulo Rumbo() const;  // towards sentidoCable
  PosicionMundo ColgadoEn(Punto2 punto) const;
  Punto2 MasCercano(Punto2 punto) const;
  void Engancha(EstadoPeaton estado, EstadoFisico postura);
  void Cuelga();
  void Arranca(EstadoPeaton estado);
  void EmpiezaGiro(Cable::Lado hacia, EstadoPeaton estado);
  void SigueGirando();
  void SigueGobernado();
  void Avanza();
  bool PasaACableSiguiente();

  Cable* cableEnUso = nullptr;
  Cable::Lado sentidoCable = Cable::kFin;  // the end that the walker faces
  bool controlRecibido = false;            // the player has steered since the last tick
};
