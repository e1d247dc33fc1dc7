// What a creature smells: the footprints near it.
#pragma once

class Bicho;
class FlujoMemoria;

class Olfato {
 public:
  virtual ~Olfato() = default;
  virtual void Inicia(Bicho& dueno, float radio) = 0;
  virtual void SetActivo(bool activo) = 0;
  virtual void Actualizar() = 0;
  virtual void Serializa(FlujoMemoria& flujo) = 0;
};
