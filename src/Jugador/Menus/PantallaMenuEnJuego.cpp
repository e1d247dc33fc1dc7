#include "Jugador/Menus/PantallaMenuEnJuego.h"

#include "Base/utils/Configuracion.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Aplicacion/OrdenesTeclado.h"
#include "Jugador/Menus/Menus.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Jugador/Red/PartidaRed.h"
#include "Medios/Input/TraductorMando.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/Ventanas/VentanaPrincipal.h"

// In the menu's own size, which it has already if this menu was open before, the scene would be nearer.
void PantallaMenuEnJuego::Entra() {
  partida->GetVentanas()->Arbol().OlvidaAyuda();
  if (configuracion->GetAnchoPantalla() != Configuracion::kAnchoBase && !HayPartidaRed()) {
    gestorAplicacion->CambiaModoVideo(configuracion->GetAnchoPantalla(), configuracion->GetAltoPantalla());
    Superficie vista = ventanaPrincipal->dispositivo.Frontal();
    partida->GetVentanas()->PintaSinInterfaz(AreaDibujo(vista));
    AreaDibujo(vista).CapturaArea(fondo);
  }
  PantallaConMenu::Entra();
}

void PantallaMenuEnJuego::Sale() {
  fondo = {};
  PantallaConMenu::Sale();
}

void PantallaMenuEnJuego::Pinta(const AreaDibujo& area) {
  if (fondo.Vacio())
    partida->GetVentanas()->PintaSinInterfaz(area);
  else
    area.PintaGraficoF(0, 0, static_cast<float>(area.Ancho()) / static_cast<float>(fondo.Ancho()), &fondo);
  area.RellenaRect({0, 0, area.Ancho(), area.Alto()}, AreaDibujo::ColorRGB(64, 64, 64), kMitad);
  ventanas.Pinta(area);
}

void PantallaMenuEnJuego::RecibeEvento(const EventoInput& evento) {
  const bool libre = !ventanas.Manejador() && !TomaTexto(), rapidas = libre && !HayPartidaRed();
  if (rapidas && SuTecla(OrdenJuego::QUICK_SAVE, evento)) return GrabaRapida(*this, 0);
  if (rapidas && SuTecla(OrdenJuego::QUICK_LOAD, evento)) return CargaRapida(*this);
  // The pad's button that opened it shuts it.
  if (libre && evento.tipo == TipoInput::MandoPulsado &&
      (evento.codigo == EstadoMando::kMenu || SuTecla(OrdenJuego::IR_A_MENU, evento)))
    return Fuera();
  PantallaConMenu::RecibeEvento(evento);
}

const TablaMenu& PantallaMenuEnJuego::Primero() const { return kMenuEnJuego; }
const TablaMenu& PantallaMenuEnJuegoRed::Primero() const { return kMenuEnJuegoRed; }

void PantallaMenuEnJuego::Fuera() { gestorAplicacion->PideJuego(); }
