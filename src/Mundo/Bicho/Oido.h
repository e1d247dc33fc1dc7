// What a creature hears.
#pragma once

#include <span>
#include <vector>

#include "Base/utils/ListaCircular.h"

class Bicho;
class FlujoMemoria;
struct EventoRuido;

class Oido {
 public:
  virtual ~Oido() = default;

  void Inicia(Bicho& bicho);  // switched off
  void RecuperaDueno(Bicho& bicho) { dueno = &bicho; }
  void SetActivo(bool si);  // switched off at the next tick only
  bool Activo() const { return activo; }
  virtual void Actualizar();  // once a tick
  virtual void Serializa(FlujoMemoria& flujo);

  // The noises heard in this tick, the oldest first; never the creature's own. One is null only
  // when the creature's senses haven't been ticked since.
  std::span<const Ref<EventoRuido>> Oidos() const { return oidos; }

 private:
  Bicho* dueno = nullptr;
  bool activo = false, apagadoPendiente = false;
  std::vector<Ref<EventoRuido>> oidos;
};
