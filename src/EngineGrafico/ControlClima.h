// How hard it rains or snows in a scenario, and from which side, as the mission goes on.
#pragma once

class FlujoMemoria;

enum class TipoClima { Nieve, Lluvia };

class ControlClima {
 public:
  // Rain keeps away until its first tick, snow falls from the start. -1: the usual one.
  explicit ControlClima(TipoClima t, int primerTickLluvia = -1);

  TipoClima Tipo() const { return tipo; }
  void Actualiza() { cuenta += activo; }  // once a tick
  void Serializa(FlujoMemoria& flujo);

  float Intensidad() const;  // 0 to 1
  float Viento() const;      // -1 to 1

  bool activo = true;  // nothing falls otherwise, and its time stands still

 private:
  TipoClima tipo;
  int principio;
  int cuenta = 0;
};
