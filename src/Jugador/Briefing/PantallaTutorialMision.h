// The screen on which a tutorial runs: by turns the game's own, that of the backpacks, and a briefing's.
// Whatever leaves it ends the tutorial.
#pragma once

#include <memory>

#include "Jugador/Aplicacion/PantallaJuego.h"
#include "Jugador/Briefing/GuionBriefing.h"
#include "Jugador/Briefing/GuionTutorial.h"
#include "Jugador/Interfaz/PantallaInventario.h"

class PantallaTutorialMision final : public Pantalla {
 public:
  bool CargaTutorial(std::string_view nombre);  // it may come up only after this has succeeded

  void Entra() override;
  void Sale() override;
  void Actualiza() override;
  void Pinta(const AreaDibujo& area) override;
  int GetCursor() const override { return jugadorControla && !EnMochila() ? juego.GetCursor() : 0; }
  void RecibeEvento(const EventoInput& evento) override;
  void EventoScript(std::string_view mensaje) override { guion->NotificaMensajeTexto(mensaje); }
  void EventoScriptNumero(uint32_t evento) override { tutorial->NotificaEvento(evento); }
  void PunteroFuera() override { juego.PunteroFuera(); }
  bool PerdidaCaptura() override { return juego.PerdidaCaptura(); }

 private:
  void PonControl(bool si);
  void AbreMochila();
  void CierraMochila();
  bool EnMochila() const { return mochila.Ventana() != nullptr; }  // the tutorial waits

  PantallaJuego juego;
  PantallaInventario mochila{[this] { CierraMochila(); }};
  std::unique_ptr<GuionTutorial> tutorial;
  std::unique_ptr<GuionBriefing> guion;
  bool jugadorControla = false;
};
