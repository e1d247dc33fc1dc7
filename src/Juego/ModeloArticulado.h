// Poses the parts of a skeletal model on top of its animation: wheels, turrets, hatches, an animal's spine.
#pragma once

class FlujoMemoria;

class ModeloArticulado {
 public:
  virtual ~ModeloArticulado() = default;
  virtual void Serializa(FlujoMemoria& flujo) = 0;
};
