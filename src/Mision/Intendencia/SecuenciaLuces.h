// An alarm: its lights and its siren, which grows quieter after a while and fades away at the end.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Mision/Intendencia/ReferenciaBicho.h"
#include "Mundo/Bicho/Mensaje.h"

class ElementoNotacion;

class SecuenciaLuces {
 public:
  enum class Estado : int32_t { Apagada, Sonando, Terminando };

  bool Lee(const ElementoNotacion& definicion);  // false without a name
  void Resuelve();                               // finds its lights
  void Actualiza();
  void Serializa(FlujoMemoria& flujo);

  // One that sounds already is heard again, and gets the new time; without any it sounds until it is ended.
  void Arranca(std::optional<int32_t> ticks);
  void Termina();
  void Silencia() { audible = false; }  // for another; its lights go on

  Estado GetEstado() const { return estado; }
  int32_t TicksRestantes() const { return temporizada ? ticksRestantes : INT32_MAX; }
  float Volumen() const;  // as a share of that of the effects

  std::string nombre;
  int32_t tiempo = 0;  // when a noise sets it off

 private:
  void Para();
  void AvisaLuces(CodigoMensaje codigo);

  std::vector<ReferenciaBicho> luces;
  Estado estado = Estado::Apagada;
  bool audible = true;
  bool temporizada = true;  // else it sounds until it is ended
  int32_t ticksRestantes = 0, cuenta = 0;
  uint32_t sirena = 0;
};
