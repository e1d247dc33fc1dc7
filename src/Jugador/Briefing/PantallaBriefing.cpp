#include "Jugador/Briefing/PantallaBriefing.h"

#include <utility>

#include "Base/utils/Configuracion.h"
#include "Base/utils/TablaCadenas.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Ruidos/GestorMusica.h"
#include "Cuerpo/Ruidos/GestorSndFis.h"
#include "Cuerpo/Ruidos/SonidoPartida.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Aplicacion/OrdenesTeclado.h"
#include "Jugador/Interfaz/InterfazJuego.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Medios/Input/MapeadorInput.h"
#include "Medios/Input/TeclaDeMando.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/Sonido/DispositivoSonido.h"
#include "Mundo/Bicho/EventosMision.h"

namespace {

constexpr int kTeclaPausa = 19;
constexpr int kTicksSinEscape = 3;  // in which the mission sets itself up

GestorVisores& VisoresBriefing() { return partida->GetVentanas()->Visores(); }

}  // namespace

bool PantallaBriefing::CargaGuion(std::string_view nombre) {
  guion = std::make_unique<GuionBriefing>();
  if (!guion->Carga(nombre)) guion.reset();
  return guion != nullptr;
}

PantallaBriefing::Mandos PantallaBriefing::CambiaMandos(const Mandos& nuevos) {
  GestorVisores& v = VisoresBriefing();
  gestorAplicacion->Mapeador().PonEstado({});
  return {std::exchange(partida->GetVentanas()->interfazOculta, nuevos.sinInterfaz),
          std::exchange(v.cursor.visible, nuevos.cursor), std::exchange(v.conPuntero, nuevos.puntero),
          std::exchange(v.scrollSuspendido, nuevos.sinScroll)};
}

void PantallaBriefing::Entra() {
  gestorAplicacion->OlvidaAvisosDeMision();
  pausado = terminado = false;
  abreMision = partida->GetTick() == 0;
  primerFrame = true;
  vistaGuardada = VisoresBriefing().Activo()->camara.LugarActual();
  partida->GetVentanas()->Interfaz().voces.tabla.Para();
  gestorAplicacion->CambiaModoVideo(Configuracion::kAnchoBase, Configuracion::kAltoBase);
  vistaExacta.reset();
  if (VisoresBriefing().NumVisores() == 1) vistaExacta = VisoresBriefing().Activo()->camara.GetEstado();
  cursorGuardado = gestorAplicacion->MuestraCursor(false);
  partida->Musica().Para();
  mundo->Sonidos().ReanudaTodo();
  // The players of a network game have one weather, whoever still watches.
  if (gestorAplicacion->GetTipoPantalla() == TipoPantalla::Briefing) mundo->Graficos().DetieneClima(true);
  mundo->Percepcion().DejaDeVigilar();
  mandosGuardados = CambiaMandos({.sinInterfaz = true, .cursor = false, .puntero = false, .sinScroll = true});
}

// A briefing that is cut short doesn't leave the game mute, nor its rules waiting for the end.
void PantallaBriefing::Sale() {
  CuentaFinal();
  if (guion && guion->volumenGuardado && dispositivoSonido)
    dispositivoSonido->SetVolumen(*guion->volumenGuardado);
  guion.reset();
  mundo->Graficos().DetieneClima(false);
  partida->Sonido().Silencia(false);
  mundo->Sonidos().Recupera();
  gestorAplicacion->MuestraCursor(cursorGuardado);
  CambiaMandos(mandosGuardados);
  if (abreMision) return VisoresBriefing().Reinicia(partida->GetInicioVisores());
  VisoresBriefing().CambiaDisposicion(0, true);
  CamaraVisor& camara = VisoresBriefing().Visor(0).camara;
  if (!vistaExacta || !camara.PonEstado(*vistaExacta)) camara.Muestra(vistaGuardada);
}

// The cameras travel also while the world stands still.
void PantallaBriefing::Actualiza() {
  dispositivoRaton->ReiniciaInactividad();  // watching isn't being away
  if (pausado) return;
  if (!guion || guion->Actualiza()) return Termina(true);
  partida->Actualiza(guion->correJuego);
}

void PantallaBriefing::CuentaFinal() {
  if (!std::exchange(terminado, true) && guion && guion->eventoFinal) LanzaEvento(*guion->eventoFinal);
}

void PantallaBriefing::Termina(bool conEvento) {
  if (conEvento) CuentaFinal();
  terminado = true;
  if (gestorAplicacion->soloBriefing)
    gestorAplicacion->PideTerminaPartida();
  else
    gestorAplicacion->PideJuego();
}

void PantallaBriefing::Pinta(const AreaDibujo& area) {
  if (guion && guion->pintaJuego)
    partida->GetVentanas()->Pinta(area);
  else
    PintaNegro(area);
  if (guion) guion->Pinta(area);
  constexpr int kBajoLasPalabras = 92;
  if (pausado)
    gestorAplicacion->PintaCartel(area, kBajoLasPalabras, tablaCadenas->GetTextoO("MING", "Paused"));
  primerFrame = false;
}

// Where its films and pictures are, the last one stays until the next one comes.
void PantallaBriefing::PintaNegro(const AreaDibujo& area) const {
  constexpr int kBanda = 120;
  const int banda = primerFrame ? area.Alto() : kBanda;
  area.RellenaRect({0, 0, area.Ancho(), banda}, 0);
  area.RellenaRect({0, area.Alto() - banda, area.Ancho(), banda}, 0);
}

void PantallaBriefing::RecibeEvento(const EventoInput& recibido) {
  if (!guion) return;
  const EventoInput evento = ComoTecla(recibido);
  const int tecla = evento.tipo == TipoInput::TeclaPulsada && !evento.repetida ? evento.codigo : 0;
  if (tecla && (tecla == kTeclaPausa || SuTecla(OrdenJuego::PAUSA, recibido)))
    guion->PausaFondo(pausado = !pausado);
  if (tecla != tecla::kEsc && evento.tipo != TipoInput::DerechoPulsado) return;
  const bool sePuede =
      guion->destinoEscape >= 0 || partida->GetTick() > kTicksSinEscape || !guion->correJuego;
  if (sePuede && guion->Escapa()) {
    partida->GetVentanas()->pintar = true;  // whatever the script would still have shown again
    Termina(true);
  } else if (tecla && gestorAplicacion->modoDesarrollo && evento.modificadores == kConShift) {
    partida->GetVentanas()->pintar = true;
    Termina(false);
  }
}

void PantallaBriefing::EventoScript(std::string_view mensaje) {
  if (guion) guion->NotificaMensajeTexto(mensaje);
}

void PantallaBriefing::EventoScriptNumero(EventoMision evento) {
  if (guion) guion->NotificaEvento(evento);
}
