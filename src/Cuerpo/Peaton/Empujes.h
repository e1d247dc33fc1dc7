// What heavier things and blasts do to a walker: they push it aside, or knock it down and send it sliding.
#pragma once

#include "Cuerpo/Peaton/Calculos.h"

class MotorPeaton::Empujes : Unidad {
 public:
  using Unidad::Unidad;

  void Actualiza();  // every tick, after the state's own step
  void ActualizaInicioEmpuje();
  void ActualizaEmpujado();
  void ActualizaExplosion();
  void ActualizaLanzado();
  void Olvida() { bichoQueEmpuja = nullptr; }  // forgets who ran the walker over, once it is up again

  void Serializa(FlujoMemoria& flujo);

 private:
  struct Suma {
    Punto2 total;
    int numEmpujes = 0;
    bool derriba = false;
  };
  void AplicaEmpujes();
  void SumaContacto(Bicho& otro, Suma& suma);
  void SumaExplosion(const ExplosionSentida& explosion, Suma& suma);
  bool Atropella(const Bicho& otro, Punto2 separacion) const;
  void Derriba();
  bool EnElAire() const;
  std::optional<PoseMotor> Abertura() const;  // where the door is that the walker has just come through
  uint32_t ValorPropio() const;
  void EmpiezaEmpujado();
  bool CabeTendido(Punto2 rumbo);
  void Resbala();

  Ref<Bicho> bichoQueEmpuja;
  Punto2 empuje;            // the speed of the slide at its start
  int32_t ticksEmpuje = 1;  // the length of the slide; before it, of the animation
  bool empujadoEsteTick = false;
};
