// The base of the actions by which a scripted ally carries out an order.
#pragma once

#include <cstdint>

class Bicho;
class ElementoNotacion;
class FlujoMemoria;
struct EstadoPersonaje;
struct Orden;
enum class MotivoFin : int32_t;

class AccionScript {
 public:
  virtual ~AccionScript() = default;

  virtual bool Preparar(const ElementoNotacion& definicion) = 0;
  virtual void Vincular(Bicho& bicho) = 0;
  virtual void IniciarEnMundo() {}
  virtual void Serializa(FlujoMemoria& flujo) = 0;

  virtual void Inicia(const Orden& orden) = 0;  // started only if EstaEnCurso() afterwards
  virtual void Actualizar() = 0;
  virtual bool ProcesarOrden(const Orden&) { return false; }
  virtual void Terminar(MotivoFin motivo) = 0;

  // Each tick, running or not: what its character can do thanks to it.
  virtual void ActualizaEstadoDueno(EstadoPersonaje& estado) const = 0;

  virtual bool EstaEnCurso() const = 0;
  virtual bool EsInterrumpible() const = 0;
  virtual bool CedeAMovimiento() const { return false; }
  virtual bool EsPersistente() const { return false; }
  virtual int32_t GetIdAccion() const = 0;  // its row in the registry + 1
};
