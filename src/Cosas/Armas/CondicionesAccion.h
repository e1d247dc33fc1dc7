// Every attack from afar, shot or thrown: when it is possible, and what comes of it.
#pragma once

#include <cstdint>
#include <optional>

#include "Cuerpo/Ruidos/TipoSonido.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/RosterAliados.h"
#include "Mundo/Bicho/TipoRuido.h"

class DummyBicho;
enum class TipoBicho : int32_t;
enum class EfectoExplosion : int32_t;
enum class TipoExplosion : int32_t;

enum class Ataque : int32_t {
#define ACCION(nombre, ...) nombre,
#include "Cosas/Armas/CondicionesAccion.inc"
#undef ACCION
};

enum class TipoAlcance : int32_t {
  Arpon,
  Pistola,
  Metralleta,
  Bazooka,
  RifleMira,
  Rifle,
  Granada,
  Tabaco,
  Tanque,
  CanionEstatico,
  CanionLigero,
  CanionAntiaereo,
  CanionMetralleta,
  MetralletaPatrullera,
  AmetralladoraAntiaerea,
  Cuchillo,
  Objeto,
};

struct CondicionAccion {
  enum Opcion : uint32_t {
    // What is tested.
    kDistanciaAlComprobar = 0x1,
    kDistanciaAlEjecutar = 0x2,
    kDistancia = kDistanciaAlComprobar | kDistanciaAlEjecutar,
    kDistancia3D = 0x4,  // the distance counts heights, too, and a shot carries further downhill
    kALaVista = 0x8,
    kPorSectores = 0x10,  // thrown: it only needs open sky on its way
    kElevaDestino = 0x20,
    kArcoVentana = 0x40,
    kArcoVehiculo = 0x80,
    kSinPruebas = 0x100,
    // Between whom the attack goes, and what it does.
    kBuscaBichoEnPunto = 0x200,
    kDesdeVentana = 0x400,
    kADummy = 0x800,
    kFogueo = 0x1000,
    kCreaProyectil = 0x2000,  // makes a bullet when it is aimed at nobody
    kOpcionProyectil = 0x4000,
  };
  constexpr bool Es(uint32_t alguna) const { return (opciones & alguna) != 0; }

  TipoAlcance tipoAlcance;
  TipoImpacto tipoImpacto;
  uint32_t opciones;
  float distanciaMinima = 0;
  float avanceOrigen = 0;  // the length of the barrel
  TipoSonido sonidoOrigen = TipoSonido::Ninguno;
  TipoRuido ruidoOrigen = TipoRuido::Ninguno;
  TipoSonido sonidoDestino = TipoSonido::Ninguno;
  TipoRuido ruidoDestino = TipoRuido::Ninguno;
  std::optional<TipoExplosion> tipoExplosion = {};
  std::optional<EfectoExplosion> efectoSuelo = {};
};

const CondicionAccion& GetCondicionAccion(Ataque ataque);
float GetAlcance(TipoAlcance tipo, Rol rol);  // at the current difficulty

// One attack, about to be tested or carried out. It is good until the tick ends.
struct SituacionAccion {
  const CondicionAccion& fila;
  Bicho* actor = nullptr;  // null: it goes off by itself
  Bicho* objetivo = nullptr;
  PosicionMundo origen = {}, destino = {};  // at head height where somebody stands there
};
// Given the plain attack, they take the one that fits. That of somebody who leans out of a window leaves from
// its other side; that of somebody who holds a rifle's sight in one hits whatever lies behind it.
SituacionAccion RellenaCondicion(Ataque ataque, Bicho& actor, Bicho& objetivo);
SituacionAccion RellenaCondicion(Ataque aBicho, Bicho& actor, const DummyBicho& doble);
SituacionAccion RellenaCondicion(Ataque ataque, Bicho& actor, const Vector3& punto);  // of EscenarioDeTiro
int32_t EscenarioDeTiro(const Bicho& actor);

// By which he tosses that kind of thing: whoever leans out of a door lets tobacco fall on his own side of it,
// and the rest beyond.
Ataque AtaqueAlTirar(const Bicho& actor, TipoBicho objeto);

enum class Prueba { AlComprobar, AlEjecutar, SinDistancia };
bool PruebaCondicion(const SituacionAccion& s, Prueba prueba = Prueba::AlComprobar, float factorAlcance = 1);

inline bool CompruebaAccion(Ataque ataque, Bicho& actor, Bicho& objetivo) {
  return PruebaCondicion(RellenaCondicion(ataque, actor, objetivo));
}
inline bool CompruebaAccionDestino(Ataque aBicho, Bicho& actor, const DummyBicho& doble) {
  return PruebaCondicion(RellenaCondicion(aBicho, actor, doble));
}
inline bool CompruebaAccionPos(Ataque ataque, Bicho& actor, const Vector3& punto) {
  return PruebaCondicion(RellenaCondicion(ataque, actor, punto));
}
