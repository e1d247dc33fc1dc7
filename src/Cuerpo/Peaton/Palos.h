// Up and down a pole, and leaning out from it to shoot.
#pragma once

#include "Cuerpo/Peaton/Calculos.h"
#include "Mundo/Bicho/DatosPoste.h"

class MotorPeaton::Palos : Unidad {
 public:
  using Unidad::Unidad;

  void Agarra(Bicho& poste);
  void PasaDeCable(Bicho& poste);
  void Trepa(bool arriba, bool alCable = false);
  void Salta();
  void Apunta();
  void DejaDeApuntar();
  void QuedaQuieto();
  bool Sostenido();        // false once it isn't, and then it fails or falls
  void SueltaSiSeHaIdo();  // after every change of state

  void ActualizaGirar();
  void ActualizaTrepar();
  void ActualizaPasarDeCable();
  void TerminaPasarDeCable();

  void Serializa(FlujoMemoria& flujo);

  bool apuntandoEnPalo = false;

 private:
  const DatosPoste* Datos() const { return objetoPalo ? objetoPalo->Datos<DatosPoste>() : nullptr; }
  bool SobreSueloFirme() const;
  Sector* SectorDe(const Vector3& punto) const;
  void Empieza();
  void Abraza();

  Ref<Bicho> objetoPalo;
  bool enganchadoAlPalo = false;  // the pole hides a part of its model
  bool paloConCable = false;      // this climb goes on to the cable
  Punto2 posicionGuardada;        // where it stood before
};
