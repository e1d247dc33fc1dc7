// A mine moored under water, which its double shows on the surface, and the motor by which it drifts off.
#pragma once

#include "Cosas/Armas/ComporObjeto.h"
#include "Cuerpo/Escena/Anim2D.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Motor.h"

struct DatosMinaSubmarina : DatosTipo {
  bool desactivada = false, explotada = false;
};
bool MinaSubmarinaIntacta(const Bicho& mina);  // false for anything else

// The mission gets the same event whether it is disarmed or blows up.
class ComporMinaSubmarina final : public ComporObjeto {
 public:
  ComporMinaSubmarina()
      : ComporObjeto({TipoBicho::MINA_SUBMARINA, 0, kRasgoBlanco, kUsoMinaMarina}, &datos) {}

  bool AsignarDueno(Bicho& bicho) override;  // refuses a scenario that has no surface
  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  void LeeClaves(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;
  PosicionMundo EnSuperficie() const;
  void ColocaDummy();
  void Desaparece();
  void Desactiva();
  void Explota();

  DatosMinaSubmarina datos;
  bool golpeada = false, tocada = false, marchando = false;
  Ref<Bicho> buzo;  // who is at work on it
  EventoMision evento{};
  PosicionMundo destino;  // where it drifts to, once it is cut loose
  std::unique_ptr<Anim2D> cable;
};

// Goes straight to a point, through water alone, and takes its time to get up to speed.
class MotorMina final : public Motor {
 public:
  MotorMina();

  void IniciaEnMundo() override;
  void Actualiza() override;
  void Serializa(FlujoMemoria& flujo) override;

  void IrAPuntoConVelocidad(const PosicionMundo& punto, float rapidez) override;
  void SetFactorVelocidad(float rapidez) override { pedida = rapidez; }
  void Para() override { Acaba(EstadoMotor::Hecho); }
  void Anula() override { Acaba(EstadoMotor::Parado); }
  void Desactiva() override;
  bool EnMovimientoLibre() const override { return estado == EstadoMotor::EnMarcha; }
  float GetVelocidad() const override;
  Punto2 GetVectorVelocidad() const override { return EnPlanta(velocidad); }
  bool AtraviesaTransfer(const PosicionMundo& lugar, Angulo angulo, bool valida, int) override;

  const PoseMotor* GetPose() const override { return &pose; }
  bool PoseValida(const PoseMotor& otra) const override;
  bool FormaCabe(const FormaSimple& forma, const PosicionMundo& lugar, Angulo angulo) const override;
  bool ChocaConBicho(const PoseMotor& otra, const Bicho& otro) const override;
  bool ChocaConForma(const PoseMotor& otra, const Bicho& otro, const Vector3& punto,
                     Angulo angulo) const override;
  void AplicaPosicion(const PoseMotor& otra) override;

 private:
  void Acaba(EstadoMotor como);
  void Deriva();

  PoseMotor pose;
  Vector3 objetivo, velocidad;
  float pedida = 0;
  bool desactivado = false;
};
