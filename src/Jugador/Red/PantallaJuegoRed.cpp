#include "Jugador/Red/PantallaJuegoRed.h"

#include <algorithm>

#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Red/PartidaRed.h"
#include "Medios/Input/MapeadorInput.h"

// Keys that are held to write command nothing.
void PantallaJuegoRed::Actualiza() {
  PantallaJuego::Actualiza();
  if (partidaRed->Chat().Abierto()) gestorAplicacion->Mapeador().PonEstado({});
}

bool AtiendeMandosDeRed(std::span<const OrdenJuego> ordenes) {
  for (const OrdenJuego orden : ordenes) {
    if (orden != OrdenJuego::PAUSA && orden != OrdenJuego::TECLEAR_CHAT) continue;
    if (orden == OrdenJuego::PAUSA)
      partidaRed->Pide(PartidaRed::kPausar);
    else
      partidaRed->AbreChat();
    return true;
  }
  return false;
}

// In a pause nothing is ordered, but the player can still write, or leave by the menu.
void PantallaJuegoRed::RecibeEvento(const EventoInput& evento) {
  const bool enPausa = partidaRed->GetEstadoJuego() == PartidaRed::EstadoJuego::JUEGO_PAUSADO;
  const std::span<const OrdenJuego> ordenes = gestorAplicacion->Mapeador().Traduce(evento);
  if (AtiendeMandosDeRed(ordenes)) return;
  const bool suelta = evento.tipo == TipoInput::IzquierdoSoltado || evento.tipo == TipoInput::DerechoSoltado;
  if (!enPausa || suelta) return PantallaJuego::RecibeEvento(evento);  // or it would seem held afterwards
  if (std::ranges::count(ordenes, OrdenJuego::IR_A_MENU)) gestorAplicacion->PideMenuEnJuego();
}
