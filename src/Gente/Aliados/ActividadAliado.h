// One thing that a scripted ally does: running his script, keeping guard, fighting, lying tied up, fleeing.
#pragma once

#include <memory>

#include "Gente/Aliados/ElectorObjetivo.h"
#include "Mundo/Bicho/Mensaje.h"
#include "Mundo/Bicho/NombresAnimacion.h"
#include "Mundo/Ordenes/Orden.h"

class ComporAliadoScript;
class Disparador;
class GestorMovimiento;
class Vigilador;

enum class IdActividadAliado : int32_t {
  Ninguna,  // until his first tick
  Script,
  Obedecer,  // carries out the player's orders
  Muerto,
  Atontado,
  HuidaVehiculo,
  Guardia,
  Apostado,
  EnVentana,
  Combate,
  DisparoOrdenado,
  HaciaAtacante,
  MirarAlrededor,
  Moribundo,
  Curandose,
  Preso,
  Huida,
  Disfraz,
};

// What an activity is started on: the order that asked for it, or what he has noticed.
struct Encargo {
  Orden orden = {};
  ObjetivoAliado objetivo = {};
};

// An activity ends when the ally starts another one, which may be in the middle of a call of its own: it is
// kept until the end of the tick, but must leave him alone from then on.
class ActividadAliado {
 public:
  explicit ActividadAliado(ComporAliadoScript& aliado);
  virtual ~ActividadAliado() = default;
  static std::unique_ptr<ActividadAliado> Crea(IdActividadAliado id, ComporAliadoScript& aliado);

  virtual void Empieza() {}
  virtual void Actualiza() {}  // once a tick
  virtual void Termina() {}
  virtual bool ProcesarOrden(const Orden&) { return false; }  // true: the activity has dealt with the order
  virtual void ProcesarMensaje(CodigoMensaje) {}
  virtual void Serializa(FlujoMemoria& flujo);  // a subclass saves its own fields behind these

  Encargo encargo;

 protected:
  ObjetivoAliado Amenaza() const;  // nothing unless he may attack
  bool Responde();                 // turns on a threat; false when there is none
  bool SeAgota() { return cuenta <= 0 || --cuenta == 0; }
  void Entra(int32_t nuevo, int32_t ticks = 0) { paso = nuevo, cuenta = ticks; }
  // The step nuevo lasts as long as the animation.
  void Reproduce(int32_t nuevo, IdAnimacion id, int32_t ticksDeMas = 0);

  ComporAliadoScript& aliado;
  Bicho& dueno;
  GestorMovimiento& movimiento;
  Vigilador& vigilador;
  Disparador& disparador;
  int32_t paso = 0, cuenta = 0;
};

// Defined, for each id, beside the class that it makes.
template <IdActividadAliado>
std::unique_ptr<ActividadAliado> CreaActividadAliado(ComporAliadoScript& aliado);

#define ACTIVIDAD_ALIADO(id)                                                                                 \
  template <>                                                                                                \
  std::unique_ptr<ActividadAliado> CreaActividadAliado<IdActividadAliado::id>(ComporAliadoScript & aliado) { \
    return std::make_unique<id>(aliado);                                                                     \
  }
