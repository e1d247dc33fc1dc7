// The motor of what stays where it is and only turns when it is told to, such as a gun on its mount.
#pragma once

#include "Mundo/Bicho/Motor.h"

class MotorObjeto : public Motor {
 public:
  MotorObjeto();

  bool LeerDefinicion(const ElementoNotacion& definicion, Bicho& bicho) override;
  void IniciaEnMundo() override;
  void Actualiza() override;
  void Serializa(FlujoMemoria& flujo) override;

  void GiraHaciaAngulo(Angulo a) override;  // fails where it would turn inside something stronger
  void Para() override { Termina(EstadoMotor::Hecho); }
  void Anula() override { Termina(EstadoMotor::Parado); }
  void Desactiva() override;
  void Pausa() override { pausado = !desactivado; }
  void Reanuda() override { pausado = false; }
  bool EnPausa() const override { return pausado; }
  bool EnMovimientoLibre() const override { return girando && !pausado; }

  void SetVelocidadGiro(Angulo porTick) override { velocidadGiro = porTick; }
  Angulo GetVelocidadGiro() const override { return velocidadGiro; }
  Angulo GetAngulo() const override { return giro; }
  Angulo GetAnguloObjetivo() const override { return rumboObjetivo; }

  bool SituaEn(const PosicionMundo& lugar, Angulo a, bool valida) override;
  bool AtraviesaTransfer(const PosicionMundo& lugar, Angulo a, bool valida, int tipoTransfer) override;

  const PoseMotor* GetPose() const override { return &pose; }
  bool PoseValida(const PoseMotor& p) const override;
  bool ChocaConAlguien(const PoseMotor& p) override { return ChocaConBichos(p); }  // it pushes nobody
  bool ChocaConBicho(const PoseMotor& p, const Bicho& otro) const override;
  bool ChocaConForma(const PoseMotor& p, const Bicho& otro, const Vector3& donde, Angulo a) const override;
  void AplicaOrientacion(const PoseMotor& p) override;

 protected:
  bool CaeDentroDe(const PoseMotor& p, const Bicho& otro, const Vector3& donde, Angulo a) const;

 private:
  void Termina(EstadoMotor queda);
  void PasoGiro();

  PoseMotor pose;
  Angulo rumboObjetivo = 0, velocidadGiro, giro = 0, aceleracionAngular = 0;
  bool girando = false, pausado = false, desactivado = false;
};
