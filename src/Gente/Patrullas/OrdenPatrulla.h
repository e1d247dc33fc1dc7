// What a patrol tells one of its members to do.
#pragma once

#include "Mundo/Bicho/EstadoLogico.h"
#include "Mundo/Bicho/ReferenciaPosicionBicho.h"
#include "Mundo/Caminos/PuntoRuta.h"

// The numbers are fixed.
enum class TipoOrden : int32_t {
  Ninguna = 0,
  HazteInvisible = 1,  // others neither see nor hear him any more
  HazteVisible = 2,
  Atiende = 3,  // listens to whoever distracts the patrol, until the next order
  VeAPunto = 4,
  VeABicho = 5,
  UsaTransfer = 6,
  Marcha = 7,  // the leader sets the pace, and the others keep their distance
  VeYGira = 8,
  Enfunda = 9,
  Extranate = 10,
  Gira = 11,
  EncaraPunto = 12,
  MiraMuerto = 13,
  DisparaAPunto = 14,
  CambiaPostura = 15,
  Alto = 16,
  Desaparece = 17,
  Reaparece = 18,
  Encanona = 19,
  Desenfunda = 20,
  DaElAlto = 21,  // Encanona, after a wait
  Abate = 22,
  Apresa = 23,
  Espera = 24,
  Busca = 25,
  Patea = 26,
  Charla = 27,
  Escanea = 29,  // these two are nothing to a soldier
  DejaDeEscanear = 30,
  Coge = 31,
  Observa = 32,
  Posa = 33,
  Descansa = 34,
  DaLaAlarma = 35,
  ALaCarcel = 36,  // these two are for prisoners
  AlCombate = 37,
};

// Each kind reads the few fields that it needs.
struct OrdenPatrulla {
  static constexpr float kVelocidadNormal = 1e8f, kAndando = 3.5f, kCorriendo = 6.5f;

  bool EsDeVigilancia() const;  // it is about a creature, and goes on for as long as it is repeated
  float Velocidad() const;
  // The pace at which he catches up; 0 for a way that isn't worth a step.
  float PasoAcotado(float paso) const;
  bool operator==(const OrdenPatrulla& otra) const;
  void Serializa(FlujoMemoria& flujo);

  TipoOrden tipo = TipoOrden::Ninguna;
  PosicionMundo lugar = {};
  Ref<Bicho> objeto = {};
  ReferenciaPosicionBicho vigilado = {};
  Angulo angulo = 0;
  int32_t espera = 0;  // in ticks; for ever when negative
  float velocidad = kVelocidadNormal;
  bool corre = false;
  Postura postura = Postura::Normal;
  rutina::PoseCostumbrista::Pose pose = {};
  int32_t carcel = -1;
};
