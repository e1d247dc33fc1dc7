// Holds one tree of windows and takes input to them: who has the mouse, who has the keyboard, whose help text
// shows.
#pragma once

#include <string>

#include "Medios/Ventanas/V_Ventana.h"

class Fuente;

// Takes all mouse events of a tree while it is active: message boxes, and the notebook's questions.
class ManejadorEventos {
 public:
  virtual ~ManejadorEventos() = default;
  virtual void ProcesaRaton(V_Ventana* bajoPuntero, const EventoInput& evento) = 0;
  virtual bool ProcesaTecla(const EventoInput&) { return false; }
  virtual void Pinta(const AreaDibujo&) {}
  virtual int GetCursor() const { return 0; }
  virtual bool AyudaInmediata() const { return false; }  // help texts come at the next update
};

class PantallaVentanas {
 public:
  ~PantallaVentanas() { LiberaCaptura(); }

  void SetRaiz(V_Ventana* nueva);  // not owned; capture, focus and help text of the old one are dropped
  V_Ventana* Raiz() const { return raiz; }

  void Actualiza();
  void Pinta(const AreaDibujo& area);

  void ProcesaRaton(const EventoInput& evento);
  bool ProcesaTecla(const EventoInput& evento);  // handler, focus window, root; whether one took it
  bool ProcesaMando(const EventoInput& evento);
  void ApuntaA(PuntoEntero2 p);  // as when the pointer moves there, but no window is told of an event
  void PunteroFuera();
  bool AvisaPerdidaCaptura();

  // Windows moved, came or went: finds the one under the pointer again.
  void RevisaRaton();

  void Captura(V_Ventana& ventana);  // it gets the mouse also outside of the program's window
  void LiberaCaptura();
  V_Ventana* Capturada() const { return captura; }

  void SetManejador(ManejadorEventos* m) { manejador = m; }  // null: none
  ManejadorEventos* Manejador() const { return manejador; }

  int GetCursor() const;
  V_Ventana* VentanaDelCursor() const;  // the one with the mouse, else the deepest one under the pointer

  // Help texts appear after the pointer rested for 20 frames and stay 5 frames after it left.
  const std::string& TextoAyuda() const { return ayuda; }
  void OlvidaAyuda();
  // Without siempre they are only drawn for a handler that asks for them.
  void PonFuenteAyuda(const Fuente* f, bool siempre = true) {
    fuente = f;
    ayudaSiempre = siempre;
  }

 private:
  V_Ventana* MasHonda(int x, int y) const;
  void PonBajoPuntero(V_Ventana* ventana);
  EventoInput Para(const V_Ventana& ventana, const EventoInput& evento) const;

  Ref<V_Ventana> raiz, captura, bajoPuntero;
  ManejadorEventos* manejador = nullptr;
  const Fuente* fuente = nullptr;
  std::string ayuda;
  PuntoEntero2 puntero;
  bool dentro = false, conRaton = false, ayudaSiempre = true;
  int framesQuieto = 0, vidaAyuda = 0;
};
