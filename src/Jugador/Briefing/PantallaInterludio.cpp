#include "Jugador/Briefing/PantallaInterludio.h"

#include "Cuerpo/Ruidos/GestorSndFis.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Mundo/Ordenes/ControlPersonajes.h"

void PantallaInterludio::Entra() { mundo->Sonidos().ReanudaTodo(); }

void PantallaInterludio::Actualiza() {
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
