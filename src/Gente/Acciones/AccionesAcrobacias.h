// The actions that take a character under water, up the face of a building, along a rope or through the air.
#pragma once

#include "Cuerpo/Motores/PathToolFachada.h"
#include "Gente/Acciones/AccionesTrepar.h"

class AUBucear final : public AccionFases {
 public:
  AUBucear();
  void Actualizar() override;
  bool ProcesarOrden(const Orden& orden) override;
  void IniciaPorMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  bool Asomado() const { return fase == Fase::Esperando; }  // only the view goes up to the surface

 private:
  void Empieza() override;
  void Deshace() override;
  void Teclea(const operandos::Teclas& teclas);
  bool VaALaOrilla() const { return orden.verbo == VerboOrden::EMERGE_A_ORILLA_EN_PUNTO; }
};

// Lasts as long as the character is on a facade.
class AUTreparPared final : public AccionColgada {
 public:
  AUTreparPared();
  const PathToolFachada& GetCamino() const { return camino; }
  void Actualizar() override;
  void IniciaPorMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override {
    RecibeMensaje(codigo, parametro);
  }
  bool RecibeMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Terminar(MotivoFin motivo) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  // What the character does when the motor, or the way, has come to its end.
  enum class Luego : int32_t { Nada, Cruzar, Soltarse, Entrar };

  void Empieza() override;
  void Llega(MotorPeaton& peaton) override;
  bool Obedece(const Orden& nueva) override;  // false when he isn't on a facade, or it is no order for there
  bool Ve(const Vector3& punto, int32_t fachada, bool baja, Luego despues);
  void VeAVentana(Bicho* cara);
  void Sigue(MotorPeaton& peaton);

  PathToolFachada camino;
  Luego luego = Luego::Nada;
  bool desdeArriba = false;
};

// Throws the hook up or lets it down, climbs its rope, and stretches that across a path.
class AUUsarGarfio final : public AccionEscalada {
 public:
  AUUsarGarfio();
  // Whether the rope can be stretched to this point, once its first end has been chosen.
  bool AlcanzaDesdeAmarre(const Vector3& punto) const;
  void Actualizar() override;
  bool RecibeMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Terminar(MotivoFin motivo) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  void Empieza() override;
  void Llega(MotorPeaton& peaton) override;
  void Deshace() override;
  bool Obedece(const Orden& nueva) override;
  bool VeAColgarlo();
  bool Cuelga();
  bool DesdeAbajo(const BordeSector& borde) const;
  void Tensa();

  static constexpr float kLargoTendido = 300;
  Ref<Bicho> gancho;  // the hook, while it flies
  PosicionMundo amarre;
  std::optional<int32_t> cuerda;  // the key of the rope that he holds
};

class AUTirarseDeCabeza final : public AccionModoMotor {
 public:
  AUTirarseDeCabeza();

 private:
  void Empieza() override;
  void Llega(MotorPeaton& peaton) override;
};

class AUSaltarParacaidas final : public AccionModoMotor {
 public:
  AUSaltarParacaidas() : AccionModoMotor({IdAccion::SaltarParacaidas}) {}

 private:
  void Empieza() override;
  void Llega(MotorPeaton& peaton) override;
};

// Climbs from the order's first point up, or down, to its second.
class AUEncaramarse final : public AccionModoMotor {
 public:
  AUEncaramarse() : AccionModoMotor({IdAccion::Encaramarse}) {}

 private:
  void Empieza() override;
  void Llega(MotorPeaton& peaton) override;
};
