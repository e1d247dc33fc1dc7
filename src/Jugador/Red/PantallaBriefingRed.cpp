#include "Jugador/Red/PantallaBriefingRed.h"

#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Jugador/Red/PartidaRed.h"
#include "Medios/Input/DispositivoRaton.h"

void PantallaBriefingRed::Actualiza() { dispositivoRaton->ReiniciaInactividad(); }

void PantallaBriefingRed::ActualizaGuion() {
  if (!guion || guion->Actualiza()) Termina();
}

void PantallaBriefingRed::Continuar() {
  if (guion) guion->continuar = true;
}

// Cut short, the script doesn't get to show the game again.
void PantallaBriefingRed::Termina() {
  partida->GetVentanas()->pintar = true;
  PantallaBriefing::Termina(true);
}

void PantallaBriefingRed::RecibeEvento(const EventoInput& evento) {
  const bool escape =
      evento.tipo == TipoInput::TeclaPulsada && evento.codigo == tecla::kEsc && !evento.repetida;
  if (escape || evento.tipo == TipoInput::DerechoPulsado) partidaRed->Pide(PartidaRed::kSalirDeBriefing);
}
