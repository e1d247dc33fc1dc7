#include "Mision/Intendencia/Cond.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Mision/Intendencia/LecturaReglas.h"

bool Cond::Lee(const ElementoNotacion& definicion) {
  AvisaDePalabra(definicion, "CUANDOCOMPROBAR", {"SOLOHASTAPRIMERTRUE", "SIEMPRE"});
  hastaPrimerTrue = definicion.GetCadena("CUANDOCOMPROBAR") == "SOLOHASTAPRIMERTRUE";
  negada = definicion.GetBool("NEGADA");
  ticksParaTrue = definicion.GetEntero("TICKSPARATRUE", 1);
  return LeeClaves(definicion);
}

void Cond::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(hastaPrimerTrue, negada, cumplida, ticksParaTrue, cuenta);
  SerializaClaves(flujo);
}

void Cond::Comprueba() {
  if (cumplida && hastaPrimerTrue) return;
  const bool cierta = Evalua() != negada;
  if (cierta && cuenta < ticksParaTrue) ++cuenta;
  cumplida = cierta && cuenta >= ticksParaTrue;
}

void Cond::NotificaEvento(EventoMision evento) {
  if (!(cumplida && hastaPrimerTrue)) RecibeEvento(evento);
}
