#include "Gente/Patrullas/EventoPatrulla.h"

#include "Base/utils/SerializaIndice.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Vista.h"

bool EventoPatrulla::EsDeCombate() const {
  return (tipo >= TipoEvento::Intruso && tipo <= TipoEvento::Amenaza) || tipo == TipoEvento::Fiera;
}

bool EventoPatrulla::Igual(const EventoPatrulla& otro) const {
  return tipo == otro.tipo && bicho.Get() == otro.bicho.Get() && lugar == otro.lugar &&
         porDummy == otro.porDummy && deMision == otro.deMision;
}

ReferenciaPosicionBicho EventoPatrulla::GetReferencia() const {
  ReferenciaPosicionBicho referencia;
  const Avistamiento visto{bicho, lugar};
  if (porDummy)
    referencia.SetDesdeAvistamientoDummy(visto);
  else
    referencia.SetDesdeAvistamiento(visto);
  return referencia;
}

void EventoPatrulla::Serializa(FlujoMemoria& flujo) {
  SerializaIndice(flujo, tipo, TipoEvento::Nada, "an event of a patrol");
  SerializaRef(flujo, bicho);
  ::Serializa(flujo, lugar);
  flujo.Campos(porDummy, angulo, deMision);
}
