#include "Jugador/Menus/PantallaMenuEnJuego.h"

#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Menus/Menus.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"

void PantallaMenuEnJuego::Entra() {
  partida->GetVentanas()->Arbol().OlvidaAyuda();
  PantallaConMenu::Entra();
}

void PantallaMenuEnJuego::Pinta(const AreaDibujo& area) {
  partida->GetVentanas()->PintaSinInterfaz(area);
  area.RellenaRect({0, 0, area.Ancho(), area.Alto()}, AreaDibujo::ColorRGB(64, 64, 64), kMitad);
  ventanas.Pinta(area);
}

const TablaMenu& PantallaMenuEnJuego::Primero() const { return kMenuEnJuego; }
const TablaMenu& PantallaMenuEnJuegoRed::Primero() const { return kMenuEnJuegoRed; }

void PantallaMenuEnJuego::Fuera() { gestorAplicacion->PideJuego(); }
