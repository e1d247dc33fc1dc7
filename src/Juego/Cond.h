// Something that a rule of the mission waits for.
#pragma once

#include <cstdint>

class ElementoNotacion;
class FlujoMemoria;

class Cond {
 public:
  virtual ~Cond() = default;

  virtual bool Lee(const ElementoNotacion& definicion) = 0;
  virtual void Inicia() {}  // once the world is complete, also after a load: finds what it names
  virtual void Evalua() = 0;
  virtual bool QuiereEventos() const { return false; }
  virtual void RecibeEvento(uint32_t /*evento*/, int32_t /*valor*/) {}
  virtual void Serializa(FlujoMemoria& flujo) = 0;

  virtual bool Cumplida() const = 0;
};
