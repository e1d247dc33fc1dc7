#include "Menus/PantallaMenuEnJuego.h"

#include <utility>

#include "Aplicacion/GestorAplicacion.h"
#include "Juego/Interfaz/InterfazJuego.h"
#include "Juego/Partida/Partida.h"
#include "Juego/Partida/VentanasPartida.h"
#include "LibreriaGrafica/AreaDibujo.h"
#include "Menus/Menus.h"

void PantallaMenuEnJuego::Entra() {
  partida->GetVentanas()->Arbol().OlvidaAyuda();
  PantallaConMenu::Entra();
}

// The panel's texts would show through the menu's.
void PantallaMenuEnJuego::Pinta(const AreaDibujo& area) {
  VentanasPartida& mision = *partida->GetVentanas();
  const bool oculta = std::exchange(mision.interfazOculta, true);
  mision.Interfaz().Recoloca();
  mision.Pinta(area);
  mision.interfazOculta = oculta;
  mision.Interfaz().Recoloca();
  area.RellenaRect({0, 0, area.Ancho(), area.Alto()}, AreaDibujo::ColorRGB(64, 64, 64), kMitad);
  ventanas.Pinta(area);
}

const TablaMenu& PantallaMenuEnJuego::Primero() const { return kMenuEnJuego; }
const TablaMenu& PantallaMenuEnJuegoRed::Primero() const { return kMenuEnJuegoRed; }

void PantallaMenuEnJuego::Fuera() { gestorAplicacion->PideJuego(); }
