// What a creature hears.
#pragma once

class Bicho;
class FlujoMemoria;

class Oido {
 public:
  virtual ~Oido() = default;
  virtual void Inicia(Bicho& dueno) = 0;
  virtual void SetActivo(bool activo) = 0;  // switched off, it still forgets what it heard on the next tick
  virtual void Actualizar() = 0;
  virtual void Serializa(FlujoMemoria& flujo) = 0;
};
