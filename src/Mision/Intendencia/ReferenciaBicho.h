// An entity that the mission's data name before the world is complete.
#pragma once

#include <string_view>

#include "Base/utils/ListaCircular.h"
#include "Base/utils/Tipos.h"

class Bicho;
class FlujoMemoria;

// Null until it is resolved, and again when the entity has left the world.
class ReferenciaBicho {
 public:
  ReferenciaBicho(std::string_view token = {});
  explicit ReferenciaBicho(Bicho& bicho);

  bool Resuelve();                      // whether somebody bears the token
  bool Busca(std::string_view donde);   // the same, and the mission's author is told of nobody
  void Serializa(FlujoMemoria& flujo);  // the token alone

  Bicho* Get() const { return bicho; }
  const Nombre32& Token() const { return token; }

 private:
  Nombre32 token;
  Ref<Bicho> bicho;
};

bool EstaDentroDe(const Bicho& bicho, const Bicho* contenedor);  // carried or towed by it, or riding in it
bool EstaAmordazado(const Bicho& bicho);
