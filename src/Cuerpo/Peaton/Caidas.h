// A walker whose body isn't its own: falling, landing, collapsing, drifting in the water.
#pragma once

#include "Cuerpo/Peaton/Calculos.h"

class MotorPeaton::Caidas : Unidad {
 public:
  using Unidad::Unidad;

  // Falls from where the walker is, with the speeds that it has; destino: the sector that it has to land in.
  void EmpiezaCaida(EstadoPeaton estado, Sector* destino = nullptr);
  void ActualizaCaida();
  void ActualizaCaidaADestino();     // a fall over ground that can't be walked, which ends at puntoDestino
  void SeDejaCaer(float velocidad);  // straight down, from where it hung
  void SigueSaltando();              // the end of a leap that can't hurt, however high it began
  void Aterriza(float altura);
  void Amortigua();                             // begins the landing of a jump that can't hurt
  void Desiste(const PosicionMundo& despegue);  // gives up a jump that is blocked: it fails where it began
  void TerminaAnimacionTemporizada();

  // CaidasColgado.cpp
  bool SePuedeCaerEn(const Sector& sector) const;
  void SeDescuelga(IdAnimacion animacion);
  bool CaeHaciaUnLado(std::initializer_list<Punto2> sondas);  // the first of these ways that has ground
  void ActualizaCaidaDeCable();
  void SaltaDeFachada();
  void CaeHeridoDeFachada();
  void ActualizaCaidaDeFachada();
  void ActualizaDescenso();

  void CaeDerribado();  // falls out of the air, and lies where it lands
  void ActualizaDerribadoCayendo();
  // primero: the first of the three states for a ladder, a pole or a cable.
  void CaeHerido(EstadoPeaton primero);
  void ActualizaCaeHerido();
  void ActualizaCuerpoArrojado();
  void AterrizaCuerpo();  // on the floor under the place proposed
  void EntraDerribado();
  void Yace();
  void CaeLanzadoAlAgua();  // thrown by a blast
  void QuedaEnElAgua();
  void ActualizaCuerpoEnAgua();

  void Serializa(FlujoMemoria& flujo);

  bool llegadaCorrecta = false;  // it let go on purpose, and stays under if it falls into deep water
  bool hundido = false;          // the body may sink into the scenario below

 private:
  void PasoDeCaida();
  float SueloPropuesto() const;
  bool CaidaHiere(float altura) const;
  bool AterrizaTrasCaida(float altura);
  void Baja(float suelo, const PosicionMundo& llegada);
  void CaeAlAgua();
  bool CaeAlLado();
  bool SeAparta();  // steps off whoever is below; false without room
  void TocaTierra();

  void AnimaFase(IdAnimacion animacion);
  void SigueHerido(int32_t estado);
  void DerivaCuerpo();
  void BajaAlFondo();

  enum class Fase : int32_t { Soltandose, Cayendo, Aterrizando } fase = Fase::Soltandose;
  Sector* sectorDestinoCaida = nullptr;
  float alturaInicioCaida = 0;
  bool aterrizajeIniciado = false;
  bool hundiendose = false;
  float velocidadHundimiento = 0;  // how much of the current carries the body, 0 to 1
};
