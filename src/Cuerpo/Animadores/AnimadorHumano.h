// Animates people: the squad, soldiers, civilians. Their steps keep to the ground that they cover.
#pragma once

#include "Cuerpo/Animadores/AnimadorPorNiveles.h"

class AnimadorHumano final : public AnimadorPorNiveles {
 public:
  AnimadorHumano();

  void PideAnimHerido(IdAnimacion id) override;
  void QuitaAnimHerido() override { Retira(NivelAnim::Herido); }
  void PideAnimLibre(IdAnimacion id, float primerFrame, float velocidad) override;
  void PideAnimGiro(AnimGiro cual, Angulo giro) override;
  void PideAnimAvance(AnimAvance cual) override;
  void PideAnimQuieto(AnimQuieto cual) override;
  void SetAnimPendiente(IdAnimacion id) override { animQuietoPropia = id; }
  AnimAvance GetAnimAvance() const override { return Pedido<AnimAvance>(NivelAnim::Avance); }
  AnimHerido TipoHerido() const override;
  bool PuedeAnimarHerido(AnimHerido cual) const override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  void Actualiza() override;
  void PreparaColocacion() override;
  void Empieza(PeticionAnim peticion) override;

  void EmpiezaHerido(IdAnimacion id, Transicion transicion);
  void EmpiezaLibre();
  void EmpiezaGiro(AnimGiro cual);
  void EmpiezaAvance(AnimAvance cual);
  void EmpiezaCurva(IdAnimacion inclinado);
  void EmpiezaQuieto(AnimQuieto cual);

  void RevisaHerida();
  void SigueHerido();
  void SigueAvance();

  AnimHerido tipoHerido = AnimHerido::Ninguno;
  IdAnimacion animQuietoPropia = kSinAnimacion;
};
