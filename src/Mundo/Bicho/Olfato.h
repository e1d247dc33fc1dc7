// What a creature smells: the trails near it.
#pragma once

#include <span>
#include <vector>

#include "Base/utils/ListaCircular.h"

class Bicho;
class FlujoMemoria;
struct Rastro;

class Olfato {
 public:
  Olfato();
  virtual ~Olfato();

  void Inicia(Bicho& bicho, float alcance);  // switched off
  void RecuperaDueno(Bicho& bicho) { dueno = &bicho; }
  void SetActivo(bool si) { activo = si; }  // switched off, it keeps what it smelled last
  virtual void Actualizar();                // once a tick
  virtual void Serializa(FlujoMemoria& flujo);

  // The trails that it smells, the oldest first; never its own. A trail that has faded since is null.
  std::span<const Ref<const Rastro>> Olidos() const { return olidos; }

 private:
  Bicho* dueno = nullptr;
  bool activo = false;
  float radio = 0;
  std::vector<Ref<const Rastro>> olidos;
};
