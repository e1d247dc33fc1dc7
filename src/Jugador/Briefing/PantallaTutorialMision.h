// The screen on which a tutorial runs: by turns the game's own, that of the backpacks, and a briefing's.
// The tutorial is the running mission's, and waits while another screen lies over that.
#pragma once

#include "Jugador/Aplicacion/PantallaJuego.h"
#include "Jugador/Interfaz/PantallaInventario.h"

struct Leccion;

class PantallaTutorialMision final : public Pantalla {
 public:
  void Entra() override;
  void Sale() override;
  void Actualiza() override;
  void Pinta(const AreaDibujo& area) override;
  bool AvisosArriba() const override { return EnMochila(); }
  int GetCursor() const override { return jugadorControla && !EnMochila() ? juego.GetCursor() : 0; }
  void RecibeEvento(const EventoInput& evento) override;
  void EventoScript(std::string_view mensaje) override;
  void EventoScriptNumero(EventoMision evento) override;
  void PunteroFuera() override { juego.PunteroFuera(); }
  bool PerdidaCaptura() override { return juego.PerdidaCaptura(); }

 private:
  static Leccion& Suya();
  void PonControl(bool si);
  void AbreMochila();
  void CierraMochila();
  bool EnMochila() const { return mochila.Ventana() != nullptr; }  // the tutorial waits

  PantallaJuego juego;
  PantallaInventario mochila{[this] { CierraMochila(); }};
  bool jugadorControla = false;
};
