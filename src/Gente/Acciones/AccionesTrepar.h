// The actions that take a character to a ladder, a wall, a fence or a window, and leave the rest to its
// motor.
#pragma once

#include "Gente/Acciones/AccionAlojada.h"
#include "Gente/Acciones/AccionFases.h"
#include "Gente/Acciones/Asomo.h"

class MotorPeaton;

// Once the motor has begun it is let finish: other orders wait until the character is on the ground, or holds
// still.
class AccionModoMotor : public AccionFases {
 public:
  void Actualizar() override;
  bool ProcesarOrden(const Orden& orden) override;
  void Terminar(MotivoFin motivo) override;

 protected:
  using AccionFases::AccionFases;
  void Empieza() override;                      // goes up to the order's entity
  virtual void Llega(MotorPeaton& peaton) = 0;  // asks for the move
  MotorPeaton* Peaton() const;
};

// For actions in which the character may look in from where he hangs. Whatever he is told next, he first
// leans back.
class AccionColgada : public AccionModoMotor {
 public:
  bool ProcesarOrden(const Orden& orden) final;
  void Terminar(MotivoFin motivo) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;
  void Serializa(FlujoMemoria& flujo) override;

 protected:
  using AccionModoMotor::AccionModoMotor;
  virtual bool Obedece(const Orden& nueva) = 0;  // false leaves it to AccionModoMotor

  AsomoColgado asomo;
};

// Takes the character to a ladder, and steers him on it: up, down, still, and off.
class AccionEscalada : public AccionColgada {
 public:
  void Actualizar() override;
  void IniciaPorMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override {
    RecibeMensaje(codigo, parametro);
  }
  bool RecibeMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Terminar(MotivoFin motivo) override;

 protected:
  using AccionColgada::AccionColgada;
  bool Obedece(const Orden& nueva) override;
  bool Gobierna(VerboOrden verbo);  // false when he isn't climbing, or it is no such verb
  bool Colgado() const;
  void SubeAMirar(Bicho& paso);  // the ladder itself, or the window that it hangs from
};

class AUUsarEscala final : public AccionEscalada {
 public:
  AUUsarEscala();
  void Actualizar() override;

 private:
  void Empieza() override;
  void Llega(MotorPeaton& peaton) override;
};

// The wall between the order's two points.
class AUEscalar final : public AccionEscalada {
 public:
  AUEscalar() : AccionEscalada({IdAccion::Escalar}) {}

 private:
  void Empieza() override;
  void Llega(MotorPeaton& peaton) override;
};

// Lets the rope ladder or the sheets that he carries down an edge, or out of a window.
class AUSoltarEscalaEnrollable final : public AccionFases {
 public:
  AUSoltarEscalaEnrollable() : AccionFases({IdAccion::SoltarEscalaEnrollable}) {}
  void Actualizar() override;
  bool RecibeMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  void Empieza() override;
  void Deshace() override;
  Bicho* Llevada() const;
  bool Despliega();

  Ref<Bicho> escala;  // the ladder, while it unrolls
};

// Up a pole and down again. He stays at its top until he is told otherwise, or goes on to its cable.
class AUTreparCable final : public AccionEscalada {
 public:
  AUTreparCable();
  void Actualizar() override;
  bool RecibeMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Terminar(MotivoFin motivo) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  bool Obedece(const Orden& nueva) override;
  bool ApuntaDesdePoste(const Orden& nueva);  // false for an order that is none of his rifle
  // False when he isn't on a cable, or the order is none for there.
  bool GobiernaEnCable(const Orden& nueva);
  void DejaElCable(MotorPeaton& peaton);
  void Empieza() override;
  void Llega(MotorPeaton& peaton) override;

  AccionAlojada rifle;  // the action of the rifle with a sight, for which he needs but one hand on a pole
};

class AUSaltarValla final : public AccionModoMotor {
 public:
  AUSaltarValla();

 private:
  void Empieza() override;
  void Llega(MotorPeaton& peaton) override;
};

class AUColarsePorTransfer final : public AccionModoMotor {
 public:
  AUColarsePorTransfer();

 private:
  void Llega(MotorPeaton& peaton) override;
};

// Takes the character out of a window, to the ground or onto whatever can be climbed there.
class AUSaltarPorTransfer final : public AccionModoMotor {
 public:
  AUSaltarPorTransfer();
  void Actualizar() override;

 private:
  void Empieza() override;
  void Llega(MotorPeaton& peaton) override;
};
