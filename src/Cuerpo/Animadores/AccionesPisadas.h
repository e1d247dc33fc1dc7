// What walking leaves on soft ground: marks for the player to see, and tracks for the enemy to find.
#pragma once

#include <cstdint>

#include "Base/utils/Tipos.h"
#include "Mundo/Bicho/Accion.h"

class Ac_DejarPisadasGraficas final : public Accion {
 public:
  void IniciarEnMundo() override;
  void Actualizar() override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  void DejaPisada(const Vector3& paso);

  Vector3 ultimaPosicion;
  uint32_t numeroPisadas = 0;
  float distanciaDesdePisada = 0;
};

// Each of its footprints is an entity with a ComporPisada.
class Ac_DejarPisadasLogicas final : public Accion {
 public:
  void IniciarEnMundo() override;
  void Actualizar() override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  void DejaPisada();

  uint32_t numeroPisadas = 0;
  Vector3 posicionPisada;
};
