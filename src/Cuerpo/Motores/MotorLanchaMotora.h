// Moves the motor boat: along its bow, in a wide turn or, for a point close abeam, braking while it turns.
#pragma once

#include "Cuerpo/Motores/MotorBarca.h"

class MotorLanchaMotora final : public MotorBarca {
 public:
  MotorLanchaMotora();

  void Actualiza() override;
  void Serializa(FlujoMemoria& flujo) override;

  static constexpr float kYaEsta = 40;  // a point within it counts as reached
  static constexpr float kLejos = 300;  // to one beyond it, it turns in a wide bend
  void IrAPuntoDirecto(const PosicionMundo& punto) override;
  bool DeTraves(const Vector3& punto) const;  // abeam, where it brakes to turn, unless the point is far

  // The share of its velocity by which it gets on. Something that holds it back lowers it; it recovers by
  // itself.
  float GetSoltura() const { return soltura; }
  void SetSoltura(float parte);

 private:
  void PasoHaciaPunto() override;
  void PasoGiro() override;
  bool EnDestino() const override;
  bool YaEncarado() const override;
  bool Pasa() override;
  void ControlExtra() override { ControlCorrer(); }  // it has two speeds
  void Timon(bool izquierda) override;               // without way on it only edges sideways

  void Apunta(float gradosParaCiar);
  bool Holgado() const;  // it has room for a wide bend to its point
  void Frena();
  bool SeAparta();  // from the bank or the boat that keeps it from its step, to the nearest free place

  float soltura = 1, solturaAplicada = 1;  // the second is in the velocity between two steps
  int32_t costado = 0;                     // -1, 0 or 1, in this tick
};
