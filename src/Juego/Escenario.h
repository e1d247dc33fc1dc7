// One scenario of a mission as the game logic knows it: its ground, its zones and who is where.
#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Juego/Sector.h"

struct ZonaEscenario {
  Nombre32 nombre;
  bool conAliados = false, conAlemanes = false;  // someone of that side stands in it
};

// Sectors, edges and points stay where they are as long as the scenario lives.
class Escenario {
 public:
  // What a sector file or a test builds a scenario from. Edges and sectors already point at each other;
  // Prepara tells the sectors their numbers and whose they are.
  struct Suelo {
    std::vector<Punto2> puntos;
    std::vector<BordeSector> bordes;
    std::vector<Sector> sectores;  // normal ones first
    uint32_t normales = 0;
    std::vector<ZonaEscenario> zonas;
  };

  Escenario() = default;
  Escenario(const Escenario&) = delete;
  Escenario& operator=(const Escenario&) = delete;

  // False, and empty, without sectors.
  bool Prepara(Suelo suelo);

  // --- Sectors, by their index in saved games: normal ones first, then those that lie over others ---
  std::span<Sector> Sectores() { return suelo.sectores; }
  std::span<Sector> SectoresNormales() { return Sectores().first(suelo.normales); }
  std::span<Sector> SectoresDobles() { return Sectores().subspan(suelo.normales); }
  Sector* GetSector(int i);  // null out of range

  // --- The sector at a point. Of several, the grid's first one, or the one that the height decides. ---
  Sector* GetSectorEnPunto(Punto2 p);
  Sector* GetSectorEnPuntoSinDoble(Punto2 p);
  Sector* GetSectorEnPuntoFiltro(Punto2 p, const std::function<bool(const Sector&)>& filtro);
  Sector* GetSectorBajoPunto(const Vector3& p);   // that a body at p stands on
  Sector* GetSectorSobrePunto(const Vector3& p);  // the lowest floor above p
  // The same for points near a known sector, faster.
  Sector* GetSectorDesdeSector(Sector& sector, Punto2 p);
  Sector* GetSectorAlFinalDeSegmento(Punto2 a, Punto2 b, Sector* sector);

  // --- Zones ---
  std::span<ZonaEscenario> Zonas() { return suelo.zonas; }
  int IndiceZona(std::string_view nombre) const;  // -1 when unknown
  bool AnadeZona(std::string_view nombre);        // false when there are kMaxZonas
  void AnadeZonaPorPoligono(int zona, std::span<const Punto2> poligono);
  void AnadeTodosLosSectoresAZona(int zona);

  // --- Searches: what carries the current mark was visited. All scenarios of the world share their marks.
  // ---
  int32_t MarcaBusqueda() const { return marca; }
  void NuevaMarcaBusqueda();
  int32_t MarcaBusquedaB() const { return marcaB; }
  void NuevaMarcaBusquedaB();
  int32_t MarcaBordes() const { return marcaBordes; }
  void NuevaMarcaBordes();

  Nombre32 nombre;
  std::string fichero;  // the sector file it was read from
  int32_t indice = -1;  // in the world's table
  float minX = 0, minY = 0, maxX = 0, maxY = 0;
  float alturaMinima = 0, alturaMaxima = 0;
  ConjuntoZonas zonasAliados, zonasAlemanes;  // with someone of that side in them

 private:
  Suelo suelo;
  int32_t marca = 1, marcaB = 1, marcaBordes = 1;
};
