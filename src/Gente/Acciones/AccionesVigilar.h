// The actions with which a character keeps an eye on something: through an opening, over a weapon, from afar.
#pragma once

#include "Cuerpo/Sentidos/Vigilador.h"
#include "Gente/Acciones/AccionAlojada.h"
#include "Gente/Acciones/AccionesArmas.h"
#include "Mundo/Bicho/NombresAnimacion.h"

// Goes up to a window, a door or a hatch and leans through it; his dummy stands for him on its other side.
class AccionAsomada : public AccionFases {
 public:
  void Actualizar() override;
  void Serializa(FlujoMemoria& flujo) override;

 protected:
  using AccionFases::AccionFases;
  void VeA(Bicho* cual);
  void Deshace() override;
  virtual void Llega() = 0;  // he leans through it, in the phase Mantenida
  virtual void Sigue() = 0;  // each tick from then on
  Bicho* Asomado() const { return fase == Fase::Mantenida ? paso.Get() : nullptr; }
  bool Desenfunda(TipoArmaPersonaje arma);

  Ref<Bicho> paso;
};

// At a window he also shoots and throws: the action for that runs inside this one.
class AUMirarPorTransfer final : public AccionAsomada {
 public:
  AUMirarPorTransfer();
  bool ProcesarOrden(const Orden& orden) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  void Empieza() override;
  void Llega() override;
  void Sigue() override;
  void Deshace() override;
  bool AtacaAsomado(const Orden& orden);  // false for an order that is no attack

  AccionAlojada ataque;
};

// Looks over the land with the rifle that has a sight.
class AUApuntarPorTransfer final : public AccionAsomada {
 public:
  AUApuntarPorTransfer() : AccionAsomada({IdAccion::ApuntarPorTransfer}) {}
  bool ProcesarOrden(const Orden& orden) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  void Empieza() override;
  void Llega() override;
  void Sigue() override;
  void Deshace() override;

  MiraEnVentana mira;
};

// Keeps watch: where he is, or at a window, he shoots at every enemy that he sees and can hit.
class AUApostarse final : public AccionAsomada {
 public:
  AUApostarse() : AccionAsomada({IdAccion::Apostarse}) {}
  bool Preparar(const ElementoNotacion& definicion) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  void Empieza() override;
  void Llega() override;
  void Sigue() override;
  void Deshace() override;
  Bicho* Enemigo() const;

  Vigilador vigilador;
};

class AUPrismaticos final : public AccionFases {
 public:
  AUPrismaticos() : AccionFases({.id = IdAccion::Prismaticos, .persistente = true}) {}
  void Actualizar() override;
  bool ProcesarOrden(const Orden& orden) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;

 private:
  void Empieza() override;
  void Deshace() override;
  void Pasa(Fase nueva, IdAnimacion dePie, IdAnimacion agachado);
};
