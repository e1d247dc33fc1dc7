#include "Jugador/Briefing/PantallaTutorialMision.h"

#include "Cuerpo/Ruidos/GestorMusica.h"
#include "Cuerpo/Ruidos/GestorSndFis.h"
#include "Cuerpo/Ruidos/SonidoPartida.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Interfaz/InterfazJuego.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Medios/Input/MapeadorInput.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/Sonido/DispositivoSonido.h"

bool PantallaTutorialMision::CargaTutorial(std::string_view nombre) {
  tutorial = GuionTutorial::Carga(nombre);
  guion = std::make_unique<GuionBriefing>();
  if (tutorial && guion->Carga(tutorial->NombreBriefing())) return true;
  tutorial.reset();
  guion.reset();
  return false;
}

void PantallaTutorialMision::PonControl(bool si) {
  jugadorControla = si;
  juego.SueltaMandos();
  partida->GetVentanas()->interfazOculta = !si;
  partida->GetVentanas()->Visores().cursor.visible = si;
  gestorAplicacion->MuestraCursor(si);
  partida->Sonido().ambiente.Silencia(!si && !guion->pintaJuego);  // heard whenever it is drawn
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
  PonControl(false);
}

void PantallaTutorialMision::Sale() {
  mochila.Sale();
  if (guion->volumenGuardado && dispositivoSonido) dispositivoSonido->SetVolumen(*guion->volumenGuardado);
  tutorial.reset();
  guion.reset();
  mundo->Sonidos().Recupera();
  partida->Musica().Para();  // the briefing may have ended its sound; the game's screen starts it again
  PonControl(true);
  juego.Sale();
}

// The cameras travel also while the world stands still.
void PantallaTutorialMision::Actualiza() {
  if (EnMochila()) return mochila.Actualiza();
  if (jugadorControla != tutorial->ControlJugador()) PonControl(!jugadorControla);
  tutorial->Actualiza();
  if (jugadorControla) {
    juego.Actualiza();
    guion->ActualizaFondo();
    if (partida->GetVentanas()->Interfaz().InventarioAbierto().dueno) AbreMochila();
  } else {
    dispositivoRaton->ReiniciaInactividad();
    guion->Actualiza();
    partida->Actualiza(guion->correJuego);
  }
  if (tutorial->Terminado()) gestorAplicacion->PideJuego();
}

void PantallaTutorialMision::Pinta(const AreaDibujo& area) {
  if (EnMochila()) return mochila.Pinta(area);
  if (jugadorControla || guion->pintaJuego)
    juego.Pinta(area);
  else
    area.RellenaRect({0, 0, area.Ancho(), area.Alto()}, 0);
  if (!jugadorControla) guion->Pinta(area);
  tutorial->Pinta(area);
  area.EscribeDepuracion(0, 0, 0xFFFF, 0, "Tutorial");
}

// Esc is the way out of a wait that never ends.
void PantallaTutorialMision::RecibeEvento(const EventoInput& evento) {
  if (EnMochila())
    mochila.RecibeEvento(evento);
  else if (jugadorControla)
    juego.RecibeEvento(evento);
  else if (evento.tipo == TipoInput::TeclaPulsada && evento.codigo == tecla::kEsc)
    gestorAplicacion->PideJuego();
}
