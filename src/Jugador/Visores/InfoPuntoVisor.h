// What lies under the pointer in a viewer, and who acts upon it.
#pragma once

#include <array>
#include <vector>

#include "Base/utils/ListaCircular.h"
#include "Medios/EngineGrafico/ProyeccionVista.h"
#include "Medios/Input/EventoInput.h"
#include "Mundo/Suelo/PosicionMundo.h"

class Area;
class Bicho;
struct BordeSector;

struct InfoPuntoVisor {
  Punto2 enImagen;  // the pointer, in points of the scenario's picture
  ProyeccionVista proyeccion;
  PosicionMundo lugar;           // without a sector past the end of the ground
  PosicionMundo fin;             // from far past it: where it ends
  BordeSector* borde = nullptr;  // the ledge that is pointed at
  float altura = 0;              // the height of the point on the ledge
  Ref<Bicho> bicho;
  std::array<Ref<Bicho>, 2> alLado;  // when that is nobody: who is a few pixels to the left, and to the right
  Ref<Bicho> doble;                  // the entity whose double is pointed at
  Area* zona = nullptr;
  int escenario = -1;  // the scenario that the viewer shows
  int idVisor = -1;
};

// The game's panel: it says what the pointer may find, and gets what the player does in the world.
class ReceptorVisores {
 public:
  virtual ~ReceptorVisores() = default;

  virtual bool Acepta(const Bicho&) const = 0;
  virtual bool Acepta(const Area&) const = 0;
  // Whether the tool in hand is meant for it: under the pointer that comes before what is nearer.
  virtual bool EsObjetivo(Bicho&) const { return false; }
  // Whether the pointer on donde.bicho means this one, which lies under him there.
  virtual bool SenalaDebajo(const InfoPuntoVisor& /*donde*/, Bicho& /*debajo*/) const { return false; }
  virtual int GetCursor() const = 0;
  virtual bool ExplicaElMundo() const = 0;  // whether help texts tell what the pointer rests on

  // Moves and clicks.
  virtual void RatonEnMundo(const EventoInput& evento, const InfoPuntoVisor& donde) = 0;
  virtual void RatonFueraDelMundo() = 0;
  // The player has drawn a rectangle: bichos are his own people in it, with todos everybody in it.
  virtual void Selecciona(const std::vector<Bicho*>& bichos, bool todos) = 0;
};
