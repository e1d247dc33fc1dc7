// The base of the actions by which a player's character carries out an order.
#pragma once

#include <cstdint>

#include "Juego/Mensaje.h"

class Bicho;
class Comportamiento;
class ElementoNotacion;
class FlujoMemoria;
struct Orden;

enum class FinAccion : int32_t {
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
  virtual bool Vincular(Bicho& bicho, Comportamiento& comportamiento) = 0;
  virtual void Desvincular() = 0;
  virtual void IniciarEnMundo() {}
  virtual void RestaurarTrasCarga() {}
  virtual void Serializa(FlujoMemoria& flujo) = 0;

  // Started only if EstaEnCurso() afterwards.
  virtual void Inicia(const Orden& orden) = 0;
  virtual void IniciaPorMensaje(CodigoMensaje, ParametroMensaje) {}
  virtual void Actualizar() = 0;                              // each tick while it runs
  virtual bool ProcesarOrden(const Orden&) { return false; }  // true: it goes on with that order itself
  virtual bool RecibeMensaje(CodigoMensaje, ParametroMensaje) { return false; }
  virtual void Terminar(FinAccion fin) = 0;  // may go on running; the next order waits then
  virtual void Teletransportado() {}

  virtual bool EstaEnCurso() const = 0;
  virtual bool EsInterrumpible() const = 0;
  virtual bool CedeAMovimiento() const {
    return false;
  }  // an uninterruptible one gives way to walking all the same
  virtual bool EsPersistente() const { return false; }  // survives a teleport
  virtual int32_t GetIdAccion() const = 0;              // fixed; saved with the game
};
