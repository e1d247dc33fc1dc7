// One upright face of a building that can be climbed: its outline, its neighbours and what stands on its top.
#pragma once

#include <array>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "Mundo/Geometria/FachadaMap.h"

class Cable;
class DatosFachada;
struct ProyeccionVista;

struct ElementoFachada {
  enum Tipo : int32_t { kValla = 1, kCanalon, kSalida };
  int32_t arista = 0;  // which edge of the facade's top the element stands on
  Tipo tipo = kSalida;
  Ref<Bicho> valla = {};
  Cable* canalon = nullptr;
};

// The upright edge that a facade shares with another one.
struct ConexionFachada {
  int32_t id = -1;
  DatosFachada* vecina = nullptr;  // null when there is none of that id
  // The same edge from there; without it, what follows arriba is unset.
  const ConexionFachada* pareja = nullptr;
  Vector3 abajo = {}, arriba = {};
  Punto2 desplazamiento = {};  // from places on the neighbour's face to places on this one
  bool convexa = false;
  Angulo esquina = 0;  // the angle between the two faces; half a turn when they are in line
};

class DatosFachada {
 public:
  enum Opcion : uint32_t { kBaseInaccesible = 0x1, kEscalable = 0x2, kCrampeable = 0x4, kEnJuego = 0x10000 };
  enum Lado { kIzquierda, kDerecha };

  bool Carga(const ElementoNotacion& definicion);  // after the entities; false, and reported
  void Serializa(FlujoMemoria& flujo);

  // --- Its shape ---
  std::span<const Vector3> Puntos() const { return puntos; }  // base left, base right, the top from the right
  Vector3 VectorBase() const { return puntos[1] - puntos[0]; }
  Punto2 Frente() const;  // the unit vector away from the wall
  Angulo Rumbo() const;   // the heading of whoever clings to the facade
  Vector3 Centro() const;
  // The floor under a point, or at most so far above it; no sector when there is none.
  PosicionMundo SueloBajo(const Vector3& p, float margen) const;
  const FachadaMap& Mapa() const { return mapa; }
  std::span<const ConexionFachada> Conexiones(Lado lado) const { return conexiones[lado]; }
  const ConexionFachada* ConexionCon(const DatosFachada& otra) const;
  bool EsVecinaDerecha(const DatosFachada& otra) const;
  std::span<const ElementoFachada> Elementos() const { return elementos; }
  const ElementoFachada* ElementoEnArista(int arista) const;  // of several, the last
  const ElementoFachada* ElementoDeObjeto(const Bicho& valla) const;

  // --- Who is on it. Not saved: they say so again. ---
  void AnadeBicho(Bicho& bicho) { bichos.emplace_back(&bicho); }
  void QuitaBicho(const Bicho& bicho);
  std::span<const Ref<Bicho>> Bichos() const { return bichos; }

  // --- Moving on it; the points given back are those of the climber, in front of the wall ---
  Vector3 EvitaTramosBloqueados(const Vector3& p, bool delante) const;  // along the base, out of doorways
  std::optional<Vector3> RodeaObstaculos(const Vector3& p, const Vector3& q) const;
  Vector3 SubeAlBorde(const Bicho& bicho) const;

  struct Lateral {
    Vector3 punto;
    DatosFachada* vecina = nullptr;  // the neighbour on which the way goes on
    bool dobla = false;              // around a corner, to enVecina
    Vector3 enVecina = {};
    bool detras = false;  // he is past the point where he would turn
  };
  Lateral AvanzaLateral(const Vector3& p, Lado hacia) const;

  // At the top he stays as far below what stands there as he needs to get over it.
  struct Destino {
    Vector3 punto;
    const ElementoFachada* elemento = nullptr;
    bool libre = false;  // no rectangle is in the way
  };
  std::optional<Destino> AvanzaVertical(const Bicho& bicho, const Vector3& p, bool arriba) const;
  Destino AjustaPunto(const Bicho& bicho, const Vector3& p, bool baja) const;

  // The element on the top where a line on the ground crosses it or, with elMasCercano, the nearest end of
  // one.
  enum class SinElemento { Nada, PuntaCercana, PuntaDeSalida };  // the last: of a way out only its end counts
  std::optional<Destino> ElementoEnRecta(Punto2 p, Punto2 direccion, SinElemento alternativa) const;
  std::optional<Destino> ElementoFrente(Punto2 p) const {
    return ElementoEnRecta(p, Frente(), SinElemento::PuntaCercana);
  }

  // --- Under the pointer ---
  struct Visto {
    Vector3 punto;  // on the wall's plane; beyond its sides, that end of the base
    float t;        // along the base
  };
  // None when it is seen from the side.
  std::optional<Visto> PuntoBajoCursor(Punto2 pantalla, const ProyeccionVista& vista) const;
  std::optional<Destino> ElementoBajoCursor(Punto2 pantalla, const ProyeccionVista& vista,
                                            bool elMasCercano) const;
  std::optional<Vector3> PuntoSobreBordeBajoCursor(Punto2 pantalla, const ProyeccionVista& vista) const;

  int32_t id = -1;
  int32_t grupo = -1;  // the same for all that can be reached from each other
  int32_t escenario = 0;
  uint32_t opciones = 0;
  bool zonaCrece = false;  // it is found well above its top too
  bool pequena = false;

 private:
  friend class BancoFachadas;
  struct Pendiente {
    size_t rectangulo;
    Nombre32 token;
  };

  const char* LeeElementos(const ElementoNotacion* lista);
  bool LeeRectangulo(const ElementoNotacion& definicion);
  const ElementoFachada* ElementoEnEsquina(const Vector3& p) const;
  const ElementoFachada* PrimerElemento(int arista) const;
  void CompletaConexiones();
  void CalculaEsquinas();

  std::vector<Vector3> puntos;
  std::array<std::vector<ConexionFachada>, 2> conexiones;
  std::vector<ElementoFachada> elementos;
  FachadaMap mapa;
  std::vector<Ref<Bicho>> bichos;
  std::vector<Pendiente> pendientes;  // entities of rectangles, until all are there
};

// All of the world. They stay where they are as long as it lives.
class BancoFachadas {
 public:
  bool Lee(const ElementoNotacion& lista);  // also gives the world an area for each
  void IniciaEnMundo();
  void Serializa(FlujoMemoria& flujo);

  std::span<const std::unique_ptr<DatosFachada>> Fachadas() const { return fachadas; }
  DatosFachada* BuscaFachadaPorId(int32_t id) const;
  DatosFachada* FachadaDe(const Bicho& bicho) const;  // on whose top a fence stands, or in which a window is

 private:
  void Enlaza();

  std::vector<std::unique_ptr<DatosFachada>> fachadas;
};

void SerializaRef(FlujoMemoria& flujo, DatosFachada*& fachada);
void Serializa(FlujoMemoria& flujo, std::optional<ElementoFachada>& elemento);
