/*
 * Shows the backpack window on top of the mission and passes it the player's input. Entra builds
 * the window from the inventory that the interface has open, and Sale destroys it. Input alone
 * never ends the screen: Actualiza notices that the inventory is shut and calls alCerrar, which by
 * default asks for the game's screen.
 */
#include "Juego/Interfaz/PantallaInventario.h"

#include <utility>

#include "Aplicacion/GestorAplicacion.h"
#include "Aplicacion/PantallaJuegoRed.h"
#include "Input/MapeadorInput.h"
#include "Input/TeclaDeMando.h"
#include "Juego/Interfaz/InterfazJuego.h"
#include "Juego/Interfaz/VentanaInventario.h"
#include "Juego/Partida/Partida.h"
#include "Juego/Partida/VentanasPartida.h"
#include "Juego/Ruidos/GestorSndFis.h"
#include "Red/PartidaRed.h"
#include "utils/ParametrosGlobales.h"

PantallaInventario::PantallaInventario() : PantallaInventario([] { gestorAplicacion->PideJuego(); }) {}
PantallaInventario::PantallaInventario(std::function<void()> a) : alCerrar(std::move(a)) {}
PantallaInventario::~PantallaInventario() = default;

void PantallaInventario::Entra() {
  VentanasPartida& ventanas = *partida->GetVentanas();
  ventanas.Arbol().OlvidaAyuda();
  mundo->Sonidos().ReanudaTodo();
  const auto [dueno, examinado] = ventanas.Interfaz().InventarioAbierto();
  // With no inventory open ventana stays null, and the next Actualiza calls alCerrar.
  if (!dueno) return;
  ventana = std::make_unique<VentanaInventario>(*dueno, examinado, ventanas.Interfaz().GetOfrecidos());
  ventana->SetRect(ventanas.Raiz().GetRect());
}

void PantallaInventario::Sale() { ventana.reset(); }

// In a network game the order to shut it takes some ticks, and the world may shut it too.
void PantallaInventario::Actualiza() {
  const Rect& pantalla = partida->GetVentanas()->Raiz().GetRect();
  raton.Actualiza({pantalla.ancho, pantalla.alto});
  if (ventana) ventana->PonOtros(partida->GetVentanas()->Interfaz().GetOfrecidos());
  // In a network game the interface's record decides, so a window that is shut here stays until
  // that record has no owner.
  const bool abierta = HayPartidaRed()
                           ? partida->GetVentanas()->Interfaz().InventarioAbierto().dueno != nullptr
                           : ventana && !ventana->Cerrada();
  if (!ventana || !abierta) alCerrar();
}

void PantallaInventario::Pinta(const AreaDibujo& area) {
  partida->GetVentanas()->Pinta(area);
  if (ventana) ventana->Pinta(area);
}

void PantallaInventario::RecibeEvento(const EventoInput& evento) {
  // Network commands come first, so they still work while a closed window waits for its order.
  if (HayPartidaRed() && AtiendeMandosDeRed(gestorAplicacion->Mapeador().Traduce(evento))) return;
  if (!ventana || ventana->Cerrada()) return;
  if (parametrosGlobales->interfazConsolas && RatonDeMando::Recibe(evento)) return;
  if (EsDeRaton(evento.tipo))
    ventana->ProcesaRaton(evento);
  else
    ventana->ProcesaTecla(ComoTecla(evento));
}
