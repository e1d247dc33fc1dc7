// Takes a walker to a point of its sector, or over an edge into the next: straight, stepping aside for other
// creatures (Marcha.cpp), or around the sector's obstacles (MarchaRodeo.cpp).
#pragma once

#include "Cuerpo/Peaton/Andares.h"

class MotorPeaton::Marcha : Unidad {
 public:
  using Unidad::Unidad;

  // The requests; without tramo the point lies in the walker's own sector.
  struct Encargo {
    Vector3 punto;
    float velocidad;
    uint32_t opciones;
    BordeSector* tramo = nullptr;
    const Vector3* siguiente = nullptr;
    int32_t indice = -1;
  };
  void Anda(const Encargo& encargo);
  void Rodea(const Encargo& encargo);

  // The states' routines.
  void GiraAntesDeAndar();
  void GiraAntesDeRuta();
  void SigueAPunto();
  void SiguePorRuta();
  void GiraAntesDeIr();
  void RodeaAPunto();
  void RodeaPorRuta();

  void Serializa(FlujoMemoria& flujo);

  bool suavizaPaso = false;  // steps carry on from the last one; also: a refused step may be tried again
  bool sinFrenada = false, frenarYa = false;
  bool seAcerco = false;  // has come nearer to its point, so that getting further means having passed it

 private:
  bool Admite(const Encargo& encargo) const;
  void Prepara(const Encargo& encargo);
  void Arranca(const Encargo& encargo);
  bool GiraPrimero(uint32_t opciones, Angulo desde) const;
  Angulo Desvio() const { return ErrorRumbo(m.angulo, Dueno().GetAngulo()); }
  float Falta2(const Vector3& desde) const { return Distancia2(EnPlanta(desde), EnPlanta(m.puntoDestino)); }
  GiroEnPunto ClasificaGiroEnPunto(const Vector3* siguiente) const;
  void Apunta();
  void Encara();
  Vector3 DentroDelSector(Punto2 paso) const;
  void PasoHaciaObjetivo(bool suaviza);
  void CorrigeSectorPropuesta();
  bool AlcanzaDestino() const;
  bool PasaDeLargo() const;
  bool Atascado() const;
  void ProponDestino();
  bool TocaFrenar();
  void Llega();

  // Straight.
  void MiraQuienEstorba();
  void ProponPasoGirando();  // none while the turn is an animation
  void EmpiezaAAndar(bool trasGiro);
  void VuelveAGirar();
  void SiguientePunto(bool suaviza);
  void PasoRechazado();

  // Around obstacles.
  void EmpiezaAIr();
  void GiraParaIr();
  void Reintenta();
  void PasaLaEsquina();

  // Over the edge (MarchaTramo.cpp).
  bool TramoValido() const;
  void EligeCruce(bool todoElBorde);
  std::optional<float> FueraDeTramo() const;
  bool CruzaSiEstaEnElBorde();
  void AjustaPasoABorde();
  float FraccionLibre(Punto2 direccion) const;
  void Cruza();

  BordeSector* tramoRuta = nullptr;  // null while going to a point
  Punto2 inicioCruce, largoCruce;    // the part of it that may be crossed
  bool bordeAlcanzado = false;
  bool arrancaEnMarcha = false;  // the walk begins from rest, not on from the last point
};
