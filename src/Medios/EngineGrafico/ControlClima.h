// How hard it rains or snows in a scenario, and from which side, as the mission goes on.
#pragma once

#include <cstddef>
#include <optional>

class FlujoMemoria;

enum class TipoClima { Nieve, Lluvia };

class ControlClima {
 public:
  // Rain keeps away until its first tick, snow falls from the start. -1: the usual one.
  explicit ControlClima(TipoClima t, int primerTickLluvia = -1);

  TipoClima Tipo() const { return tipo; }
  void Actualiza() { cuenta += enMarcha; }  // once a tick
  void Serializa(FlujoMemoria& flujo);

  float Intensidad() const;                    // 0 to 1
  float Viento() const;                        // -1 to 1
  int Cuenta() const { return cuenta; }        // its ticks so far
  int Principio() const { return principio; }  // the one at which something begins to fall
  // In the tick in which the intensity sets out for another point of its curve, that point.
  std::optional<size_t> PuntoNuevo() const;

  // The player may do without. Its time goes on all the same, for it is the world's.
  static bool SeVe();

  bool enMarcha = true;  // else its time stands still

 private:
  TipoClima tipo;
  int principio;
  int cuenta = 0;
};
