// Passes what befalls somebody on to this player's dramatic views.
#include "Mundo/Bicho/Avisos/Drama.h"

#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Jugador/Visores/GestorDrama.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Ordenes/ControlPersonajes.h"

namespace {

GestorDrama* GestorPara(const Bicho& personaje) {
  const bool suyo = !controlPersonajes || controlPersonajes->EsMio(personaje);
  return suyo && partida && partida->GetVentanas() ? &partida->GetVentanas()->Drama() : nullptr;
}

}  // namespace

void MuestraDrama(Bicho& personaje, TipoDrama tipo, Bicho& objeto) {
  if (GestorDrama* const gestor = GestorPara(personaje)) gestor->NotificaEvento(personaje, tipo, &objeto);
}

void CancelaDrama(const Bicho& personaje) {
  if (partida && partida->GetVentanas()) partida->GetVentanas()->Drama().CancelaEvento(personaje);
}

void AnunciaDrama(Bicho& personaje, const VistaDramatica& vista, int32_t ticks) {
  if (GestorDrama* const gestor = GestorPara(personaje); gestor && vista.lugar.sector)
    gestor->NotificaEventoPos(personaje, vista, ticks);
}

void AnunciaImpacto(Bicho& personaje) {
  GestorDrama* const gestor = GestorPara(personaje);
  Bicho& visto = personaje.GetTransporte() ? *personaje.GetTransporte() : personaje;
  if (gestor && !gestor->TieneAnuncio(visto) && !partida->GetVentanas()->Visores().SeVe(visto))
    gestor->NotificaEvento(visto, TipoDrama::Personaje, nullptr, kDramaCorto);
}
