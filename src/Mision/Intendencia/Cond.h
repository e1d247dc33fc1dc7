// Something that a rule of the mission waits for.
#pragma once

#include <cstdint>

#include "Mundo/Bicho/EventosMision.h"

class ElementoNotacion;
class FlujoMemoria;

class Cond {
 public:
  virtual ~Cond() = default;

  bool Lee(const ElementoNotacion& definicion);
  void Serializa(FlujoMemoria& flujo);
  virtual void Inicia() {}  // once the world is complete, also after a load: finds what it names

  void Comprueba();  // once a tick
  void NotificaEvento(EventoMision evento);
  bool Cumplida() const { return cumplida; }

 protected:
  bool hastaPrimerTrue = false;  // once met it stays so

 private:
  virtual bool LeeClaves(const ElementoNotacion& /*definicion*/) { return true; }
  virtual void SerializaClaves(FlujoMemoria& /*flujo*/) {}
  virtual bool Evalua() = 0;
  virtual void RecibeEvento(EventoMision /*evento*/) {}

  bool negada = false, cumplida = false;
  int32_t ticksParaTrue = 1, cuenta = 0;  // checks that were true, in a row or not
};
