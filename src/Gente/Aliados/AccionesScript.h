// The nine actions by which a scripted ally carries out the player's orders.
#pragma once

#include <vector>

#include "Gente/Acciones/AccionesDecorado.h"
#include "Mundo/Bicho/AccionScript.h"
#include "Mundo/Bicho/NombresAnimacion.h"
#include "Mundo/Ordenes/Orden.h"

class ComporAliadoScript;

int32_t AccionScriptDeVerbo(VerboOrden verbo);  // its GetIdAccion; 0 for a verb that none takes

// Unless a subclass says otherwise: goes up to the order's entity, turns to it, and takes effect at the end
// of a gesture, which nothing interrupts.
class AccionAliado : public AccionScript {
 public:
  bool Preparar(const ElementoNotacion&) override { return preparada = true; }
  void Vincular(Bicho& b) override { bicho = &b; }
  void Serializa(FlujoMemoria& flujo) override;

  void Inicia(const Orden& orden) final;
  void Actualizar() override;
  bool ProcesarOrden(const Orden& orden) override;
  void Terminar(MotivoFin motivo) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;

  bool EstaEnCurso() const final { return fase != Fase::Ninguna; }
  bool EsInterrumpible() const override { return fase != Fase::Actuando; }
  int32_t GetIdAccion() const final { return fila.id; }

 protected:
  enum class Fase : int32_t { Ninguna, Yendo, Girando, Actuando, Mantenida };
  struct Fila {
    int32_t id;
    uint32_t clasesUsables = 0;
    IdAnimacion gesto = kSinAnimacion;
  };

  explicit AccionAliado(const Fila& f) : fila(f) {}

  virtual bool Parte();  // begins the action; false when he can't
  virtual void Llega();
  virtual void HazEfecto(Bicho& objetivo);  // a touch

  ComporAliadoScript& Aliado() const;
  Bicho* Objetivo() const;  // null when the order has none, or it has gone

  Bicho* bicho = nullptr;  // owns the behaviour that owns this
  Orden orden;
  Fase fase = Fase::Ninguna;

 private:
  const Fila fila;
  bool preparada = false;
};

class ASGoTo final : public AccionAliado {
 public:
  ASGoTo() : AccionAliado({1}) {}

 private:
  bool Parte() override;
  void Llega() override { fase = Fase::Ninguna; }
};

// Climbs a ladder. Once the ally is on it he is let get to its end.
class ASUsarEscala final : public AccionAliado {
 public:
  ASUsarEscala();
  void Actualizar() override;
  bool ProcesarOrden(const Orden& orden) override;
  void Terminar(MotivoFin motivo) override;

 private:
  bool Parte() override;
  void Llega() override;
};

class ASUsarTransfer final : public AccionAliado {
 public:
  ASUsarTransfer();

 private:
  bool Parte() override;
  void Llega() override { fase = Fase::Ninguna; }
};

class ASCambiarPostura final : public AccionAliado {
 public:
  ASCambiarPostura() : AccionAliado({4}) {}
  bool EsPersistente() const override { return true; }

 private:
  bool Parte() override;
  void Llega() override { fase = Fase::Ninguna; }
};

// Tells somebody to follow him, or to wait.
class ASGuia final : public AccionAliado {
 public:
  ASGuia() : AccionAliado({5}) {}

 private:
  void HazEfecto(Bicho& objetivo) override;
};

class ASUsarRadio final : public AccionAliado {
 public:
  ASUsarRadio();
};

class ASAbrirPuertaInterior final : public AccionAliado {
 public:
  ASAbrirPuertaInterior();

 private:
  bool Parte() override;
  void HazEfecto(Bicho& objetivo) override;
};

// Gets into a vehicle. The ally gets out again to walk somewhere.
class ASEntrarEnVehiculo final : public AccionAliado {
 public:
  ASEntrarEnVehiculo() : AccionAliado({8}) {}
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;

 private:
  bool Parte() override;
  void Llega() override;
};

class ASActuarSobre final : public AccionAliado {
 public:
  ASActuarSobre() : AccionAliado({9, 0, ANIM_USAR_INTERRUPTOR}) {}
  bool Preparar(const ElementoNotacion& definicion) override;
  void IniciarEnMundo() override { actuables.IniciarEnMundo(); }
  void Serializa(FlujoMemoria& flujo) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;

 private:
  Actuables actuables;
};
