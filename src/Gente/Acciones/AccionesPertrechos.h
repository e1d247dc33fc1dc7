// The actions with a specialist's gear: mine detector, blowtorch, flame-thrower, pills, throwing knife.
#pragma once

#include "Gente/Acciones/AccionesObjetos.h"

// Takes the detector out, and finds the mines around him, standing or walking, until he puts it away.
class AUDetectarExplosivos final : public AccionFases {
 public:
  AUDetectarExplosivos() : AccionFases({.id = IdAccion::DetectarExplosivos, .persistente = true}) {}

  void Actualizar() override;
  bool ProcesarOrden(const Orden& orden) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;
  bool EnSuSitio() const override { return false; }

 private:
  void Empieza() override;
  void Deshace() override;
  void Anda();
  void PonAndares(bool conDetector) const;
};

// A charge a use, of which the last is kept until it has opened something.
bool SopleteQuema(const Bicho& personaje);  // his blowtorch has a charge to spare for a soldier

class AUUsarSoplete final : public AccionConObjeto {
 public:
  AUUsarSoplete();

 private:
  bool Quema() const { return orden.verbo == VerboOrden::SOPLETEA_BICHO; }
  IdAnimacion Gesto(const Bicho& objetivo) const override;
  void HazEfecto(Bicho& objetivo) override;
};

// Stays current with the weapon in hand; the flame burns from one order until another, or while fuel lasts.
class AULanzallamas final : public AccionFases {
 public:
  AULanzallamas()
      : AccionFases(
            {.id = IdAccion::Lanzallamas, .capacidades = EstadoPersonaje::kPelea, .persistente = true}) {}

  void Actualizar() override;
  bool ProcesarOrden(const Orden& orden) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  void Empieza() override;
  void Deshace() override;
  void Gesto(IdAnimacion dePie, IdAnimacion agachado, IdAnimacion asomado) const;
  void Quema();
  void Apaga();

  Ref<Bicho> llama;
};

// Whether one of these two things can drug the other. The last pill is kept until one has gone into a box of
// bottles.
bool NarcoticoAplicable(const Bicho& a, const Bicho& b);

class AUNarcotizar final : public AccionConObjeto {
 public:
  AUNarcotizar();

 private:
  void Empieza() override;
  void HazEfecto(Bicho& objetivo) override;
};

class AULanzarCuchillo final : public AccionDejar {
 public:
  AULanzarCuchillo() : AccionDejar({IdAccion::LanzarCuchillo}) {}
  void Actualizar() override;

 private:
  void Empieza() override;
  void Deja() override;
};

class AUDesactivarMinaMarina final : public AccionActuar {
 public:
  AUDesactivarMinaMarina();

 private:
  void Empieza() override;
  void Deshace() override;
};
