#include "Jugador/Briefing/PantallaTutorialMision.h"

#include "Base/utils/TablaCadenas.h"
#include "Cuerpo/Ruidos/GestorMusica.h"
#include "Cuerpo/Ruidos/GestorSndFis.h"
#include "Cuerpo/Ruidos/SonidoPartida.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Briefing/Leccion.h"
#include "Jugador/Interfaz/InterfazJuego.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Medios/Input/MapeadorInput.h"
#include "Medios/Input/TeclaDeMando.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/Sonido/DispositivoSonido.h"

Leccion& PantallaTutorialMision::Suya() { return *partida->GetVentanas()->leccion; }

void PantallaTutorialMision::PonControl(bool si) {
  jugadorControla = si;
  juego.SueltaMandos();
  partida->GetVentanas()->interfazOculta = !si;
  partida->GetVentanas()->Visores().cursor.visible = si;
  gestorAplicacion->MuestraCursor(si);
  partida->Sonido().Silencia(!si && !Suya().briefing.pintaJuego);  // heard whenever it is drawn
}

void PantallaTutorialMision::AbreMochila() {
  juego.Sale();
  dispositivoRaton->OlvidaPulsaciones();
  mochila.Entra();
}

void PantallaTutorialMision::CierraMochila() {
  mochila.Sale();
  dispositivoRaton->OlvidaPulsaciones();
  juego.Entra();
}

void PantallaTutorialMision::Entra() {
  juego.Entra();
  PonControl(Suya().tutorial->ControlJugador());
}

void PantallaTutorialMision::Sale() {
  mochila.Sale();
  if (const auto volumen = Suya().briefing.volumenGuardado; volumen && dispositivoSonido)
    dispositivoSonido->SetVolumen(*volumen);
  mundo->Sonidos().Recupera();
  partida->Musica().Para();  // the briefing may have ended its sound; the game's screen starts it again
  PonControl(true);
  juego.Sale();
}

// The cameras travel also while the world stands still.
void PantallaTutorialMision::Actualiza() {
  if (EnMochila()) return mochila.Actualiza();
  auto& [tutorial, briefing] = Suya();
  if (jugadorControla != tutorial->ControlJugador()) PonControl(!jugadorControla);
  tutorial->Actualiza();
  if (jugadorControla) {
    juego.Actualiza();
    briefing.ActualizaFondo();
    if (partida->GetVentanas()->Interfaz().InventarioAbierto().dueno) AbreMochila();
  } else {
    dispositivoRaton->ReiniciaInactividad();
    briefing.Actualiza();
    partida->Actualiza(briefing.correJuego);
  }
  if (tutorial->Terminado()) gestorAplicacion->PideJuego();
}

void PantallaTutorialMision::Pinta(const AreaDibujo& area) {
  if (EnMochila()) return mochila.Pinta(area);
  auto& [tutorial, briefing] = Suya();
  if (jugadorControla || briefing.pintaJuego)
    juego.Pinta(area);
  else
    area.RellenaRect({0, 0, area.Ancho(), area.Alto()}, 0);
  if (!jugadorControla) briefing.Pinta(area);
  tutorial->Pinta(area);
  constexpr int kArriba = 12;  // at the right, beside the faces
  gestorAplicacion->PintaCartel(area, kArriba, tablaCadenas->GetTextoO("TUTO", "Lesson"), true);
}

// Esc passes over what is only told, and over a wait that never ends.
void PantallaTutorialMision::RecibeEvento(const EventoInput& evento) {
  if (EnMochila()) return mochila.RecibeEvento(evento);
  if (jugadorControla) return juego.RecibeEvento(evento);
  const EventoInput e = ComoTecla(evento);
  if (e.tipo != TipoInput::TeclaPulsada || e.codigo != tecla::kEsc) return;
  Suya().tutorial->Adelanta();  // first, as its steps tell the briefing how far that may go
  Suya().briefing.Adelanta();
}

void PantallaTutorialMision::EventoScript(std::string_view mensaje) {
  Suya().briefing.NotificaMensajeTexto(mensaje);
}

void PantallaTutorialMision::EventoScriptNumero(EventoMision evento) {
  Suya().tutorial->NotificaEvento(evento);
}
