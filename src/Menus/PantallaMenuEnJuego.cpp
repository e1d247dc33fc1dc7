#include "Menus/PantallaMenuEnJuego.h"

#include "Aplicacion/GestorAplicacion.h"
#include "Juego/Partida/Partida.h"
#include "Juego/Partida/VentanasPartida.h"
#include "LibreriaGrafica/AreaDibujo.h"
#include "Menus/Menus.h"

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
