// One scenario of a mission as the game logic knows it: its ground, its zones and who is where.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Juego/PosicionMundo.h"
#include "Juego/Sector.h"

class RejillaEscenario;
class RejillaSectores;
struct ProyeccionVista;

struct ZonaEscenario {
  Nombre32 nombre;
  bool conAliados = false, conAlemanes = false;  // someone of that side stands in it
};

// Sectors, edges and points stay where they are as long as the scenario lives.
class Escenario {
 public:
  // What a scenario is built from. Sectors, edges and points already point at each other.
  struct Suelo {
    std::vector<Punto2> puntos;
    std::vector<BordeSector> bordes;
    std::vector<Sector> sectores;  // normal ones first
    size_t normales = 0;
    std::vector<ZonaEscenario> zonas;
  };

  Escenario();
  ~Escenario();
  Escenario(const Escenario&) = delete;
  Escenario& operator=(const Escenario&) = delete;

  // Once. Tells the sectors their numbers and whose they are. False for a ground without sectors or beyond
  // all measure.
  bool Prepara(Suelo suelo);

  // --- Sectors, by their index in saved games: normal ones first, then those that lie over others ---
  std::span<Sector> Sectores() { return suelo.sectores; }
  std::span<Sector> SectoresNormales() { return Sectores().first(suelo.normales); }
  std::span<Sector> SectoresDobles() { return Sectores().subspan(suelo.normales); }
  Sector* GetSector(int i);  // null out of range

  // --- The sector at a point. Of several, the grid's first one, or the one that the height decides. ---
  Sector* GetSectorEnPunto(Punto2 p) const;
  Sector* GetSectorEnPuntoSinDoble(Punto2 p) const;
  Sector* GetSectorEnPuntoFiltro(Punto2 p, const std::function<bool(const Sector&)>& filtro) const;
  Sector* GetSectorBajoPunto(const Vector3& p) const;   // that a body at p stands on
  Sector* GetSectorSobrePunto(const Vector3& p) const;  // the lowest floor above p

  // --- The same from a sector that is known: these stay on its level where others lie above or below ---

  // The first one that holds p on the way to it from neighbour to neighbour, else the one at p.
  Sector* GetSectorDesdeSector(Sector& sector, Punto2 p) const;
  // Across the edges between a, which lies in the sector, and b. Null when the ground ends before.
  Sector* GetSectorAlFinalDeSegmento(Punto2 a, Punto2 b, Sector* sector) const;
  // The same, else the one at b or under it.
  Sector* GetSectorDestino(Punto2 a, Punto2 b, Sector* sector) const;
  Sector* GetSectorDestino3D(Punto2 a, const Vector3& b, Sector* sector) const;
  // The first place where one can walk along a ray from p; without a sector when the ground ends before.
  PosicionMundo PrimerSectorTransitableEnRayo(Punto2 p, Punto2 direccion, Sector& sector) const;

  // What lies under a point of a view's picture. Beside a ledge that is the ledge's edge; past the end of the
  // ground, its nearest border on the screen. The place is a hair inside its sector.
  struct SueloVisto {
    PosicionMundo lugar;
    BordeSector* borde = nullptr;
    float altura = 0;  // of the point on the edge, else of the ground
  };
  std::optional<SueloVisto> SueloBajoPantalla(Punto2 p, const ProyeccionVista& vista);

  // --- Zones ---
  std::span<ZonaEscenario> Zonas() { return suelo.zonas; }
  int IndiceZona(std::string_view nombre) const;  // -1 when unknown
  bool AnadeZona(std::string_view nombre);        // false when there are kMaxZonas
  void AnadeZonaPorPoligono(int zona, std::span<const Punto2> poligono);
  void AnadeTodosLosSectoresAZona(int zona);

  RejillaEscenario& Rejilla() { return *rejilla; }                    // who stands where this tick
  RejillaEscenario& RejillaContactos() { return *rejillaContactos; }  // the run-over manager's own
  RejillaSectores& RejillaDeSectores() { return *rejillaSectores; }

  Nombre32 nombre;
  std::string fichero;  // the sector file it was read from
  int32_t indice = -1;  // in the world's table
  Limites limites;
  float alturaMinima = 0, alturaMaxima = 0;
  ConjuntoZonas zonasAliados, zonasAlemanes;  // with someone of that side in them

 private:
  bool EnMapa(Punto2 p) const { return limites.Contiene(p) && p.x < limites.maxX && p.y < limites.maxY; }

  Suelo suelo;
  std::unique_ptr<RejillaEscenario> rejilla, rejillaContactos;
  std::unique_ptr<RejillaSectores> rejillaSectores;
};
