// A mounted machine gun's burst, which sweeps across its target from left to right.
#pragma once

#include <cstdint>

#include "Base/utils/Tipos.h"

class Bicho;
class ElementoNotacion;
class FlujoMemoria;

// The further off the target, the narrower the sweep and the faster the bullets come.
class Rafaga {
 public:
  void Lee(const ElementoNotacion& definicion);  // GESTOR_ANIMACIONES
  void Serializa(FlujoMemoria& flujo);

  void Empieza(const Vector3& boca, const Vector3& blanco);
  // Once a tick; it spares ground far above or below the target.
  void Avanza(Bicho& arma, const Vector3& boca);
  bool Acabada() const { return barrido >= arco; }

 private:
  float ancho = 0;  // the width of the sweep at the target
  Angulo paso = 0;
  int32_t intervaloBase = 0;

  Punto2 primerTiro;
  float alturaBlanco = 0;
  Angulo arco = 0, barrido = 0;
  int32_t intervalo = 0, sinTirar = 0;
};
