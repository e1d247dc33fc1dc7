// The chain of curves on the ground that a searchlight sweeps, gathering speed from one end and losing it
// towards the other.
#pragma once

#include <cstdint>
#include <vector>

#include "Base/utils/Tipos.h"

class CurvaHermite;
class ElementoNotacion;
class FlujoMemoria;

class RutaFoco {
 public:
  // From the searchlight's definition, which has KEYS. False when an edge lacks a node. Edges that make no
  // single open chain leave it empty.
  bool Lee(const ElementoNotacion& definicion);
  bool Vacia() const { return tramos.empty(); }
  Punto2 Punto() const;  // these two of one that isn't empty
  void Avanza();         // a tick
  void Serializa(FlujoMemoria& flujo);

 private:
  struct Tramo {
    Tramo Invertido() const { return {fin, inicio, r4 * -1, r1 * -1}; }
    Punto2 inicio, fin, r1, r4;
  };
  // Where the speeding up ends, or the slowing down begins.
  struct Marca {
    int32_t tramo = -1;
    float parametro = 0;  // as the route runs
    bool pasada = false;
  };
  enum class Marcha : int32_t { Constante, Acelera, Frena };

  CurvaHermite Curva(int32_t cual, bool adelante) const;
  bool Existe(int32_t cual) const { return cual >= 0 && cual < std::ssize(tramos); }
  int32_t Siguiente() const { return haciaDelante ? tramo + 1 : tramo - 1; }
  Marca MarcaA(float distancia, bool desdeElPrincipio) const;
  void PonMarcas(int32_t ticksFrenada);
  void CambiaDeTramo();

  std::vector<Tramo> tramos;
  Marca marcaIda, marcaVuelta;
  int32_t tramo = 0;
  float lambda = 0;  // how far along the curve it is, in the direction of travel
  bool haciaDelante = true, pingPong = true;
  Marcha marcha = Marcha::Acelera;
  float velocidad = 0, velocidadMax = 0, aceleracion = 0;
};
