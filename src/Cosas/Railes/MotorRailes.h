// The motor of a vehicle that keeps to the rails of its scenario, one edge at a time.
#pragma once

#include "Cosas/Railes/GrafoRailes.h"
#include "Mundo/Bicho/Motor.h"

// Whatever is asked wrongly, and a step that another mover blocks, ends in EstadoMotor::Fallo.
class MotorRailes final : public Motor {
 public:
  MotorRailes();

  bool LeerDefinicion(const ElementoNotacion& definicion, Bicho& bicho) override;
  void Actualiza() override;
  void Serializa(FlujoMemoria& flujo) override;

  const PosicionRail& GetPosicionRail() const { return rail; }  // without an edge until it is put on one
  void ColocaEnArista(const PosicionRail& donde);
  void ColocaEnRailCercano(const PosicionMundo& lugar, Angulo rumbo);
  void AvanzaEnArista(float t, float velocidad);
  // Leaves by this node for the other edge; done once the vehicle is on it.
  void CambiaDeArista(const NodoRail& cruce, AristaRail& otra, float velocidad);

  void Para() override;
  void Pausa() override;
  void Reanuda() override { pausado = false; }
  bool EnPausa() const override { return pausado; }
  void Desactiva() override;  // it leaves the rails and slides to a halt

  // One that is held up stands, whatever it will go on with.
  float GetVelocidad() const override { return pausado ? 0 : rapidez; }  // below 0 while it backs
  Punto2 GetVectorVelocidad() const override { return pausado ? Punto2() : pose.velocidad; }
  float GetFactorVelocidad() const override { return pausado ? 0 : crucero; }
  Angulo GetAngulo() const override { return pausado ? 0 : pose.anguloAvance; }
  bool EnMovimientoLibre() const override { return GetFactorVelocidad() > 0; }

  const PoseMotor* GetPose() const override { return &pose; }
  bool PoseValida(const PoseMotor&) const override { return true; }
  bool ChocaConBicho(const PoseMotor& p, const Bicho& otro) const override;
  bool ChocaConForma(const PoseMotor& p, const Bicho& otro, const Vector3& donde, Angulo a) const override;
  void AplicaPosicion(const PoseMotor& p) override;
  void AplicaOrientacion(const PoseMotor& p) override;

 private:
  enum class Modo : int32_t { Quieto, ACruce, AParametro, Descarrilado };

  void Arranca(Modo nuevo, bool haciaNodo1, float velocidad);
  void Termina(EstadoMotor queda);
  bool Ocupa();  // takes the pose, unless somebody is in the way
  void Rueda();
  void Resbala();

  Modo modo = Modo::Quieto;
  bool pausado = false, desactivado = false;
  bool puedeGirar = true;  // false: it goes nowhere
  PosicionRail rail;
  PoseMotor pose;
  float rapidez = 0, crucero = 0;
  bool creciente = true;
  float meta = 0;                   // the parameter that it goes to, unless it goes to siguiente
  AristaRail* siguiente = nullptr;  // the edge that it goes to; null while it goes to meta
};

MotorRailes* MotorRailesDe(const Bicho* vehiculo);  // null for none, or one with another motor
// Puts the vehicle on the nearest rails, if it runs on rails.
void PonEnRailes(Bicho& vehiculo);
