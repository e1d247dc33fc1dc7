// What the animals of the shore share: a gaze, and a way of going that suits land and water.
#pragma once

#include "Cuerpo/Sentidos/Vigilador.h"
#include "Gente/Fauna/ComporAnimal.h"
#include "Mundo/Bicho/TipoBicho.h"

class ComporAnfibio : public ComporAnimal {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;
  void QuitarDueno() override;

 protected:
  explicit ComporAnfibio(TipoBicho t) : ComporAnimal(Movilidad::AlemanAnfibio), tipo(t) {}

  void SerializaCampos(FlujoMemoria& flujo) override;

  bool Sumergido() const;
  // The gait for the element in which it is now, and for its posture.
  Marcha Andadura(float velocidad, bool corre = false) const;
  bool VeA(const PosicionMundo& destino, float velocidad, bool corre = false);
  bool DaUnRodeo(const Vector3& destino) const;  // the way that it is on isn't worth the prey
  void Otea();                                   // sweeps its gaze from side to side
  void LanzaAtaque();                            // the animation for the element that it is in

  Vigilador vigilador;
  PosicionMundo casa;  // the place where it began the mission
  Angulo anguloCasa = 0;

 private:
  const TipoBicho tipo;
};
