// The orders of member scripts that take time and that soldiers, allies and the player's characters all carry
// out alike: waiting, walking, turning, posing, firing.
#pragma once

#include <functional>
#include <memory>

#include "Gente/Criaturas/GestorMovimiento.h"
#include "Mision/Guiones/ScriptEnCurso.h"

class Disparador;
class GeneradorAleatorio;
class TemporizadorEventoAnimacion;
class Vigilador;

// The parts of the behaviour that owns the task. Orders that need one that it lacks are done at once.
struct ActorScript {
  Bicho& bicho;
  GestorMovimiento& movimiento;
  TemporizadorEventoAnimacion& animacion;
  std::function<Marcha(const ScriptEnCurso::Movimiento&)> marcha;  // how it goes when told so
  Vigilador* vigilador = nullptr;
  Disparador* disparador = nullptr;
  GeneradorAleatorio* azar = nullptr;
  bool delJugador = false;  // he walks to a position that he is to take, and no wait of his is endless
};

class TareaScript {
 public:
  enum class Estado : int32_t {
    EnCurso,
    Hecha,
    Fallida,    // it has set off, but not got there
    Rechazada,  // there is no way to that point
  };

  virtual ~TareaScript() = default;

  // Begins the order that the script stands at; null for one that is none of these.
  static std::unique_ptr<TareaScript> Empieza(const ScriptEnCurso& script, const ActorScript& actor);
  // Back to where an interrupted script is to be taken up.
  static std::unique_ptr<TareaScript> Regresa(const ScriptEnCurso& script, const ActorScript& actor);
  static void Serializa(FlujoMemoria& flujo, std::unique_ptr<TareaScript>& tarea, const ActorScript& actor);
  static bool Conoce(OrdenScript orden);

  Estado Actualiza();        // once a tick
  virtual void Termina() {}  // it is over, or broken off

  OrdenScript GetOrden() const { return orden; }

 protected:
  explicit TareaScript(const ActorScript& a) : actor(a) {}

  virtual void Inicia(const ScriptEnCurso& script) = 0;
  virtual void Avanza();  // unless overridden, waits for the movement
  virtual void SerializaCampos(FlujoMemoria&) {}

  void Acaba() { estado = Estado::Hecha; }
  bool SeAgota() { return cuenta <= 0 || --cuenta == 0; }

  ActorScript actor;
  OrdenScript orden = OrdenScript::FIN;
  Estado estado = Estado::EnCurso;
  int32_t paso = 0, cuenta = 0;

 private:
  static std::unique_ptr<TareaScript> Crea(OrdenScript orden, const ActorScript& actor);
};

// SE_FANTASMA and NOSEAS_FANTASMA: unseen, unseeing and in none of the world's sets, but still ticked.
class Fantasma {
 public:
  void Pon(Bicho& bicho, bool ahora);
  void Trasladado(Bicho& bicho);  // by the mission: whoever it shows again is none any more
  void Serializa(FlujoMemoria& flujo);

 private:
  bool puesto = false, veia = false, oia = false;
  uint16_t categorias = 0;
};

// Carries out the order at hand if it is one of those that take no time and are the same for everybody:
// TELEPORT, the instant change of posture, the ways of walking and the two above. False for any other.
bool EjecutaOrdenInstantanea(const ScriptEnCurso& script, const ActorScript& actor, Fantasma& fantasma);
void PonVariacionAndar(Bicho& bicho, int32_t variacion);

Actitud ActitudDe(const ActorScript& actor);  // at this moment
