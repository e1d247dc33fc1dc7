// Shows a creature drawing, aiming, firing and putting away its weapon, as its posture has it.
#pragma once

#include <cstdint>

#include "Base/utils/Tipos.h"

class Animador;
class Bicho;
class FlujoMemoria;

class ApuntadorArma {
 public:
  // Drawing and firing end in holding the aim.
  enum class Modo : int32_t { Ninguno, Desenfundar, Enfundar, Disparar, Mantener };

  void AsignarDueno(Bicho& bicho) { dueno = &bicho; }
  void SetModo(Modo nuevo, const Vector3& blanco);
  void Parar();
  void Actualizar(const Vector3& blanco);  // once a tick
  void Serializa(FlujoMemoria& flujo);     // the owner binds it again

  bool AnimacionAcabada() const { return restan <= 0; }

 private:
  struct Alzada;
  static const Alzada* BuscaAlzada(int32_t animacion);  // null for a weapon that is only shown level
  void Alza(const Vector3& blanco);
  Animador* Doble() const;  // his double's in the window that he fires from, or null

  Bicho* dueno = nullptr;
  Modo modo = Modo::Ninguno;
  bool animando = false;
  int32_t variante = -1;  // the raised or lowered way to hold it, mixed into the level one; -1 for none
  int32_t restan = 0;     // frames
};
