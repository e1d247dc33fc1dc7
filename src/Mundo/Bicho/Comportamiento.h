// What an entity does: the base of all behaviours, which tell a soldier from a door and a door from a bottle.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "Mundo/Bicho/Mensaje.h"

class AspectoGrafico;
class Bicho;
class ElementoNotacion;
class FlujoMemoria;

// The entity drives it: read and bound while the mission loads, started once the world is complete, then
// ticked and sent messages. From a saved game it comes back through Serializa and RestaurarTrasCarga instead.
class Comportamiento {
 public:
  virtual ~Comportamiento() = default;

  // Reads afresh: whatever an earlier reading built is released first, and the owner is forgotten. A subclass
  // calls this one before it reads its own keys.
  virtual bool LeerDefinicion(const ElementoNotacion& definicion);
  void Activar();  // for behaviours made by code

  // Releases what the reading built; answers whether there was anything. A subclass that holds more than its
  // members release by themselves also does so in its own destructor.
  virtual bool Desactivar();

  // Binds the behaviour to the entity: gives the entity its kind and data, and registers what the world must
  // know. Refuses a second owner. QuitarDueno takes all of that back, the data last, before the entity lets
  // go of its parts.
  virtual bool AsignarDueno(Bicho& bicho);
  virtual void QuitarDueno() { dueno = nullptr; }

  virtual void IniciarEnMundo() {}
  virtual void RestaurarTrasCarga() {}
  virtual void Actualizar() {}  // once a tick
  virtual void ProcesarMensaje(CodigoMensaje, ParametroMensaje) {}

  virtual void Teletransportado() {}
  virtual void Trasladado() {}  // by the mission: whatever it was doing where it was is over
  virtual void ObjetoAnadido(int32_t /*carga*/) {}  // something has joined the objects that the owner carries
  virtual void ObjetoQuitado(int32_t /*carga*/) {}
  virtual void Retirar() {}  // a creature has picked the owner up

  // What the interface shows of the owner; without an answer it uses the texts of the owner itself.
  virtual std::optional<std::string> NombreArmaVisible() const { return {}; }  // a node of its model
  virtual std::optional<std::string> TextoInfo() const { return {}; }
  virtual std::string NombreTipo() const { return {}; }  // its picture in a backpack
  virtual std::optional<std::string> TextoContador() const { return {}; }

  // What glows when the owner is outlined, beside his own model, such as the leaves of a door.
  virtual std::vector<AspectoGrafico*> Siluetas() { return {}; }

  // A subclass saves its own fields behind these, and only when Inicializado().
  virtual void Serializa(FlujoMemoria& flujo);
  void RecuperaDueno(Bicho& bicho) { dueno = &bicho; }  // from a saved game, without being bound anew

  Bicho* Dueno() const { return dueno; }
  bool Inicializado() const { return inicializado; }

 protected:
  Bicho* dueno = nullptr;  // owns this behaviour
  bool inicializado = false;
};
