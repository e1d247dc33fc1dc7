// Onto a ledge or down from it, over a railing, off a cliff, and head first into the water.
#pragma once

#include "Cuerpo/Peaton/Unidad.h"

struct DatosValla;

// The height over a jump, as the part of it that is done goes from 0 to 1.
struct ArcoSalto {
  float Altura(float t) const { return alturaSalto + t * (t * saltoA + saltoB); }
  float alturaSalto = 0, saltoA = 0, saltoB = 0;
};
// From that height, to end desnivel above it and peak at cumbre above it, or at least as high as it ends.
ArcoSalto CoeficientesArco(float desde, float desnivel, float cumbre);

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
