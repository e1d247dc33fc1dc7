// Draws places and bodies of the world over a viewer's picture, for the developers' views.
#pragma once

#include <optional>
#include <span>
#include <string_view>

#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/TrazaContorno.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Programa/Trazas/MemoriaTrazas.h"

class Bicho;
class Escenario;
class RecolectorTraza;
class VentanaVisor;
struct Sector;

namespace color {
constexpr uint16_t kBlanco = Color565(255, 255, 255), kRojo = Color565(255, 0, 0),
                   kVerde = Color565(0, 255, 0), kAzul = Color565(0, 0, 255),
                   kAmarillo = Color565(255, 255, 0), kMagenta = Color565(255, 0, 255),
                   kCian = Color565(0, 255, 255);
}

// What one view gets to paint with. Only what lies in the scenario that the viewer shows is for it.
struct PincelTraza : TrazaContorno {
  PincelTraza(const AreaDibujo& area, VentanaVisor& visor, Escenario& escenario, MemoriaTrazas& memoria,
              RecolectorTraza& solidos);

  VentanaVisor& visor;
  Escenario& escenario;
  MemoriaTrazas& memoria;
  RecolectorTraza& solidos;  // painted after all views
  int vista = 0;             // which of the views is being painted

  static constexpr int kJuntoACaras = 70;  // where a page of text begins: the squad's faces lie beside it

  bool Opcion(int bit) const { return memoria.opcionesVista[static_cast<size_t>(vista)] >> bit & 1; }
  bool TomaOpcion(int bit) const;  // the same for a bit that is a command: it is off again then

  // --- What is to be seen ---
  bool Muestra(const Bicho& bicho) const;                // it is here, and nobody carries it
  bool Cabe(const Vector3& p, float radio = 100) const;  // something so large, there, touches the area
  bool Cabe(const Sector& sector) const;

  // --- Places ---
  void Segmento(const Vector3& a, const Vector3& b, uint16_t color) const { Linea(En(a), En(b), color); }
  void Lazo(std::span<const Vector3> puntos, uint16_t color) const;  // closed
  // Convex; what is there shines through.
  void Relleno(std::span<const Vector3> puntos, uint16_t color) const;
  void Texto(const Vector3& p, uint16_t color, std::string_view texto, PuntoEntero2 mas = {}) const;
  void Cruz(const Vector3& p, uint16_t color, float brazo = 5) const;  // slanted, in pixels
  void Mas(const Vector3& p, uint16_t color) const;                    // upright
  // With a line up to a height of 100.
  void Marca(const Vector3& p, uint16_t color, std::optional<uint16_t> colorLinea = {}) const;
  void Flecha(const Vector3& desde, const Vector3& hasta, uint16_t color) const;
  void Circulo(const Vector3& centro, float radio, uint16_t color) const;  // on the ground
  void Rumbo(const Vector3& desde, Angulo angulo, float largo, uint16_t color) const {
    Segmento(desde, Hacia(desde, angulo, largo), color);
  }
  static Vector3 Hacia(const Vector3& p, Angulo angulo, float largo);  // the point so far away, as high

  // --- Points of the picture ---
  void LazoEnImagen(std::span<const Punto2> puntos, uint16_t color) const;
  void CirculoEnImagen(Punto2 centro, float radio, uint16_t color, int lados = 20) const;

  // --- Bodies. Null draws nothing. ---
  void CilindroConRumbo(const Vector3& centro, Angulo angulo, float radio, float altura,
                        uint16_t color) const;
  void Forma(const FormaSimple* forma, const Colocacion& donde, uint16_t color,
             std::optional<uint16_t> colorTope = {}) const;
};

// Polygons fill only when they run counter-clockwise as seen on the screen.
void RellenaPorLosDosLados(const AreaDibujo& area, std::span<Punto2> esquinas, uint16_t color,
                           ModoMezcla modo);
