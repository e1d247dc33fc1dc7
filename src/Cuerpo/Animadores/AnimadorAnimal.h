// Animates animals and mounts. When a level ends, the animation stays as it is until the next request.
#pragma once

#include "Cuerpo/Animadores/AnimadorPorNiveles.h"

class AnimadorAnimal : public AnimadorPorNiveles {
 public:
  AnimadorAnimal();

  void PideAnimLibre(IdAnimacion id, float primerFrame, float velocidad) override;
  void PideGiroAnimal(GiroAnimal cual, Angulo giro) override;
  void PideAvanceAnimal(AvanceAnimal cual) override { Pide(cual); }
  void PideQuietoAnimal(QuietoAnimal cual) override { Pide(cual); }

 private:
  void Actualiza() override;
  void Empieza(PeticionAnim peticion) override;
  void SigueAvance();
};

// Data and saved games tell these apart; nothing else does.
class AnimadorAnimalElefante final : public AnimadorAnimal {};
class AnimadorAnimalCaballo final : public AnimadorAnimal {};
