// A part of the scenery that the player's tools find under the pointer and act upon: a wall, a fence, a
// facade.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "Mundo/Suelo/PosicionMundo.h"

class FlujoMemoria;
class Volumen;
struct ProyeccionVista;

class Area {
 public:
  enum Tipo : int32_t {
    kNinguno,
    kMuroEscalable,
    kMuroEncaramable,
    kValla,
    kFachada,
    kParedGolpeable,
    kLinea
  };
  enum Opcion : uint32_t {
    kSaltable = 0x100,
    kEncaramable = 0x200,
    kTrepable = 0x40000,
    kGolpeable = 0x100000
  };

  Area();
  virtual ~Area();

  void Inicia(int32_t escenario);
  void Libera();
  virtual void Serializa(FlujoMemoria& flujo);

  // A point of the screen is on it, and no scenery hides it.
  virtual bool ContienePuntoEnVista(const ProyeccionVista& vista, PuntoEntero2 punto) const;
  // Where in the world a point of the screen on it is; for most kinds of area their middle, without a sector.
  virtual std::optional<PosicionMundo> PuntoEnZona(Punto2 pantalla, const ProyeccionVista& vista) const;
  std::string TextoDescripcion() const;  // what the player is told it is; may be empty

  Nombre32 nombre;
  int32_t escenario = 0;
  int32_t tipo = 0;
  uint32_t opciones = 0;
  std::unique_ptr<Volumen> volumen;  // its outline and hit test in a view; may be absent

 protected:
  void Inicia(int32_t escenario, std::unique_ptr<Volumen> suyo);

  bool valida = false;
};
