// Something that happens while an entity moves about, such as leaving footprints. The base does nothing.
#pragma once

class Bicho;
class ElementoNotacion;
class FlujoMemoria;

class Accion {
 public:
  virtual ~Accion() = default;

  virtual bool Preparar(const ElementoNotacion& definicion);
  virtual bool Vincular(Bicho& bicho);  // refuses a second owner
  virtual void IniciarEnMundo() {}
  virtual void Actualizar() {}  // once a tick, after the entity has moved
  virtual void Serializa(FlujoMemoria& flujo);
  void RecuperaDueno(Bicho& bicho) { dueno = &bicho; }  // from a saved game, without being bound anew

 protected:
  Bicho* dueno = nullptr;  // owns this action
  bool activa = false;
};
