// What is to be heard in a scenario by itself, while the player looks at it: a brook, birds, a far engine.
#pragma once

#include <cstdint>
#include <vector>

#include "Base/utils/Tipos.h"
#include "Cuerpo/Ruidos/TipoSonido.h"

class ElementoNotacion;

// A loop, or a sound that comes again after each of its delays in turn.
class FuenteSonidoAmbiente {
 public:
  bool Lee(const ElementoNotacion& e);  // false, and reported, when it could never be heard
  void Arranca();
  void Actualiza();  // once a tick
  void Para();
  void Silencia(bool si);  // turns its loop off, and on again

  int32_t escenario = -1;

 private:
  TipoSonido tipo = TipoSonido::Ninguno;
  uint32_t manejador = 0;
  bool continuo = false;
  float volumen = 0;
  std::vector<Vector3> puntos;  // none: all over its scenario
  std::vector<int32_t> retardos;
  size_t indiceRetardo = 0;
  int32_t cuenta = 0;
};

class SonidosAmbiente {
 public:
  void Lee(const ElementoNotacion* lista);  // may be null
  void Actualiza(int32_t escenario);        // once a tick, with the one that is seen
  void Silencia(bool si);

 private:
  std::vector<FuenteSonidoAmbiente> fuentes;
  bool callado = false;
  int32_t activo = -1;
};
