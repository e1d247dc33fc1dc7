// Has a player's character carry out a member script, as when it is walked through a scene.
#pragma once

#include "Mision/Guiones/TareaScript.h"

class ComporUsuario;

// Passes over orders that make no sense for one of the squad, and goes on after a walk that fails.
class EjecutorOrdenesMovimiento {
 public:
  // The behaviour owns it, and has its entity.
  EjecutorOrdenesMovimiento(ComporUsuario& compor, GestorMovimiento& movimiento,
                            TemporizadorEventoAnimacion& animacion);

  void Contesta(ParametroMensaje consulta);          // ESTADO_SCRIPT
  void Lanza(PeticionScript& peticion, bool ahora);  // or it begins when next updated
  void Actualiza();                                  // once a tick, while the script has the character
  void Para();                                       // it does nothing more; the script stays where it is
  void Abandona();                                   // the script ends, and if it hid him he is seen again
  void Trasladado() { fantasma.Trasladado(actor.bicho); }
  void Serializa(FlujoMemoria& flujo);

  ScriptEnCurso script;

 private:
  void Empieza();
  void TomaOrden();
  void EjecutaInstantanea();

  ActorScript actor;
  std::unique_ptr<TareaScript> tarea;
  bool hecha = false;  // the order at hand; the next is taken at the next tick
  bool sinControl = false;
  Fantasma fantasma;
};
