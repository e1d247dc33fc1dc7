// A walker whose body isn't its own: falling, landing, collapsing, drifting in the water.
#pragma once

#include "Juego/Peaton/Unidad.h"

class MotorPeaton::Caidas : Unidad {
 public:
  using Unidad::Unidad;

  void EmpiezaCaida(EstadoPeaton estado);  // from where it is, with the speeds that it has
  void ActualizaCaida();
  void TerminaAnimacionTemporizada();

  void ActualizaDerribadoCayendo();
  void EntraDerribado();
  void QuedaEnElAgua();
  void ActualizaCuerpoEnAgua();

  void Serializa(FlujoMemoria& flujo);

  bool hundido = false;  // the body may sink into the scenario below

 private:
  void PasoDeCaida();
  float SueloPropuesto() const;
  bool CaidaHiere(float altura) const;
  bool AterrizaTrasCaida(float altura);
  void Aterriza(float altura);
  void CaeAlAgua();
  void CaidaEstorbada();

  void DerivaCuerpo();
  void BajaAlFondo();
  void Yace();

  float alturaInicioCaida = 0;
  bool aterrizajeIniciado = false;
  bool hundiendose = false;
  float velocidadHundimiento = 0;  // how much of the current carries the body, 0 to 1
};
