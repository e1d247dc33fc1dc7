#include "Aplicacion/PantallaJuegoRed.h"

#include "Aplicacion/GestorAplicacion.h"
#include "Input/MapeadorInput.h"
#include "Red/PartidaRed.h"

// Keys that are held to write command nothing.
void PantallaJuegoRed::Actualiza() {
  PantallaJuego::Actualiza();
  if (partidaRed->Chat().Abierto()) gestorAplicacion->Mapeador().PonEstado({});
}

// In a pause nothing is ordered, but the player can still write, or leave by the menu.
void PantallaJuegoRed::RecibeEvento(const EventoInput& evento) {
  const bool enPausa = partidaRed->GetEstadoJuego() == PartidaRed::EstadoJuego::JUEGO_PAUSADO;
  for (const OrdenJuego orden : gestorAplicacion->Mapeador().Traduce(evento)) {
    if (orden == OrdenJuego::PAUSA) return partidaRed->Pide(PartidaRed::kPausar);
    if (orden == OrdenJuego::TECLEAR_CHAT) return partidaRed->Chat().Abre();
    if (orden == OrdenJuego::IR_A_MENU && enPausa) return gestorAplicacion->PideMenuEnJuego();
  }
  if (!enPausa) PantallaJuego::RecibeEvento(evento);
}
