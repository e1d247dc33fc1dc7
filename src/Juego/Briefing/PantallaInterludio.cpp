#include "Juego/Briefing/PantallaInterludio.h"

#include "Juego/GestorAplicacion.h"
#include "Juego/Partida.h"
#include "Juego/Ruidos/GestorSndFis.h"
#include "Juego/VentanasPartida.h"

void PantallaInterludio::Entra() { mundo->Sonidos().ReanudaTodo(); }

void PantallaInterludio::Actualiza() {
  partida->Actualiza(true);
  if (!interludio || interludio->Actualiza()) gestorAplicacion->PideJuego();
}

void PantallaInterludio::Pinta(const AreaDibujo& area) {
  partida->GetVentanas()->Pinta(area);
  if (interludio) interludio->Pinta(area);
}

void PantallaInterludio::RecibeEvento(const EventoInput& evento) {
  if (evento.tipo == TipoInput::TeclaPulsada && evento.codigo == tecla::kEsc) gestorAplicacion->PideJuego();
}
