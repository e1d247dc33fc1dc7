// Hands what a mission has to tell the player on to the screens.
#include <utility>

#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Mundo/Bicho/Avisos/Jugador.h"
#include "Mundo/Bicho/Avisos/Pantalla.h"

void AvisaPantalla(std::string_view mensaje) {
  if (gestorAplicacion) gestorAplicacion->EventoScript(mensaje);
}

void AvisaPantallaEvento(EventoMision evento) {
  if (gestorAplicacion) gestorAplicacion->EventoScriptNumero(evento);
}

void AvisaBriefings(EventoMision evento) {
  if (partida && partida->GetVentanas()) partida->GetVentanas()->briefings.AlEvento(evento);
}

void AvisaJugador(std::string texto) {
  if (gestorAplicacion) gestorAplicacion->Avisa(std::move(texto));
}

bool HayBriefing() {
  const TipoPantalla actual = gestorAplicacion ? gestorAplicacion->GetTipoPantalla() : TipoPantalla::Ninguna;
  return actual == TipoPantalla::Briefing || actual == TipoPantalla::BriefingRed;
}
