// What a network game shows over the screen, and the keys that it takes before the screen does.
#include <cstdio>

#include "Base/Plataforma/Reloj.h"
#include "Base/utils/Configuracion.h"
#include "Base/utils/TablaCadenas.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Menus/EstiloMenu.h"
#include "Jugador/Red/PartidaRed.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/TextoPartido.h"

namespace {

bool EnMenu() { return gestorAplicacion->GetTipoPantalla() == TipoPantalla::MenuEnJuegoRed; }

AreaDibujo JuntoAlMenu(const AreaDibujo& area) {
  constexpr int kAnchoMenu = 310;
  Rect sitio = estilo::EnMedio();
  sitio.x += kAnchoMenu;
  sitio.ancho -= kAnchoMenu;
  return area.Parte(sitio);
}

}  // namespace

bool PartidaRed::RecibeEvento(const EventoInput& evento) {
  if (!sala || !EsDeTeclado(evento.tipo)) return false;
  if (espera.larga && evento.tipo == TipoInput::TeclaSoltada && evento.codigo == tecla::kEsc)
    ++espera.cuentaLarga;
  if (!chat.Abierto()) return false;
  if (const auto texto = chat.Tecla(evento)) {
    const auto m = MensajeRed::ConTextos(TipoMensajeRed::CHAT, {*texto});
    Sesion().EnviaSoloATodos(m);
    Sesion().EntregaLocal(m);
  }
  return evento.tipo != TipoInput::TeclaSoltada;  // a key held since before is let go where it was pressed
}

// Whose orders for the next tick aren't there, and what one can do meanwhile. One's own come back from the
// host, so he is the one who is silent when they don't.
std::string PartidaRed::TextoEspera() {
  if (espera.larga) return tablaCadenas->GetTextoPorClave("ESMU");
  if (estadoJuego != EstadoJuego::NORMAL || anillo.Actual().Completa())
    return tablaCadenas->GetTextoPorClave("ESPL");
  const auto& ordenes = anillo.Actual().ordenes;
  std::string texto = tablaCadenas->GetTextoO("ESPQ", "Waiting for");
  const bool elHost = !ordenes[sala->IndiceJugador(Sesion().IdLocal())];
  for (size_t i = 0; i < ordenes.size(); ++i)
    if (elHost ? sala->Jugadores()[i].id == plataforma::kAnfitrion : !ordenes[i])
      texto += " " + NombreDe(i) + "...";
  if (gestorAplicacion->GetTipoPantalla() == TipoPantalla::JuegoRed)
    texto += "\n" + tablaCadenas->GetTextoO("ESME", "Esc opens the menu.");
  return texto;
}

void PartidaRed::Avisa(std::string_view id, int frames) {
  idAviso = id;
  cuentaAviso = frames;
}

void PartidaRed::PintaEstado(const AreaDibujo& area) {
  const auto avisa = [&](std::string_view id) { PintaAviso(area, tablaCadenas->GetTextoPorClave(id)); };
  // The notebook and the keys' page fill the screen, and nobody reads them for what moves.
  const TipoPantalla actual = gestorAplicacion->GetTipoPantalla();
  const bool seLee = actual == TipoPantalla::LibretaRed || actual == TipoPantalla::Ayuda;
  if (EnPausa() && !seLee)
    PintaAviso(area, NombreDe(tramo.quienPausa) + ": " + tablaCadenas->GetTextoPorClave("GAPA"));
  if (espera.cuentaSesionPerdida > 0)
    PintaAviso(area, MotivoFin());
  else if (espera.aviso)
    PintaAviso(area, TextoEspera());
  if (cuentaAviso > 0) {
    --cuentaAviso;
    avisa(idAviso);
  }
  chat.PintaLineas(EnMenu() ? JuntoAlMenu(area) : area, !EnPausa() || seLee);
  chat.PintaEntrada(area);
  if (desincronizado) {
    area.RellenaRect({0, 0, 230, 40}, AreaDibujo::ColorRGB(255, 0, 255), kMitad);
    area.EscribeDepuracion(8, 15, AreaDibujo::ColorRGB(255, 255, 0), 0, "!!!!DES-SINCRONIZACION!!!!");
  } else if (gestorAplicacion->teclasDesarrollo && configuracion->usarComprobacionCrc) {
    area.EscribeDepuracion(0, 0, AreaDibujo::ColorRGB(0, 255, 0), 0, "SINC OK");
  }
}

void PartidaRed::PintaAviso(const AreaDibujo& area, std::string_view texto) const {
  constexpr int kMargen = 25, kPrimeraLinea = 35, kAnchoSinMarco = 300, kAltoSinMarco = 100;
  const Grafico* const marco = libreriaRed.BuscaGrafico("VENTANA_POPUP");
  const int ancho = marco ? marco->Ancho() : kAnchoSinMarco, hueco = ancho - 2 * kMargen;
  const int x = area.Ancho() / 2 - ancho / 2;
  // A menu's question has the middle, and in a pause the players look at where they stand. Then the frame's
  // upper edge is out of the picture, and its words above the notices.
  constexpr int kArriba = -20;
  int y = EnMenu() || EnPausa() ? kArriba : area.Alto() / 2 - (marco ? marco->Alto() : kAltoSinMarco) / 2;
  if (marco) area.PintaGrafico(x + marco->puntoX, y + marco->puntoY, marco);
  const Fuente& fuente = *gestorAplicacion->Fuentes().fuente14;
  y += kPrimeraLinea;
  for (const std::string& linea : PartirParejo(texto, fuente, hueco)) {
    area.TextoFuente(fuente, x + kMargen + std::max(0, (hueco - fuente.AnchoTexto(linea)) / 2), y, 0, linea);
    y += fuente.AltoLinea() + 1;
  }
}

void PartidaRed::PintaEstadisticas(const AreaDibujo& area, bool conColchon) const {
  if (!enJuego) return;
  if (espera.duracionTick > 0) {
    const double ms = static_cast<double>(espera.duracionTick) * 1000 / plataforma::kFrecuencia;
    char texto[128];
    std::snprintf(texto, sizeof texto, "FPSRED: %3.2f ( %3.2f ms) VR: %u %s", 1000 / ms, ms,
                  TicksEjecutados(), Sesion().EsHost() ? "SERV" : " ");
    area.EscribeDepuracion(300, area.Alto() - 20, AreaDibujo::ColorRGB(255, 0, 0), 0, texto);
  }
  if (conColchon)
    area.EscribeDepuracion(0, 0, 0xFFFF, 0,
                           "\t090TicksColchon:\t990 " + std::to_string(sala->GetAjustes().ticksColchon));
}
