// What one particular mission does beyond what its data can say. The rules have exactly one such mode; this
// base is that of a mission that needs none.
#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "Mundo/Bicho/EventosMision.h"

class Bicho;
class ElementoNotacion;
class FlujoMemoria;
struct PosicionMundo;

class ModoMision {
 public:
  virtual ~ModoMision() = default;

  virtual bool Lee(const ElementoNotacion& /*local*/) { return true; }
  virtual void Serializa(FlujoMemoria& /*flujo*/) {}  // after Lee, so only what play changes
  virtual void Inicia() {}                            // at the mission's first tick
  virtual void TrasCargar() {}
  virtual void Actualiza() {}

  virtual void AlEvento(EventoMision /*evento*/) {}
  virtual void AlBichoFueraDeJuego(const Bicho& /*bicho*/) {}
  virtual void AlObjetoCogido(const Bicho& /*objeto*/) {}
  virtual void Pregunta(const PosicionMundo& /*donde*/) {}  // an intruder was lost there
  // Whether it brings soldiers into that script group in play.
  virtual bool TraeSoldadosA(std::string_view /*grupo*/) const { return false; }

 protected:
  static void TocaMusica(std::string_view nombre);  // ReglasMision.cpp has this one
};

// By the code under LOCAL, in any letter case; the base for an unknown one.
std::unique_ptr<ModoMision> CreaModoMision(std::string_view codigo);
