// What a motor asks of its owner's animator during a tick; the last word on each level is the one passed on.
#pragma once

#include "Base/utils/Tipos.h"
#include "Mundo/Bicho/PeticionesAnimacion.h"

class Bicho;
class FlujoMemoria;

class PeticionAnimacion {
 public:
  // Ninguno withdraws the level's request.
  void PonQuieto(AnimQuieto cual) { quieto = cual, quitarQuieto = cual == AnimQuieto::Ninguno; }
  void PonAvance(AnimAvance cual) { avance = cual, quitarAvance = cual == AnimAvance::Ninguno; }
  void PonGiro(AnimGiro cual, Angulo cuanto) {
    giro = cual, parametroGiro = cuanto, quitarGiro = cual == AnimGiro::Ninguno;
  }
  void PonLibre(IdAnimacion cual) { libre = cual, quitarLibre = false; }
  void QuitaLibre() { libre = kSinAnimacion, quitarLibre = true; }

  // A way of standing or moving that the animator has been told already isn't told again.
  void Aplica(Bicho& bicho);
  void Limpia();

  bool PideAvance() const { return avance != AnimAvance::Ninguno; }
  bool RetiraAvance() const { return quitarAvance; }
  AnimAvance AvancePuesto() const { return avancePuesto; }
  AnimQuieto QuietoPuesto() const { return quietoPuesto; }

  void Serializa(FlujoMemoria& flujo);

 private:
  AnimQuieto quieto{}, quietoPuesto{};
  AnimAvance avance{}, avancePuesto{};
  AnimGiro giro{};
  Angulo parametroGiro = 0;
  IdAnimacion libre = kSinAnimacion;
  bool quitarLibre = false, quitarGiro = false, quitarAvance = false, quitarQuieto = false;
};
