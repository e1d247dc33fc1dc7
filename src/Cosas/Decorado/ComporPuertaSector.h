// A door between two rooms. It opens and shuts by making a passage or a wall of the sector that it stands in.
#pragma once

#include <deque>

#include "Cosas/Decorado/Chispas.h"
#include "Cosas/Decorado/ComporDecorado.h"
#include "Cosas/Decorado/HojaPuerta.h"
#include "Mundo/Bicho/DatosPuertaSector.h"

// It is ticked only while it moves. The sector can be walked from the end of its opening to the start of its
// closing; whoever stands in it then is sent out to side A.
class ComporPuertaSector final : public ComporDecorado<TipoBicho::PUERTASECTOR, DatosPuertaSector> {
 public:
  void IniciarEnMundo() override;
  void RestaurarTrasCarga() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  std::vector<AspectoGrafico*> Siluetas() override { return SiluetasDe(hojas); }

 private:
  using Estado = DatosPuertaSector::Estado;

  bool Lee(const ElementoNotacion& definicion) override;
  void Vincula() override;
  void Desvincula() override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  void MideSector(const Sector& sector);
  void MideCuesta(const Sector& sector);
  void PonSuelo(Sector& sector, bool abierta) const;
  Sector* Umbral() const;  // the sector that it opens and shuts
  PosicionMundo PuntoDeLado(Punto2 hacia) const;
  void CreaHojas();
  void MueveHojas(int32_t pasos);
  void PonEnMarcha(bool enMarcha);
  uint32_t OpcionesCerrada() const;

  bool Electrocuta(Bicho* quien);
  void Abre();
  void Cierra();
  void Fuerza();
  void QuedaAbierta();

  Nombre32 abiFile;
  Vector3 base1;  // the second hinge, or the end of a single leaf
  float alto = 0, grosor = 0;
  bool doble = false, cambiaFlagOclusor = true;

  float alturaAbierta = 0, alturaCerrada = 0;  // the heights of its sector's floor, open and shut
  Punto2 cuesta;                               // how that slopes when it is open
  int32_t apertura = 0;                        // steps from quite shut
  int32_t entornada = 0;                       // the steps that are left when it is as shut as it gets
  std::deque<HojaPuerta> hojas;
  Electrocucion electrocucion;
};
