// Small self-running decorations of a scene: smoke, fire, a shower, an animated prop. The base shows nothing.
#pragma once

#include <cstdint>

class AreaDibujo;
class ElementoNotacion;
class FlujoMemoria;

class ObjetoEspecial {
 public:
  virtual ~ObjetoEspecial() = default;

  virtual bool Lee(const ElementoNotacion& definicion);
  virtual void Activa() { activo = true; }
  virtual void Desactiva() { activo = false; }
  virtual void Actualiza() {}  // once a tick
  virtual void Pinta(AreaDibujo&) {}
  virtual bool HaTerminado() const { return false; }  // the world then deletes it
  virtual void Serializa(FlujoMemoria& flujo);

  int32_t id = 0;  // unique within the mission, given by the world

 protected:
  bool activo = false;
};
