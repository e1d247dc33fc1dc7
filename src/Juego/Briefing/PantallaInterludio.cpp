/*
 * Shows an interlude over the game's windows and returns to the game when it ends, when there is
 * none, or on Esc. Outside network play this screen itself keeps the game ticking.
 */
#include "Juego/Briefing/PantallaInterludio.h"

#include "Aplicacion/GestorAplicacion.h"
#include "Juego/Ordenes/ControlPersonajes.h"
#include "Juego/Partida/Partida.h"
#include "Juego/Partida/VentanasPartida.h"
#include "Juego/Ruidos/GestorSndFis.h"

void PantallaInterludio::Entra() { mundo->Sonidos().ReanudaTodo(); }

void PantallaInterludio::Actualiza() {
  // In network play the game is not advanced from here.
  if (!controlPersonajes->enRed) partida->Actualiza(true);
  if (!interludio || interludio->Actualiza()) gestorAplicacion->PideJuego();
}

void PantallaInterludio::Pinta(const AreaDibujo& area) {
  partida->GetVentanas()->Pinta(area);
  if (interludio) interludio->Pinta(area);
}

void PantallaInterludio::RecibeEvento(const EventoInput& evento) {
  if (evento.tipo == TipoInput::TeclaPulsada && evento.codigo == tecla::kEsc) gestorAplicacion->PideJuego();
}
