// Something that a rule of the mission does when its conditions are met.
#pragma once

class ElementoNotacion;
class FlujoMemoria;

class Oper {
 public:
  virtual ~Oper() = default;

  virtual bool Lee(const ElementoNotacion& definicion) = 0;
  virtual void Inicia() {}  // once the world is complete, also after a load: reports whom it names in vain
  virtual void Ejecuta() = 0;
  virtual void Serializa(FlujoMemoria& flujo) = 0;
};
