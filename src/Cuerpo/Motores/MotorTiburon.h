// Swims a fish through the water in three dimensions, and bends its body as it turns.
#pragma once

#include <array>

#include "Cuerpo/Animadores/Articulacion.h"
#include "Cuerpo/Peaton/PeticionAnimacion.h"
#include "Mundo/Bicho/Motor.h"

// It is told one sector at a time: a point in its own, or one on the edge by which it is to leave that.
class MotorTiburon final : public Motor {
 public:
  MotorTiburon() { solido = true; }

  bool LeerDefinicion(const ElementoNotacion& definicion, Bicho& bicho) override;
  void IniciaEnMundo() override;
  void Actualiza() override;
  void Serializa(FlujoMemoria& flujo) override;

  void NadaAPunto(const Vector3& punto, float aVelocidad) { Nada(punto, nullptr, aVelocidad); }
  void NadaPorBorde(const Vector3& punto, BordeSector& borde, float aVelocidad) {
    Nada(punto, &borde, aVelocidad);
  }
  void GiraHaciaAngulo(Angulo a) override;
  void Para() override;
  void Anula() override;
  void Desactiva() override;  // it sinks or rises to rest a little above the floor
  bool AtraviesaTransfer(const PosicionMundo& lugar, Angulo a, bool valida, int tipoTransfer) override;
  void UsaAutotransfer() override;
  bool EnMovimientoLibre() const override { return modo >= Modo::Girando; }

  void SetFactorVelocidad(float v) override { crucero = v; }
  float GetVelocidad() const override;
  Punto2 GetVectorVelocidad() const override { return EnPlanta(velocidad); }

  const PoseMotor* GetPose() const override { return &pose; }
  bool PoseValida(const PoseMotor& p) const override;
  bool ChocaConBicho(const PoseMotor& p, const Bicho& otro) const override;
  bool ChocaConForma(const PoseMotor& p, const Bicho& otro, const Vector3& donde, Angulo a) const override;
  bool ChocaConBichos(const PoseMotor& p) const override;
  void AplicaPosicion(const PoseMotor& p) override;
  void AplicaOrientacion(const PoseMotor& p) override;

 private:
  enum class Modo : int32_t { Parado, Posandose, Desactivado, Girando, Encarando, Nadando };

  bool Obedece() const { return modo != Modo::Posandose && modo != Modo::Desactivado; }
  void Empieza(Modo nuevo);
  void Acaba(bool bien);
  void Nada(const Vector3& punto, BordeSector* borde, float aVelocidad);

  void SePosa();
  void Vira();
  void SigueGirando();
  void SigueNadando();
  bool Brazada();  // true when the pose lies across its exit
  bool HaPasado() const;
  void CruzaPorElDestino();
  void Tuerce();

  Modo modo = Modo::Parado;
  bool arrancando = true;  // blends its velocity, and may turn instead of failing once
  Vector3 velocidad, destino;
  float crucero = 0;
  Angulo rumboObjetivo = 0, giro = 0;
  BordeSector* salida = nullptr;
  PoseMotor pose;
  PeticionAnimacion animacion;
  std::array<Articulacion, 5> cuerpo;  // root, head, dorsal, before the tail, tail
};
