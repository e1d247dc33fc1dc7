#include "Jugador/Briefing/PantallaInterludio.h"

#include "Cuerpo/Ruidos/GestorSndFis.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/Input/TeclaDeMando.h"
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
  const EventoInput e = ComoTecla(evento);
  if (e.tipo == TipoInput::TeclaPulsada && e.codigo == tecla::kEsc) gestorAplicacion->PideJuego();
}
