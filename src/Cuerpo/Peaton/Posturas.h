// Which postures a walker may take where it is, and how it gets from one to another.
#pragma once

#include "Cuerpo/Peaton/Calculos.h"
#include "Cuerpo/Peaton/TablaTransicionesPostura.h"

constexpr bool VaDentro(EstadoFisico postura) {
  return postura == EstadoFisico::EnHabitaculo || postura == EstadoFisico::EntrandoHabitaculo ||
         postura == EstadoFisico::SaliendoHabitaculo;
}

class MotorPeaton::Posturas : Unidad {
 public:
  using Unidad::Unidad;

  void TomaLaInicial();
  void AdaptaPosturaAlSuelo();        // upright, crawling or swimming, as the ground calls for
  void Adopta(EstadoFisico postura);  // at once
  void Pide(EstadoFisico postura);    // with its animation; fails where it may not be taken
  void EmpiezaCambioPostura(EstadoFisico postura);
  void ActualizaCambiarPostura();
  void AplicaPosturaPendiente();
  void TerminaCambio();    // if one is being played
  void PonCuerpoEntero();  // upright, whatever its posture is called
  bool CambioTerminable() const;
  float AlturaCuerpo() const { return alturaCuerpo; }

  bool ModoAdmite(EstadoFisico postura) const;
  bool SueloAdmite(EstadoFisico postura, const Sector& sector) const;
  void Coloca(EstadoFisico postura, const Vector3& punto, int32_t escenario);

  void Serializa(FlujoMemoria& flujo);

 private:
  void PreparaPosturaPendiente(EstadoFisico postura);
  bool Cambiando(EstadoFisico de, EstadoFisico a) const;

  EstadoFisico posturaPendiente = EstadoFisico::Andando;
  float alturaCuerpo = 0;  // upright
};
