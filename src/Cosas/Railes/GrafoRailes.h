// The rails of one scenario: nodes, and the curved edges between them. Roads and fairways are rails too.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "Mundo/Caminos/CurvaHermite.h"
#include "Mundo/Suelo/PosicionMundo.h"

class ElementoNotacion;
class FlujoMemoria;
struct AristaRail;

struct NodoRail {
  int32_t id = 0, escenario = -1;
  Vector3 posicion;
  std::vector<AristaRail*> aristas;  // once for each end of theirs that lies here
};

// Its parameter runs from 0 at its first node to 1 at its second.
struct AristaRail {
  bool Enlazada() const { return nodos[0] && nodos[1]; }  // the operations below need that

  struct Pose {
    PosicionMundo lugar;
    Angulo angulo = 0;
  };
  // On the floor, facing along the growing parameter or against it. None where there is no ground.
  std::optional<Pose> PoseEnParametro(float t, bool adelante) const;

  struct Avance {
    float t = 0;
    bool enSiguiente = false;
  };
  // The place at that distance from t as the crow flies. Past the end it lies on the next edge, entered at
  // that one's first node or its second; without a next edge it is the end.
  Avance Avanza(float t, bool creciente, float distancia, const AristaRail* siguiente = nullptr,
                bool porNodo0 = true) const;

  bool MismoSitio(float t, float otro) const;  // so near that a vehicle needn't go from one to the other

  int32_t id = -1;
  bool maniobras = false;  // a siding, for vehicles that are on it already
  int32_t grupo = -1;      // the number of a group of sidings that join each other and nothing else
  std::array<NodoRail*, 2> nodos{};
  std::array<Punto2, 2> tangentes{};
  CurvaHermite curva;
  float longitud = 0;
  bool disponible = true;            // new routes may lead over it
  std::array<uint64_t, 2> marcas{};  // the generation that last came by, for each way of facing
};

struct PosicionRail {
  void Serializa(FlujoMemoria& flujo);

  AristaRail* arista = nullptr;  // lives as long as the world
  float t = 0;
  bool adelante = true;  // it faces along the growing parameter
};

// Nodes and edges point at each other, and stay where they are when the graph is moved.
class GrafoRailes {
 public:
  GrafoRailes(int32_t escenario, const ElementoNotacion& nodos, const ElementoNotacion& aristas);
  GrafoRailes(GrafoRailes&&) = default;

  int32_t Escenario() const { return escenario; }
  std::span<AristaRail> Aristas() { return aristas; }
  AristaRail* BuscaArista(int32_t id);
  void RetiraArista(int32_t id);  // no route that is sought from now on turns into it

  // The nearest place on the rails. Of the sidings only those of that group count. It faces the way nearer to
  // the heading.
  std::optional<PosicionRail> AristaMasCercana(Punto2 punto, Angulo rumbo = 0, int32_t grupo = -1);

  uint64_t NuevaGeneracion() { return ++generacion; }  // which no edge's marks bear yet
  void Serializa(FlujoMemoria& flujo);                 // the edges that were withdrawn

 private:
  void LeeArista(const ElementoNotacion& definicion, AristaRail& arista);
  void EtiquetaManiobras();

  int32_t escenario;
  std::vector<NodoRail> nodos;
  std::vector<AristaRail> aristas;
  std::vector<int32_t> retiradas;
  uint64_t generacion = 1;
};

// Saves an edge by its id in its scenario's graph; one that isn't there fails the stream.
void SerializaRef(FlujoMemoria& flujo, AristaRail*& arista);
