// Where an alarm has been raised a short while ago, so that nobody raises it there again.
#pragma once

#include <cstdint>
#include <vector>

#include "Base/utils/Tipos.h"

class FlujoMemoria;

class ZonasAlarma {
 public:
  void Anade(const Vector3& centro, int32_t escenario, float radio) {
    zonas.push_back({centro, escenario, radio});
  }
  bool Contiene(const Vector3& punto, int32_t escenario) const;
  void Actualiza();  // once a tick; a zone lasts TICKS_DURACION_ZONA_ALARMA
  void Serializa(FlujoMemoria& flujo);

 private:
  struct Zona {
    Vector3 centro;
    int32_t escenario = -1;
    float radio = 0;
    int32_t edad = 0;
  };
  std::vector<Zona> zonas;
};
