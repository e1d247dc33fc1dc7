// Carries a lift along a fixed list of nodes, which may lead from one scenario into another.
#pragma once

#include <vector>

#include "Mundo/Bicho/Motor.h"

struct NodoPuntos {
  Sector* SueloDeAcceso() const;  // null where there is no floor below it

  Vector3 posicion;
  Angulo angulo = 0;
  int32_t escenario = -1;
  bool deCambio = false;  // the one before it or the one after it lies in another scenario
  bool dePaso = true;     // else passengers get on and off here:
  Vector3 acceso;
  Angulo anguloAcceso = 0;
  // How the lift looks from here on.
  Nombre32 representacion;
  int32_t sesgoDibujo = 0;
  float factorVolumen = 1;
  bool visible = true;
};

// A trip doesn't change GetEstado until it ends: EnMovimientoLibre tells that one is under way.
class MotorPuntos final : public Motor {
 public:
  MotorPuntos();

  bool LeerDefinicion(const ElementoNotacion& definicion, Bicho& bicho) override;
  void IniciaEnMundo() override;
  void RestauraTrasCarga() override;
  void Actualiza() override;
  void Serializa(FlujoMemoria& flujo) override;

  const NodoPuntos* GetNodo(int indice) const;  // null out of range
  int GetNumeroPisos() const override { return static_cast<int>(nodos.size()); }
  float GetAlturaPiso() const override { return static_cast<float>(actual); }  // the node last reached
  void SubeAPiso(int indice) override;                                         // ignored while it travels
  void Para() override;
  void Desactiva() override;
  bool EnMovimientoLibre() const override { return viajando; }

  void SetFactorVelocidad(float v) override;
  float GetFactorVelocidad() const override { return crucero; }
  float GetVelocidad() const override;
  float GetVelocidadMaxima() const override { return velocidadMaxima; }
  float GetAceleracion() const override { return aceleracion; }
  Punto2 GetVectorVelocidad() const override { return velocidad; }
  Punto2 GetVectorAvance() const override;

  const PoseMotor* GetPose() const override { return &pose; }
  bool PoseValida(const PoseMotor& p) const override { return p.lugar.sector != nullptr; }
  bool ChocaConBicho(const PoseMotor& p, const Bicho& otro) const override;
  bool ChocaConForma(const PoseMotor& p, const Bicho& otro, const Vector3& donde, Angulo a) const override;
  bool FormaCabe(const FormaSimple& forma, const PosicionMundo& lugar, Angulo a) const override;
  bool PuedeEntrarEnSector(const BordeSector& borde) const override;
  void AplicaPosicion(const PoseMotor& p) override;

 private:
  bool LeeNodo(const ElementoNotacion& elemento);
  const NodoPuntos& Nodo(int32_t indice) const { return nodos[static_cast<size_t>(indice)]; }
  void Viaja();
  float FactorArranque(int32_t siguiente) const;
  void PonEnNodo();
  void TomaAspecto();

  std::vector<NodoPuntos> nodos;  // never empty once it has been read
  int32_t actual = 0, objetivo = 0, salida = 0;
  bool viajando = false, desactivado = false;
  float velocidadMaxima = 0, aceleracion = 0, crucero = 0;
  Punto2 velocidad;
  PoseMotor pose;
  Nombre32 representacion;  // as the entity has these two now
  float factorVolumen = 1;
};

// The stop that the lift is at; null between stops.
const NodoPuntos* ParadaDeAscensor(const Bicho& ascensor);
