// The invasion map: a graph of places over all scenarios, along whose edges patrols and invaders roam.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Base/utils/ListaCircular.h"
#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;
class ElementoNotacion;
class FlujoMemoria;
class PosicionNombrada;
struct AristaInvasion;

struct NodoInvasion {
  int32_t id = -1;
  std::string token;
  PosicionMundo lugar;
  std::vector<AristaInvasion*> aristas;
};

struct AristaInvasion {
  enum class Tipo : int32_t { Llana, Transfer, Alambrada, Posiciones, Ruta };
  enum Sentido { kIda, kVuelta };  // from A to B, and back
  static constexpr int32_t kRecienTomada = 1024, kCerrada = -1;

  Sentido Direccion(const NodoInvasion& desde) const { return &desde == nodoA ? kIda : kVuelta; }
  NodoInvasion& NodoOpuesto(Sentido sentido) const { return sentido == kIda ? *nodoB : *nodoA; }
  bool Usable(Sentido sentido) const;

  bool Cerrada() const { return recencia == kCerrada; }  // for the rest of the mission
  void Tomada() {
    if (!Cerrada()) recencia = kRecienTomada;
  }
  void Envejece() {
    if (recencia > 0) --recencia;
  }

  int32_t id = -1;
  std::string token;
  NodoInvasion *nodoA = nullptr, *nodoB = nullptr;
  bool abierta[2] = {};        // whether one may go this way, by sense
  bool pasaAlambrada[2] = {};  // whether this way leads through the wire even while that is whole, by sense
  Tipo tipo = Tipo::Llana;
  Ref<Bicho> bicho;                           // the transfer or the wire
  std::vector<PosicionNombrada*> posiciones;  // null for a name that the bank lacks
  Nombre32 ruta;
  int32_t recencia = 0;  // ticks until it counts as not taken lately
};

// Nodes and edges stay where they are until it is read again.
class MI_Mapa {
 public:
  // After the entities and the named positions. False, and reported, for a node or an edge that lacks
  // something.
  bool Lee(const ElementoNotacion& seccion);
  void Serializa(FlujoMemoria& flujo);  // what play changes, into a map that was read
  void EnvejeceAristas();               // once a tick

  std::span<NodoInvasion> Nodos() { return nodos; }
  std::span<AristaInvasion> Aristas() { return aristas; }
  // By id or by token; of several the last, null when there is none.
  NodoInvasion* BuscaNodo(int32_t id);
  NodoInvasion* BuscaNodo(std::string_view token);
  AristaInvasion* BuscaArista(int32_t id);
  AristaInvasion* BuscaArista(std::string_view token);

  template <class Clave>
  void CierraArista(const Clave& clave) {
    if (AristaInvasion* arista = BuscaArista(clave)) arista->recencia = AristaInvasion::kCerrada;
  }
  template <class Clave>
  void CierraNodo(const Clave& clave) {
    if (const NodoInvasion* nodo = BuscaNodo(clave))
      for (AristaInvasion* arista : nodo->aristas) arista->recencia = AristaInvasion::kCerrada;
  }

  // The token of the nearest node in the place's scenario that has one; empty when there is none.
  std::string_view TokenNodoMasCercano(const PosicionMundo& lugar) const;

 private:
  bool LeeArista(const ElementoNotacion& elemento, AristaInvasion& arista);

  std::vector<NodoInvasion> nodos;
  std::vector<AristaInvasion> aristas;
};
