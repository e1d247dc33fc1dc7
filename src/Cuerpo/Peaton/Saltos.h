// Onto a ledge or down from it, over a railing, off a cliff, and head first into the water.
#pragma once

#include "Cuerpo/Peaton/ArcoSalto.h"
#include "Cuerpo/Peaton/Calculos.h"

struct DatosValla;

class MotorPeaton::Saltos : Unidad {
 public:
  using Unidad::Unidad;

  void Encaramate(const BordeSector& borde, const Vector3& pie, const Vector3& destino);
  void ActualizaGirarParaEncaramarse();
  void ActualizaEncaramarse();
  void TerminaEncaramarse();

  // Without points of its own it jumps where the railing is nearest.
  struct PuntosValla {
    Vector3 despegue, llegada;
  };
  void SaltaValla(const DatosValla* valla, std::optional<PuntosValla> puntos);
  void ActualizaGirarParaSaltarValla();
  void ActualizaSaltarValla();

  void TiraDeCabeza(const PosicionMundo& desde, Angulo rumbo);
  void ActualizaTirarseDeCabeza();

  // SaltosPrecipicio.cpp
  void SaltaPrecipicio(BordeSector& borde);
  void ActualizaOrientaSaltoPrecipicio();
  void ActualizaSaltoPrecipicio();

  // SaltosDeCabeza.cpp
  void CaeDeCabeza();
  void EmpiezaArco(EstadoPeaton estado, const DesplazamientoAnim& vuelo, float cumbre);
  void ActualizaArco();

  void Serializa(FlujoMemoria& flujo);

 private:
  void EmpiezaEncaramarse();
  void EmpiezaSaltoValla();
  void SigueCayendo();
  void LlegaTrasValla();
  int32_t FramesValla() const;
  void PasoDeSalto(int32_t frames, int32_t adelanto = 0);
  bool TocaSuelo() const;

  PosicionMundo despegue;
  Sector* sectorLlegada = nullptr;  // that of puntoDestino
  Punto2 pasoSalto;
  ArcoSalto arco;
  bool subiendo = false, desdeElSuelo = false;
  int32_t tickCambio = 0;  // of the countdown, when the animation's body has got to the other level

  BordeSector* bordeSalto = nullptr;
  int32_t framesSalto = 1;
  Punto2 pasoAncla;  // makes up, in the picture, for a leap that had to be cut short
};
