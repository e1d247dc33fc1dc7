// The cover of a posted ally: a heap before him, or the window that he fires from.
#pragma once

#include <memory>

#include "Mundo/Bicho/Impacto.h"

class AnimSimple;
class FlujoMemoria;

// It stops three bullets from the side that it faces. The fourth breaks it, and there is none from then on.
class Parapeto {
 public:
  Parapeto();
  ~Parapeto();

  void Levanta(const Bicho& dueno);  // puts a heap up before him, the way that he faces now
  void PonEnVentana();
  void Quita();
  bool Detiene(const Golpe& golpe, const Bicho& dueno);
  void Actualiza();  // once a tick
  void Serializa(FlujoMemoria& flujo);

 private:
  enum class Clase : int32_t { Ninguno, Sector, Ventana };
  bool Cubre(const Bicho& dueno, const Bicho& atacante) const;
  void CreaObjeto();

  Clase clase = Clase::Ninguno;
  bool roto = false;
  int32_t impactosSector = 0, impactosZona = 0;  // the first outlasts the heap
  int32_t escenario = -1;
  Vector3 posicion;
  Angulo angulo = 0;
  std::unique_ptr<AnimSimple> objeto;
};

bool EsBala(TipoImpacto tipo);
Bicho* AtacanteDe(const Golpe& golpe);  // null when it is nobody's
