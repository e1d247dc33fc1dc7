// The ground: convex polygons with a floor plane, joined by their edges.
#pragma once

#include <bitset>
#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <string_view>
#include <utility>
#include <vector>

#include "Base/utils/ListaCircular.h"
#include "Base/utils/Tipos.h"
#include "Mundo/Suelo/Cuadricula.h"
#include "Mundo/Suelo/ObstaculoSector.h"
#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;
class Escenario;
struct Sector;

inline constexpr int kMaxZonas = 128;
using ConjuntoZonas = std::bitset<kMaxZonas>;

// A search writes its own number into whatever it visits. No number is ever used again, so nothing has to be
// wiped between searches.
using MarcaBusqueda = uint64_t;
MarcaBusqueda NuevaMarcaBusqueda();

// One edge of a sector, seen from inside it: the sector lies to its left.
struct alignas(64) BordeSector {  // whole cache lines, for routes look at thousands of them
  enum Opcion : uint32_t {
    kEscalable = 0x1,
    kNoEncaramable = 0x2,
    kNuncaPared = 0x8,
    kNoDesplegable = 0x10,
    kNoColgable = 0x20,
    kNoSaltable = 0x40,
    kConEscala = 0x10000,
    kGanchoUsable = 0x20000,
    kBajada = 0x40000,
    kEncaramable = 0x80000,
    kSolida = 0x100000,
    kGolpeable = 0x200000,
    kEscalaDesplegable = 0x400000,
    kGanchoColgable = 0x800000,
    kTramoPared = 0x1000000,
  };
  static constexpr float kSinPaso = 1e8f;  // the step of an edge that leads nowhere

  int32_t Numero() const;  // among the edges of its sector
  Punto2 PuntoMasCercano(Punto2 p) const;
  Punto2 Normal() const;  // the unit vector into the sector
  // So far into the sector from a point of the edge, or half-way to its other side where it is narrower.
  Punto2 PuntoInterior(Punto2 p, float distancia) const;

  // Where a creature that crosses at p stands before and after, by a jump or by a step. For edges with a
  // neighbour.
  struct Cruce {
    Vector3 cerca;
    Vector3 crudo;  // cerca, before it was pulled back into the sector
    Vector3 lejos;
  };
  Cruce PuntosSalto(Punto2 p) const;
  Cruce PuntosEscalon(Punto2 p) const;
  Cruce PuntosSaltoAgua(Punto2 p) const;  // from firm ground into water, as far as both can be reached

  // Can a ladder be let down here, or a hook hung up; conSuelo: with ground to stand on where it ends.
  bool PuedeDesplegarEscala(Punto2 p, bool conSuelo) const;
  bool PuedeColgarGancho(Punto2 p, bool conSuelo) const;
  bool PuedeColgarGanchoSinAltura(Punto2 p, bool conSuelo) const;

  // False, and nothing changes, when there is one already; for ladders, on either of the two edges it joins.
  bool PonGancho();
  bool QuitaGancho();
  bool PonEscala(Bicho& escala, BordeSector& otro);
  void QuitaEscala(BordeSector& otro);
  bool TieneEscalaDesplegada() const;

  const Punto2* inicio = nullptr;  // neighbours share their points
  const Punto2* fin = nullptr;
  Punto2 direccion;  // fin - inicio
  float alturaInicio = 0, alturaFin = 0;
  float escalon = kSinPaso;  // the larger height difference to the other side
  uint32_t opciones = 0;
  Sector* sector = nullptr;
  Sector* vecino = nullptr;       // null: the ground ends here
  BordeSector* gemelo = nullptr;  // the same edge, seen from the neighbour
  Ref<Bicho> escala;              // the ladder that stands on the edge
  MarcaBusqueda marca = 0;
  int16_t grupoPared = -1;  // the same for the edges of one straight wall
  // While its sector has obstacles: what they leave free, from its start on. The twin's are these backwards.
  std::vector<TramoBorde> tramos;
};

enum class TipoSuelo : uint8_t { Tierra, Nieve, Agua, Orilla, Submarino };
// What footsteps sound like there. A file may have numbers without a name.
enum class Terreno : uint8_t {
  Tierra,
  Hierba,
  Asfalto,
  Adoquines,
  Azulejos,
  Madera,
  Arena,
  Nieve,
  Hielo,
  Rocas,
  Arbustos,
  Metal,
  MetalEncharcado,
  Orilla,
  AguaProfunda,
  Gravilla,
};
inline constexpr size_t kTerrenos = static_cast<size_t>(Terreno::Gravilla) + 1;

// A numbered piece of a sector that obstacles divide: what lies to the left of all its segments.
struct ParticionSector {
  struct Segmento {
    Punto2 desde, hasta;
  };
  int32_t clave = 0;
  std::vector<Segmento> segmentos = {};
  MarcaBusqueda marca = 0;
};

// Where one stands to climb a fence, and where one lands.
struct PasoValla {
  Vector3 acercamiento;
  PosicionMundo llegada;
  Ref<Bicho> valla;
};

struct Sector {
  enum Opcion : uint32_t {
    kTransitable = 0x1,
    kOclusor = 0x2,
    kPlano = 0x4,
    kDoble = 0x8,  // lies over others: bridges, upper floors, roofs
    kNoDibuVista = 0x10,
    kSoloAgachado = 0x20,
    kOclusorExplosiones = 0x40,
    kRalentiza = 0x80,
    kEnterrable = 0x100,
    kEscalera = 0x200,
    kDejanHuellas = 0x400,
    kAlambrada = 0x800,
    kSoloCanijos = 0x1000,
    kValla = 0x2000,
    kVallaOclusora = 0x4000,
    kSombra = 0x8000,
    kHastaTecho = 0x10000,
    kFueraMapa = 0x20000,
    kNoAcantilado = 0x80000,
    kCubierto = 0x100000,  // lies under others
    kFueraDeMundo = 0x200000,
    kHayObstaculos = 0x400000,
    kAutotransferPeatones = 0x800000,
    kAutotransferVehiculos = 0x1000000,
    kPuertaInterior = 0x2000000,
    kEvitado = 0x4000000,  // routes avoid it: steam blows there
    kFarola = 0x8000000,
    kBajoHoja = 0x10000000,  // a leaf of a sliding door can cover it
    kProximoIntransitable = 0x20000000,
    kSinVehiculos = 0x40000000,
    kColchoneta = 0x80000000,
  };
  bool Es(uint32_t alguna) const { return (opciones & alguna) != 0; }
  bool EsAgua() const { return suelo == TipoSuelo::Agua || suelo == TipoSuelo::Submarino; }
  bool EsMojado() const { return EsAgua() || suelo == TipoSuelo::Orilla; }

  float GetAltura(Punto2 p) const { return Es(kPlano) ? c : a * p.x + b * p.y + c; }
  Vector3 EnSuelo(Punto2 p) const { return {p.x, p.y, GetAltura(p)}; }
  bool ContienePunto(Punto2 p) const;
  void AcercaPuntoAlCentro(Punto2& p) const;  // by a hair: takes points on an edge inside
  void SetSuelo(float nuevaA, float nuevaB, float nuevaC);
  void SetAlturaPlana(float z) { SetSuelo(0, 0, z); }

  // Where the ray p + t * direccion leaves the sector; no edge when it doesn't.
  struct Salida {
    float t = 0;
    BordeSector* borde = nullptr;
  };
  Salida SalidaRayo(Punto2 p, Punto2 direccion) const;
  Salida EntradaRayo(Punto2 p, Punto2 direccion) const;  // the same where it comes in, from outside
  // Both for the endless line, so t may be negative; none when it passes by.
  struct Cruces {
    Salida entrada, salida;
  };
  std::optional<Cruces> CrucesRecta(Punto2 p, Punto2 direccion) const;

  const ObstaculoSector* GetObstaculoEnPunto(Punto2 p) const;  // the first; null when there is none

  Punto2 GetVectorCorriente() const;
  void SetCorriente(int fuerza, Angulo direccion);  // strength 0 to 3

  bool EnZona(int zona) const { return zona >= 0 && zona < kMaxZonas && zonas[static_cast<size_t>(zona)]; }

  // The piece that holds the point, or has the number; null when the sector isn't divided there.
  ParticionSector* ParticionEnPunto(Punto2 p);
  ParticionSector* GetParticion(int32_t clave);

  BordeSector* GetBorde(int32_t i) const;  // null out of range
  std::vector<Punto2> Vertices() const;
  bool EsVecino(const Sector& otro) const { return BordeHacia(otro) != nullptr; }
  BordeSector* BordeHacia(const Sector& otro) const;
  // The other edge of this sector that meets the given one at that vertex.
  BordeSector* BordeContiguo(const BordeSector& borde, const Punto2* vertice) const;

  float a = 0, b = 0, c = 0;  // the floor: z = a * x + b * y + c, and c everywhere when it is level
  Limites limites;
  std::span<BordeSector> bordes;  // counter-clockwise
  uint32_t opciones = 0;
  MarcaBusqueda marca = 0, marcaB = 0;  // of searches that may run inside each other
  // True the first time that the search with this mark comes by.
  bool Visita(MarcaBusqueda m) { return std::exchange(marca, m) != m; }
  int32_t nodo = 0;  // its node in the route search whose mark it bears
  Vector3 centro;
  Escenario* escenario = nullptr;
  int32_t numero = 0;
  ConjuntoZonas zonas;
  std::vector<ObstaculoSector> obstaculos;  // this and the pieces are only there while it has kHayObstaculos
  std::vector<ParticionSector> particiones;
  std::vector<PasoValla> vallas;  // that are climbed from it
  Bicho* transfer = nullptr;      // the door that stands in it, kept by RegistroTransfers
  int16_t ocupantes = 0;          // entities that stand in it
  int16_t minas = 0;              // live ones
  uint8_t corriente = 0;          // direction in the low 6 bits, strength in the high 2
  TipoSuelo suelo = TipoSuelo::Tierra;
  Terreno terreno = Terreno::Tierra;
};

// The sectors that a walk or a body may be in.
using FiltroSector = std::function<bool(const Sector&)>;
bool FiltroSueloFirme(const Sector& sector);
bool FiltroAgua(const Sector& sector);

// The flag of a data key such as "SOLOAGACHADO", in any letter case.
std::optional<uint32_t> OpcionSectorPorNombre(std::string_view clave);
