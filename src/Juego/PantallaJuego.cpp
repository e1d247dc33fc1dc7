/*
 * Connects the running mission to the application: ticks and drawing go to partida, and input
 * events become orders by way of the key mapper.
 */
#include "Juego/PantallaJuego.h"

#include <utility>

#include "Input/DispositivoRaton.h"
#include "Input/MapeadorInput.h"
#include "Juego/GestorAplicacion.h"
#include "Juego/OrdenesTeclado.h"
#include "Juego/Partida.h"
#include "utils/Configuracion.h"

void PantallaJuego::Entra() {
  gestorAplicacion->CambiaModoVideo(configuracion->GetAnchoPantalla(), configuracion->GetAltoPantalla());
  // The exchange empties avisoMenu, so a notice is shown once.
  if (!gestorAplicacion->avisoMenu.empty())
    gestorAplicacion->Avisa(std::exchange(gestorAplicacion->avisoMenu, {}));
}

// An empty state keeps nothing held down after leaving.
void PantallaJuego::Sale() { gestorAplicacion->Mapeador().PonEstado({}); }

void PantallaJuego::Actualiza() {
  // Set before partida advances, so the tick sees the current mouse.
  gestorAplicacion->Mapeador().PonEstado(dispositivoRaton->Estado());
  partida->Actualiza(gestorAplicacion->PuedeAvanzar());
}

void PantallaJuego::Pinta(const AreaDibujo& area) { partida->Pinta(area); }

void PantallaJuego::RecibeEvento(const EventoInput& evento) {
  for (const OrdenJuego orden : gestorAplicacion->Mapeador().Traduce(evento)) OrdenesTeclado(orden);
}
