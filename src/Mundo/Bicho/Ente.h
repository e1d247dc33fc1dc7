// Light entities: they have a name and are ticked, but no place in the world. Patrols are the chief kind.
#pragma once

#include <cstdint>

#include "Mundo/Bicho/EntidadBase.h"

class Bicho;
class ElementoNotacion;
class FlujoMemoria;

class Ente : public EntidadBase {
 public:
  void Mensaje(CodigoMensaje, ParametroMensaje) override {}

  // False when the definition gives no token; the world then drops the object.
  virtual bool Carga(const ElementoNotacion& definicion);
  virtual void Libera() { cargado = false; }
  virtual void Actualiza() {}  // once a tick
  virtual void Reinicia() {}   // once the whole world is loaded
  virtual void Serializa(FlujoMemoria& flujo);

  // As a member of a script group.
  virtual bool EstaFueraDeJuego() const { return false; }
  virtual const Bicho* GetCabeza() const { return nullptr; }  // it is where he is

  bool Cargado() const { return cargado; }
  int32_t Tipo() const { return tipo; }

  static constexpr uint32_t kSeTickea = 0x1;
  uint32_t opciones = 0;

 protected:
  int32_t tipo = 0;
  bool cargado = false;
};
