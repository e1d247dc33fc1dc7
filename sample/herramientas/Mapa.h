// A scenario as its map text describes it, from which come both its ground and its pictures.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Mundo/Suelo/Cuadricula.h"
#include "Mundo/Suelo/Sector.h"

class ElementoNotacion;

enum class Material : uint8_t {
  Hierba,
  Tierra,
  Grava,
  Adoquines,
  Baldosas,
  Tablas,
  Piedra,
  Losas,
  Revoco,
  Madera,
  Teja,
  Corteza,
  Hojas,
  Pozo,
  Trigo,
  Arroyo,
};

// What a piece is made of, and how one walks on it.
struct ClasePieza {
  const char* nombre;
  Material material, tapa;  // its sides, and its top or the ground itself
  bool pisable;
  uint8_t terreno;  // what footsteps on it sound like
  TipoSuelo suelo = TipoSuelo::Tierra;
};

struct PiezaMapa {
  const ClasePieza* clase = nullptr;
  Limites caja;
  float altura = 0;       // of its top; 0 for the ground itself
  float base = 0;         // of its underside, if it hangs over the ground
  bool redonda = false;   // stands on the circle inside its box
  float caballete = 0;    // how far a ridge rises above its top
  float copa = 0;         // the radius of a tree's crown
  bool decorado = false;  // only drawn: nobody comes there
  bool cortada = false;   // however low it is, nobody sees over it and no blast passes
  size_t zona = kSinZona;
  std::string grupo = {};  // with which it comes and goes

  static constexpr size_t kSinZona = SIZE_MAX;
};

struct CamaraMapa {
  int ancho = 0, alto = 0;          // of its picture
  Punto2 centro;                    // the place on the ground in the middle
  float giro = 0, inclinacion = 0;  // in degrees
};

// In which its pictures are painted. The suffix tells their camera files apart.
struct LuzMapa {
  const char* nombre;
  const char* final;
  Vector3 sol, cielo;  // what comes from either: red, green and blue
};

struct Mapa {
  explicit Mapa(const ElementoNotacion& fuente);  // throws std::runtime_error with a reason

  std::string nombre;
  std::vector<std::string> zonas;
  std::vector<PiezaMapa> piezas;  // later ones lie on earlier ones
  std::vector<CamaraMapa> camaras;
  std::vector<const LuzMapa*> luces;  // at least one
  bool conMalla;
  Vector3 colorFondo;  // red, green and blue around the mesh
};

// The ".SEC" file: the ground in rectangles, each of one piece.
std::string SueloDeMapa(const Mapa& mapa);
