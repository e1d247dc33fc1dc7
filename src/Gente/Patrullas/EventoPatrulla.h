// Something that a patrol has noticed or been told.
#pragma once

#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/ReferenciaPosicionBicho.h"

// The lower, the more urgent. The numbers are fixed; the gaps are for what no patrol answers.
enum class TipoEvento : int32_t {
  FinDeGuion = 3,
  DeMision = 4,

  // Somebody whom it fights, seen himself or through his dummy.
  Intruso = 6,
  Hostil = 7,
  Espia = 8,
  Vestido = 9,
  IntrusoAsomado = 10,
  HostilAsomado = 11,
  EspiaAsomado = 12,
  VestidoAsomado = 13,
  Amenaza = 14,
  Fiera = 17,

  // These are never queued: while they are open, the patrol looks into who is behind what it notices.
  PasoUsado = 16,
  CompaneroApunta = 18,
  AsomadoApunta = 19,
  CompaneroDispara = 20,

  CadaverPropio = 21,
  CadaverAliado = 22,
  Disparo = 25,
  Explosion = 26,
  CaidaCuerpo = 27,
  Pasos = 28,
  Atontado = 29,
  Atado = 30,
  Desnudo = 31,
  Golpe = 32,
  Alarma = 33,
  Interlocutor = 36,
  CadaverPropioNotado = 37,
  CadaverAliadoNotado = 38,
  Foso = 39,
  Alarmante = 40,
  Pisada = 41,
  Tabaco = 42,
  Botella = 43,
  Senuelo = 44,
  Tropiezo = 45,

  // Glimpses from afar, by a patrol that suspects nothing.
  IntrusoLejos = 46,
  HostilLejos = 47,
  IntrusoAsomadoLejos = 48,
  HostilAsomadoLejos = 49,

  RuidoPared = 50,
  Distraccion = 51,
  Nada = 52,
};
// A body that the patrol hasn't come to know of yet.
constexpr bool EsCadaverNuevo(TipoEvento tipo) {
  return tipo == TipoEvento::CadaverPropio || tipo == TipoEvento::CadaverAliado;
}

// What is noticed of somebody afar.
constexpr bool EsVislumbre(TipoEvento tipo) {
  return tipo >= TipoEvento::IntrusoLejos && tipo <= TipoEvento::HostilAsomadoLejos;
}

// A patrol that attends at this level still notices that kind, and nothing less urgent.
constexpr int32_t NivelDeTipoEvento(TipoEvento tipo) {
  return static_cast<int32_t>(TipoEvento::Nada) - static_cast<int32_t>(tipo);
}

struct EventoPatrulla {
  int32_t Nivel() const { return NivelDeTipoEvento(tipo); }
  bool EsDeCombate() const;
  bool Igual(const EventoPatrulla& otro) const;
  ReferenciaPosicionBicho GetReferencia() const;
  void Serializa(FlujoMemoria& flujo);

  TipoEvento tipo = TipoEvento::Nada;
  Ref<Bicho> bicho = {};
  PosicionMundo lugar = {};
  bool porDummy = false;  // lugar is where his dummy is
  Angulo angulo = 0;
  EventoMision deMision{};
};
