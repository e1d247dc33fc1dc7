// What the motors of cars, tanks, boats and mounts share: their modes, the step of a tick, and pushes.
#pragma once

#include <array>
#include <cstdint>

#include "Mundo/Bicho/Motor.h"

// Each tick a subclass proposes a pose (CalculaPose). This class tests it against the ground and the other
// movers, slides it along a wall if it has to, and has the subclass take it (Aplica).
class MotorVehiculo : public Motor {
 public:
  enum class Modo : int32_t {
    Parado,
    Empujado,
    Rodando,    // out, after a push
    Virando,    // to a point, turning as it goes
    Encarando,  // a point, before it sets off
    Recto,      // to a point
    Control,    // by the player's keys
    Girando,    // on the spot
    Llegado,
    Suspendido,
    Fallido,
  };
  Modo GetModo() const { return modo; }

  bool LeerDefinicion(const ElementoNotacion& definicion, Bicho& bicho) override;
  void IniciaEnMundo() override;
  void Actualiza() override;
  void Serializa(FlujoMemoria& flujo) override;

  void IrConVelocidad(const PosicionMundo& punto, float velocidad) override;
  void Para() override { Detiene(EstadoMotor::Hecho); }
  void Anula() override { Detiene(EstadoMotor::Parado); }
  void Desactiva() override;
  void Pausa() override;
  void Reanuda() override;
  bool EnPausa() const override { return modo == Modo::Suspendido; }
  bool EnMovimientoLibre() const override;

  void GiraHaciaAngulo(Angulo a) override;
  void SetVelocidadGiro(Angulo porTick) override { velocidadGiro = porTick; }
  Angulo GetVelocidadGiro() const override { return velocidadGiro; }
  Angulo GetAngulo() const override { return giro; }  // what it turned in the last step
  Angulo GetAnguloObjetivo() const override { return rumboObjetivo; }

  void SetFactorVelocidad(float v) override;  // the speed asked for; below 0 it backs
  float GetFactorVelocidad() const override;
  float GetVelocidad() const override;
  float GetVelocidadMaxima() const override { return velocidadMaxima; }
  float GetAceleracion() const override { return aceleracion; }
  Punto2 GetVectorVelocidad() const override { return velocidad; }
  Punto2 GetVectorAvance() const override { return Adelante() * GetFactorVelocidad(); }

  bool SituaEn(const PosicionMundo& lugar, Angulo a, bool valida) override;
  bool AtraviesaTransfer(const PosicionMundo& lugar, Angulo a, bool valida, int tipoTransfer) override;

  bool ActivaControlDirecto(const VelocidadesControl& velocidades) override;
  bool DesactivaControlDirecto() override { return !desactivado && Motor::DesactivaControlDirecto(); }

  const PoseMotor* GetPose() const override { return &pose; }
  bool PoseValida(const PoseMotor& p) const override;
  bool PuedeOcupar(PoseMotor& p) override;
  bool ChocaConBicho(const PoseMotor& p, const Bicho& otro) const override;
  bool ChocaConForma(const PoseMotor& p, const Bicho& otro, const Vector3& donde, Angulo a) const override;
  bool FormaCabe(const FormaSimple& forma, const PosicionMundo& lugar, Angulo a) const override;
  bool PuedeEntrarEnSector(const BordeSector& borde) const override;
  void AplicaPosicion(const PoseMotor& p) override;
  void AplicaOrientacion(const PoseMotor& p) override;
  void RecibeEmpuje(const RegistroEmpuje& registro) override;  // it gives way along its own axis only
  void AnulaEmpuje() override;
  void EmpujadoPor(Bicho& quien, float fuerza);  // in the direction that he faces

 protected:
  struct Clase {
    Filtro filtro;
    float aceleracion;  // in case the definition doesn't tell it
    int pasadas;        // of correcting a pose against the walls and testing it; 0 only tests it
    float velocidadMaxima = 7, aceleracionAngular = 0.5f;  // in case the definition doesn't tell them
    float escalon = 15, bajada = 20;
    float inerciaEmpujado = 0.95f;
    float roce = 3, choque = 3.5f;  // the lengths of step from which a slide and a crash are heard; 0: never
  };
  explicit MotorVehiculo(const Clase& clase);

  // The pose comes at the owner's place and heading, with the velocity and the turn of the last step. These
  // two see every mode that moves but Empujado.
  virtual void CalculaPose() = 0;
  virtual void Aplica() = 0;
  virtual void CambiaModo(Modo nuevo);
  virtual bool Pasa();      // the pose, which it may correct
  virtual void SeAtasca();  // called under direct control, when no step is possible

  bool SeMueve() const;
  void Acepta();  // the pose, which has passed its tests

  void ControlAvanza() override { Acelera(1); }
  void ControlRetrocede() override { Acelera(-1); }
  void ControlCorrer() override { mandos.correr = true; }
  bool ObedeceMandos();  // it is under direct control, and now in that mode

  // --- Pieces of a pose ---
  Punto2 Adelante() const;
  Punto2 HaciaDestino(const Vector3& desde) const { return EnPlanta(destino - desde); }
  // The pose moves at that velocity, met with the pushes and, while it is smoothed, with so much of the last.
  void Desplaza(PoseMotor& p, Punto2 deseada, float inercia) const;
  void Lleva(PoseMotor& p, Punto2 paso) const;  // so far from the owner, whatever its velocity
  void PoseEmpujada(PoseMotor& p);
  Angulo GiroHacia(Angulo deseado, Angulo holgura) const;  // the next turn, within the angular acceleration
  void EmpiezaPaso();  // the pose for this tick, still to be tested; it uses up the tick's keys

  // --- Pieces of an order and of its end ---
  // Takes the point for its goal, and backs if it lies behind. False when there is nothing to do.
  bool PonDestino(const Vector3& punto, float cerca);
  bool Encara();  // the point, if it all but faces it: it then goes straight there. Else it aims at it.
  bool HaLlegado() const;  // the pose is at the point, or past it
  void AplicaRodando();
  void AplicaPose();  // both its place and its heading
  static bool Alineados(Angulo a, Angulo b);

  // The keys of a tick come before its step, and count until the next one.
  struct Mandos {
    bool avance = false, giro = false, correr = false, extra = false;
  };
  Mandos mandos, mandosPrevios;
  std::array<float, 3> marchas{};  // of direct control; each has the sign that it was last used with
  static size_t MarchaDe(const Mandos& m) { return m.extra ? 2 : m.correr ? 1 : 0; }
  size_t Marcha() const { return MarchaDe(mandosPrevios); }
  bool MarchaAtrasAlGirar() const { return marchas[MarchaDe(mandos)] < 0; }

  Modo modo = Modo::Parado;
  PoseMotor pose;
  Vector3 destino;
  Punto2 velocidad;   // the velocity of the last step
  float crucero = 0;  // the speed asked for
  Angulo rumboObjetivo = 0, velocidadGiro = 0, giro = 0, aceleracionAngular = 0;
  bool suavizado = false;
  Punto2 empuje;  // the sum of the pushes of this tick
  int32_t empujes = 0;

 private:
  void Detiene(EstadoMotor queda);
  void Acelera(float sentido);
  void CruzaAutotransfer();
  void Paso();
  void PasoBloqueado();
  void Chirria(float distancia, float umbral, int32_t silencio);

  const Clase clase;
  Modo modoSuspendido = Modo::Parado;
  float velocidadMaxima = 0, aceleracion;
  bool desactivado = false;
  bool autotransferArmado = true;  // it has been off such sectors since it last took one
};
