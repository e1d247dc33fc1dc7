// Shows a creature drawing, aiming, firing and putting away its weapon, as its posture has it.
#pragma once

#include <cstdint>

#include "utils/Tipos.h"

class Bicho;
class FlujoMemoria;

class ApuntadorArma {
 public:
  // Drawing and firing end in holding the aim.
  enum class Modo : int32_t { Ninguno, Desenfundar, Enfundar, Disparar, Mantener };

  void AsignarDueno(Bicho& bicho) { dueno = &bicho; }
  void SetModo(Modo nuevo);
  void Parar();
  void Actualizar(const Vector3& blanco);  // once a tick
  void Serializa(FlujoMemoria& flujo);     // the owner binds it again

  Modo GetModo() const { return modo; }
  bool AnimacionAcabada() const { return restan <= 0; }

 private:
  Bicho* dueno = nullptr;
  Modo modo = Modo::Ninguno;
  bool animando = false;
  int32_t restan = 0;  // frames
};
