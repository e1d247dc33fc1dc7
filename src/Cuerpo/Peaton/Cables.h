// Hand over hand along a cable, and hanging still from one that passes before a window.
#pragma once

#include "Cuerpo/Peaton/Unidad.h"
#include "Mundo/Geometria/Cable.h"

class MotorPeaton::Cables : Unidad {
 public:
  using Unidad::Unidad;

  // --- Getting on ---
  void AgarraDesdeElSuelo(Cable& cable);
  void SaleDelPalo(Cable& cable);
  void CuelgaDePunta(Cable& cable);                               // the nearer one, facing the other
  void CuelgaEnVentana(Cable& cable);                             // where it is nearest
  float ProyectaEnCable(const Cable& cable, Punto2 punto) const;  // the height of who hangs there

  // --- On it ---
  void Ve(const Vector3& punto, bool alExtremo);
  void Gobierna(Angulo rumbo);
  void QuedaQuieto();
  void Suelta();
  void SueltaEnVentana();

  void Actualiza();        // all its states
  void Termina();          // the getting on that is being played
  void SueltaSiSeHaIdo();  // after every change of state

  Cable* EnUso() const { return cableEnUso; }
  void Serializa(FlujoMemoria& flujo);

 private:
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
  Cable::Lado sentidoCable = Cable::kFin;  // that it faces
  bool controlRecibido = false;            // since the last tick
};
