// The actions that have to do with animals, and the two noises that draw guards: a bark and a tune.
#pragma once

#include "Cuerpo/Ruidos/Ruidos.h"
#include "Gente/Acciones/AccionActuar.h"

// A gesture where he stands, and an effect in the middle of it.
class AccionGesto : public AccionFases {
 public:
  void Actualizar() override;

 protected:
  using AccionFases::AccionFases;

  void Gesticula(IdAnimacion dePie, IdAnimacion agachado);
  virtual void HazEfecto() = 0;

 private:
  void Deshace() override;
};

// Calls the squad's dog, and the dog that answers to his whistle.
class AUSilbato final : public AccionGesto {
 public:
  AUSilbato() : AccionGesto({.id = IdAccion::Silbato, .persistente = true}) {}

 private:
  void Empieza() override { Gesticula(ANIM_USAR_SILBATO, ANIM_USAR_SILBATO_EN_TIERRA); }
  void HazEfecto() override;
};

// Scatters fish food about himself, and the shoal comes to him.
class AUUsarComidaPeces final : public AccionGesto {
 public:
  AUUsarComidaPeces() : AccionGesto({.id = IdAccion::UsarComidaPeces}) {}

 private:
  Bicho* Comida() const;
  void Empieza() override;
  void HazEfecto() override;
};

// While he has the dog he is free to do anything else.
class AULlevarCanelo final : public AccionActuar {
 public:
  AULlevarCanelo();
  void Actualizar() override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;

 private:
  void Empieza() override;
  void HazEfecto(Bicho& perro) override;
  IdAnimacion Gesto(const Bicho& perro) const override;
};

void SueltaACanelo(Bicho& portador);  // puts the squad's dog down beside its bearer, if he has it

// Makes a noise that guards come to look into, for as long as a gesture lasts.
class AccionReclamo : public AccionFases {
 public:
  struct Fila {
    IdAccion id;
    TipoRuido ruido;
    // The gestures, upright and crouched. Where there are gestures before and after, the one between is
    // repeated
    // until another order.
    std::array<IdAnimacion, 2> gesto, antes = {kSinAnimacion, kSinAnimacion}, despues = antes;
  };

  void Serializa(FlujoMemoria& flujo) override;
  void Actualizar() override;
  bool ProcesarOrden(const Orden& orden) override;
  void Terminar(MotivoFin motivo) override;
  void Desvincular() override;
  bool EsInterrumpible() const override { return true; }

 protected:
  explicit AccionReclamo(const Fila& f) : AccionFases({.id = f.id}), reclamo(f) {}

 private:
  bool SeRepite() const { return reclamo.antes[0] != kSinAnimacion; }
  void Empieza() override;
  void Deshace() override;
  void Haz(const std::array<IdAnimacion, 2>& gestos, Fase nueva);

  const Fila reclamo;
  RuidoYSonido ruido;
};

struct AULadrarDistraer final : AccionReclamo {
  AULadrarDistraer();
};

struct AUTocarFlauta final : AccionReclamo {
  AUTocarFlauta();
};
