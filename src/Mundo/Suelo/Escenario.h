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

#include "Mundo/Suelo/PosicionMundo.h"
#include "Mundo/Suelo/Sector.h"

class RejillaEscenario;
class RejillaSectores;
class RequisitosSector;
class ZonasMapa;
struct ProyeccionVista;
enum class Movilidad : int32_t;

struct ZonaEscenario {
  Nombre32 nombre;
  bool conAliados = false, conAlemanes = false;  // someone of that side stands in it
};

// The steps that a walker takes, up or down: over edges marked kBajada, and over all others.
struct Escalones {
  float normal = 10, bajada = 10;
  bool Permiten(const BordeSector& borde) const {
    return borde.escalon <= (borde.opciones & BordeSector::kBajada ? bajada : normal);
  }
};

// How a straight way ended.
struct PasoRecto {
  explicit operator bool() const { return libre; }
  PosicionMundo Lugar() const { return {parada, sector}; }

  bool libre = false;
  Sector* sector = nullptr;  // the last that could be entered
  Vector3 parada = {};       // the goal, or the last point before what stopped it
  Vector3 cruce = {};        // of walks: on the edge that stopped it, or a unit before the obstacle
  BordeSector* borde = nullptr;
  ObstaculoSector obstaculo = {};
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
  // As above, but when the ground ends before b: the sector at b, or under it.
  Sector* GetSectorDestino(Punto2 a, Punto2 b, Sector* sector) const;
  Sector* GetSectorDestino3D(Punto2 a, const Vector3& b, Sector* sector) const;
  // The first place where one can walk along a ray from p; without a sector when the ground ends before.
  PosicionMundo PrimerSectorTransitableEnRayo(Punto2 p, Punto2 direccion, Sector& sector) const;

  // What lies under a point of a view's picture. Beside a ledge that is the ledge's edge; past the end of the
  // ground, its nearest border on the screen. The place is a hair inside its sector.
  struct SueloVisto {
    PosicionMundo lugar;
    BordeSector* borde = nullptr;
    float altura = 0;    // the height of the point on the edge, or else of the ground
    bool fuera = false;  // the point lies past the end of the ground
  };
  std::optional<SueloVisto> SueloBajoPantalla(Punto2 p, const ProyeccionVista& vista);

  // --- Straight walks from a, which lies in the sector, to b. That first sector may be any. ---
  static PasoRecto PasoRectoPosible(const Vector3& a, const Vector3& b, Sector* sector,
                                    const Escalones& escalones);
  static PasoRecto PasoRectoPosibleDentroMapa(const Vector3& a, const Vector3& b, Sector* sector,
                                              const Escalones& escalones);
  static PasoRecto PasoRectoPosibleFiltro(const Vector3& a, const Vector3& b, Sector* sector,
                                          const Escalones& escalones, const FiltroSector& filtro);
  // Ends early, free and with that edge, just across it.
  static PasoRecto LlegaAlBorde(const Vector3& a, const Vector3& b, Sector* sector,
                                const Escalones& escalones, const BordeSector& buscado);

  // These also stop at obstacles, except the walker's own, and don't leave a when b isn't on the floor they
  // reach.
  static PasoRecto PasoRectoPosibleEsquivando(const Vector3& a, const Vector3& b, Sector* sector,
                                              const Escalones& escalones, const FiltroSector& filtro,
                                              Bicho* propio);
  static PasoRecto PasoRectoPosibleIgnorando(const Vector3& a, const Vector3& b, Sector* sector,
                                             const Escalones& escalones, const FiltroSector& filtro,
                                             ObstaculoSector ignorado);
  static PasoRecto PasoRectoPorMovilidad(const Vector3& a, const Vector3& b, Sector* sector, Movilidad clase,
                                         const RequisitosSector* requisitos = nullptr,
                                         Bicho* propio = nullptr);
  static PasoRecto PasoRectoPorMovilidadFiltro(const Vector3& a, const Vector3& b, Sector* sector,
                                               Movilidad clase, const FiltroSector& filtro,
                                               const RequisitosSector* requisitos, Bicho* propio,
                                               bool admiteIntransitable, bool sinLimiteBajada);
  // The first sector has to be in that region too. The floor at b matters only where it lies over others.
  static PasoRecto PasoRectoPorMovilidadEnZonaMapa(const Vector3& a, const Vector3& b, Sector* sector,
                                                   const ZonasMapa& zonas, int fila, Movilidad clase,
                                                   const RequisitosSector* requisitos = nullptr,
                                                   Bicho* propio = nullptr);

  // Goes on to b whatever stands in the way: free when the ground doesn't end before, with the first edge
  // that a walker couldn't cross.
  static PasoRecto PrimerBordeBloqueante(Punto2 a, Punto2 b, Sector* sector, const Escalones& escalones);
  // The first edge into a sector where one can walk; without one, t is 1.
  static Sector::Salida PrimerBordeCruzado(Punto2 a, Punto2 b, Sector* sector);
  // No step up, to a floor further than tolerancia from the height of a, cuts the line.
  static bool RectaSinSubidas(const Vector3& a, const Vector3& b, Sector* sector, float tolerancia);
  // The line ends in destino without meeting a wall that reaches the ceiling; bajada: where it last came down
  // from an upper floor.
  static bool RecorridoHastaSector(const Vector3& a, const Vector3& b, Sector* sector, const Sector* destino,
                                   PosicionMundo* bajada = nullptr);

  // --- Lines through the air ---

  // A line of sight: floors, walls, occluders and the end of the ground stop it.
  bool SegmentoLibre(const Vector3& a, const Vector3& b) const;
  // With the edge or the floor hit.
  PasoRecto PrimerImpactoSegmento(const Vector3& a, const Vector3& b) const;

  // The way of what flies low, from a known sector: it stays above the floors, or above the steps of floors
  // one can walk.
  static PasoRecto TrayectoLibreSobreSuelo(const Vector3& a, const Vector3& b, Sector* sector);
  static PasoRecto TrayectoLibreTransitable(const Vector3& a, const Vector3& b, Sector* sector);
  // Stops on top of the step that is hardest to clear; bloqueado: no line at all would get there.
  static PasoRecto TrayectoSobrePeldanos(const Vector3& a, const Vector3& b, Sector* sector,
                                         bool* bloqueado = nullptr);
  PasoRecto LineaHaciaCamara(const Vector3& p, Angulo giro, Angulo inclinacion, Sector* sector);
  PasoRecto LineaExplosionLibre(const Vector3& a, const Vector3& b, Sector* sector);

  // --- Walls: edges that face a much higher floor and, if asked for, the end of the ground. In this order.
  // ---
  void MarcaParedesSolidas(bool bordesExteriores, bool golpeables);
  void AgrupaParedes();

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
  std::string fichero;                                        // the sector file it was read from
  int32_t indice = -1;                                        // in the world's table
  bool paredesExteriores = false, paredesGolpeables = false;  // how its walls were marked
  Limites limites;
  float alturaMinima = 0, alturaMaxima = 0;
  ConjuntoZonas zonasAliados, zonasAlemanes;  // the zones in which somebody of that side stands

 private:
  struct Cautelas {
    ObstaculoSector ignorado = {};
    bool quietoSiCerca = false;  // an obstacle within a unit leaves the walker where it is
    bool alturaSoloEnDobles = false;
  };
  static PasoRecto AndaEntreObstaculos(const Vector3& a, const Vector3& b, Sector* sector,
                                       const Escalones& escalones, const FiltroSector& filtro,
                                       const Cautelas& cautelas);

  bool EnMapa(Punto2 p) const { return limites.Contiene(p) && p.x < limites.maxX && p.y < limites.maxY; }

  Suelo suelo;
  std::unique_ptr<RejillaEscenario> rejilla, rejillaContactos;
  std::unique_ptr<RejillaSectores> rejillaSectores;
};
