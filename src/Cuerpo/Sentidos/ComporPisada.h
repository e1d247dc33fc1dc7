// A footprint, which tells whoever finds it who went by and where to, until it has faded.
#pragma once

#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Comportamiento.h"

struct DatosPisada : DatosTipo {
  Ref<Bicho> dueno;        // who left it
  float angulo = 0;        // in degrees
  int32_t tiempoVida = 0;  // ticks left
  uint32_t numero = 0;     // the tick in which it was left
};

class ComporPisada final : public Comportamiento {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  void IniciaConDatos(Bicho& quien, float grados, int32_t ticks, uint32_t numero);
  bool AsignarDueno(Bicho& bicho) override;
  void QuitarDueno() override;
  void Actualizar() override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  DatosPisada datos;
  bool registrada = false;
};
