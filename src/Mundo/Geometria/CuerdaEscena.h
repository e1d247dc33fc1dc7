// The ropes and wires that are stretched in play, and trip whoever walks into them.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "Base/utils/ListaCircular.h"
#include "Base/utils/Tipos.h"

class Bicho;
class FlujoMemoria;
class LineaCuerda;

class CuerdaEscena {
 public:
  explicit CuerdaEscena(int32_t clave);
  ~CuerdaEscena();

  int32_t Clave() const { return clave; }
  void PonExtremos(const Vector3& a, const Vector3& b, int32_t escenario);
  void PonVisible(bool si);  // a rope is hidden at first, and then trips nobody

  // Tells TROPIEZA to those whose body it passes through, unless they crawl. False when there is nobody.
  bool CompruebaCruce();

  void Serializa(FlujoMemoria& flujo);

  Ref<Bicho> oyente;  // is told CRUZA_CABLE of everybody who trips

 private:
  void Dibuja();

  int32_t clave;
  Vector3 desde, hasta;
  int32_t escenario = -1;
  bool visible = false;
  std::unique_ptr<LineaCuerda> linea;
};

// All of the world. Their owners remember them by their keys.
class BancoCuerdas {
 public:
  CuerdaEscena& NuevaCuerda();
  CuerdaEscena* BuscaCuerda(int32_t clave) const;  // null when there is none
  void QuitaCuerdas(int32_t clave);

  void CompruebaCruces();  // once a tick
  void Serializa(FlujoMemoria& flujo);

 private:
  std::vector<std::shared_ptr<CuerdaEscena>> cuerdas;
};
