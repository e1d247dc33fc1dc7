#include "Jugador/Red/PantallaJuegoRed.h"

#include <algorithm>

#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Aplicacion/OrdenesTeclado.h"
#include "Jugador/Interfaz/InterfazJuego.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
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

// In a pause nobody is commanded.
void PantallaJuegoRed::RecibeEvento(const EventoInput& evento) {
  const std::span<const OrdenJuego> ordenes = gestorAplicacion->Mapeador().Traduce(evento);
  if (AtiendeMandosDeRed(ordenes)) return;
  const bool suelta = evento.tipo == TipoInput::IzquierdoSoltado || evento.tipo == TipoInput::DerechoSoltado;
  if (!partidaRed->EnPausa() || suelta)  // or the button would seem held afterwards
    return PantallaJuego::RecibeEvento(evento);
  if (std::ranges::count(ordenes, OrdenJuego::IR_A_MENU)) return gestorAplicacion->PideMenuEnJuego();
  if (!OrdenesSobreMision(evento)) partida->GetVentanas()->Interfaz().RecibeEnPausa(evento);
}
