// At an edge of the ground: flattened against a wall and sidling along it, or posted at a corner and swinging
// round it.
#pragma once

#include "Cuerpo/Peaton/Calculos.h"

class MotorPeaton::Paredes : Unidad {
 public:
  using Unidad::Unidad;

  void Pega(BordeSector& pared);
  void Anda(const Vector3& punto);
  void QuedaPegado();
  void ActualizaAndarPegadoAPared();

  void Coloca(BordeSector& borde, const AnimacionesBorde& cuales);
  void Salva();
  void Retrocede();
  void ActualizaSalvarBorde();  // on the way out over the edge, or back

  void ActualizaGirar();  // the turn before either
  void Serializa(FlujoMemoria& flujo);

 private:
  bool SeArrima(BordeSector& borde, EstadoPeaton girando);
  bool SigueLaPared(Punto2 mira);
  void PasoPegadoAPared();
  bool DeEsteLado(Punto2 punto) const;
  void QuedaEnBorde();
  void EmpiezaVuelta(EstadoPeaton estado, IdAnimacion animacion, Punto2 camino, bool positiva);

  BordeSector* pared = nullptr;
  bool sentidoPared = false;  // goes towards the edge's end
  bool ladoDeLinea = false;   // the goal lies before that edge, not round a corner
  Punto2 puntoEnPared;

  AnimacionesBorde animaciones;
  PosicionMundo puntoBorde;
  Punto2 pasoVuelta;
  Angulo giroVuelta = 0;
};
