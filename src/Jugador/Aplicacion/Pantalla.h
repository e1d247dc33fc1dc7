// A full-window screen: the game, a menu, a briefing. Exactly one is current; the application manager keeps
// them all.
#pragma once

#include <string_view>

#include "Medios/Input/EventoInput.h"
#include "Mundo/Bicho/EventosMision.h"

class AreaDibujo;

// The numbers are fixed data.
enum class TipoPantalla {
  Ninguna,
  Juego,
  JuegoRed,
  Menus,
  MenuEnJuego,
  MenuEnJuegoRed,
  Prueba,
  Inventario,
  InventarioRed,
  Resultado,
  Briefing,
  BriefingRed,
  TutorialMision,
  Pausa,
  Interludio,
  Libreta,
  LibretaRed,
  Ayuda,
  Imagen,
  Coleccionario
};
constexpr int kNumPantallas = 20;

// What a screen loads on Entra it frees on Sale.
class Pantalla {
 public:
  virtual ~Pantalla() = default;

  virtual void Entra() {}
  virtual void Sale() {}
  virtual void Actualiza() = 0;
  virtual void Pinta(const AreaDibujo& area) = 0;
  virtual int GetCursor() const { return 0; }
  // Notices wait, since they would hide the screen's title.
  virtual bool AplazaAvisos() const { return false; }
  virtual bool AvisosArriba() const { return false; }  // or stand above that
  virtual bool TomaTexto() const { return false; }     // the player can write here now

  virtual void RecibeEvento(const EventoInput& evento) = 0;
  // What the mission tells a story that is playing: a message, and an event.
  virtual void EventoScript(std::string_view /*mensaje*/) {}
  virtual void EventoScriptNumero(EventoMision /*evento*/) {}
  virtual void PunteroFuera() {}
  virtual bool PerdidaCaptura() { return false; }
};
