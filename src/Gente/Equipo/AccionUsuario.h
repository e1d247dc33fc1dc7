// The base of the actions by which a player's character carries out an order.
#pragma once

#include <cstdint>

#include "Mundo/Bicho/Mensaje.h"
#include "Mundo/Ordenes/TablaAcciones.h"

class ComporUsuario;
class ElementoNotacion;
class FlujoMemoria;
struct EstadoPersonaje;
struct Orden;

enum class MotivoFin : int32_t {
  Muerte,
  OtraOrden,
  Teletransporte,
  OtraOrdenRapida,
  OtroMensaje,
};

class AccionUsuario {
 public:
  virtual ~AccionUsuario() = default;

  virtual bool Preparar(const ElementoNotacion& definicion) = 0;
  virtual bool Vincular(ComporUsuario& dueno) {
    RecuperaDueno(dueno);
    return true;
  }
  virtual void Desvincular() { compor = nullptr; }
  virtual void IniciarEnMundo() {}
  virtual void RestaurarTrasCarga() {}
  virtual void Serializa(FlujoMemoria& flujo) = 0;
  // From a saved game, without being bound anew.
  void RecuperaDueno(ComporUsuario& dueno) { compor = &dueno; }

  // Started only if EstaEnCurso() afterwards.
  virtual void Inicia(const Orden& orden) = 0;
  virtual void IniciaPorMensaje(CodigoMensaje, ParametroMensaje) {}
  virtual void Actualizar() = 0;  // each tick while it runs
  // The action has just ended by itself, and tells the player how.
  virtual void DaParte(bool /*sinCamino*/) const {}
  virtual bool ProcesarOrden(const Orden&) { return false; }  // true: it has dealt with that order itself
  // Gets hits, and all messages that the behaviour doesn't know. True: the action has dealt with the message.
  virtual bool RecibeMensaje(CodigoMensaje, ParametroMensaje) { return false; }
  virtual void Terminar(MotivoFin motivo) = 0;  // may go on running; the next order waits then
  virtual void Teletransportado() {}

  // Each tick, running or not: what its character can do, and does, thanks to it.
  virtual void ActualizaEstadoDueno(EstadoPersonaje& estado) const = 0;

  virtual bool EstaEnCurso() const = 0;
  virtual bool EsInterrumpible() const = 0;
  // An uninterruptible one gives way to a hasty walk all the same.
  virtual bool CedeAMovimiento() const { return false; }
  // What waits until it ends. Any other order ends it, or is lost on an uninterruptible one.
  virtual bool HaceEsperar(VerboOrden verbo) const {
    return !EsInterrumpible() && verbo == VerboOrden::VETE_A_PUNTO;
  }
  virtual bool EsPersistente() const { return false; }  // survives a teleport
  virtual bool EnSuSitio() const { return false; }      // busy on the spot, and makes way for nobody
  virtual IdAccion GetIdAccion() const = 0;

 protected:
  ComporUsuario* compor = nullptr;  // owns this action
};
