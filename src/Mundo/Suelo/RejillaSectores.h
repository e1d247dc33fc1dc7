// Which sectors lie in each cell of a scenario: every question of what is at a point goes through it.
#pragma once

#include <cstdint>
#include <deque>
#include <span>
#include <vector>

#include "Mundo/Suelo/Cuadricula.h"
#include "Mundo/Suelo/LineaRoce.h"
#include "Mundo/Suelo/Sector.h"

// Points outside the scenario are looked up in the nearest cell.
class RejillaSectores {
 public:
  // One sector in the list of one cell.
  struct Ficha {
    uint32_t celda;
    Sector* sector;
  };

  RejillaSectores() = default;
  // A cell's list keeps the order of the entries.
  RejillaSectores(const Cuadricula& cuadricula, std::span<const Ficha> fichas);
  // The entries of sectors whose polygons may touch a cell.
  static void Reparte(const Cuadricula& cuadricula, std::span<Sector> sectores, std::vector<Ficha>& fichas);

  const Cuadricula& GetCuadricula() const { return cuadricula; }

  // The first sector of the point's cell that contains the point and for which it holds.
  template <class Cumple>
  Sector* Primero(Punto2 p, Cumple cumple) const {
    for (const Entrada& e : EnCelda(p))
      if (e.limites.Contiene(p) && e.sector->ContienePunto(p) && cumple(*e.sector)) return e.sector;
    return nullptr;
  }
  Sector* SectorBajoPunto(const Vector3& p) const;
  Sector* SectorSobrePunto(const Vector3& p) const;

  // The sectors of all cells that the square touches, each once.
  std::vector<Sector*> SectoresEnCuadrado(Punto2 centro, float medioLado) const;

  // Calls f for every sector of the cells that the way from a to b crosses, each once.
  template <class F>
  void CadaSectorEnSegmento(Punto2 a, Punto2 b, F f) const {
    const MarcaBusqueda marca = NuevaMarcaBusqueda();
    cuadricula.CadaCeldaEnSegmento(a, b, [&](Celda celda) {
      for (const Entrada& e : EnCelda(cuadricula.Indice(celda)))
        if (e.sector->Visita(marca)) f(*e.sector);
    });
  }

  void AnadeLinea(const LineaRoce& linea);  // keeps a copy
  std::vector<const LineaRoce*> LineasEnCuadrado(Punto2 centro, float medioLado) const;

 private:
  // The boxes stand here too, so that the sectors of a cell are told apart without touching them.
  struct Entrada {
    Limites limites;
    Sector* sector;
  };
  std::span<const Entrada> EnCelda(size_t i) const {
    return std::span(entradas).subspan(principios[i], principios[i + 1] - principios[i]);
  }
  std::span<const Entrada> EnCelda(Punto2 p) const {
    return EnCelda(cuadricula.Indice(cuadricula.GetCeldaAcotada(p)));
  }

  Cuadricula cuadricula;
  std::vector<uint32_t> principios;  // where each cell's entries begin, and the end
  std::vector<Entrada> entradas;
  std::deque<LineaRoce> susLineas;  // never moved: the cells point at them
  std::vector<std::vector<const LineaRoce*>> lineas;
};
