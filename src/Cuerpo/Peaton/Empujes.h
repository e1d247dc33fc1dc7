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
  void Olvida() { bichoQueEmpuja = nullptr; }  // who ran it over, once it is up again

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
  std::optional<PoseMotor> Abertura() const;  // the one that it has just come through
  uint32_t ValorPropio() const;
  void EmpiezaEmpujado();
  void Resbala();

  Ref<Bicho> bichoQueEmpuja;
  Punto2 empuje;            // of the slide, at its start
  int32_t ticksEmpuje = 1;  // and its length; before that, the length of the animation
  bool empujadoEsteTick = false;
};
