#include "Jugador/Interfaz/PantallaInventario.h"

#include <utility>

#include "Base/utils/Configuracion.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Cuerpo/Ruidos/GestorSndFis.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Aplicacion/OrdenesTeclado.h"
#include "Jugador/Interfaz/InterfazJuego.h"
#include "Jugador/Interfaz/VentanaInventario.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Jugador/Red/PantallaJuegoRed.h"
#include "Jugador/Red/PartidaRed.h"
#include "Medios/Input/MapeadorInput.h"
#include "Medios/Input/TeclaDeMando.h"

PantallaInventario::PantallaInventario() : PantallaInventario([] { gestorAplicacion->PideJuego(); }) {}
PantallaInventario::PantallaInventario(std::function<void()> a) : alCerrar(std::move(a)) {}
PantallaInventario::~PantallaInventario() = default;

void PantallaInventario::Entra() {
  gestorAplicacion->CambiaModoVideo(configuracion->GetAnchoPantalla(), configuracion->GetAltoPantalla());
  VentanasPartida& ventanas = *partida->GetVentanas();
  ventanas.Arbol().OlvidaAyuda();
  mundo->Sonidos().ReanudaTodo();
  const auto [dueno, examinado] = ventanas.Interfaz().InventarioAbierto();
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
  if (HayPartidaRed() && AtiendeMandosDeRed(gestorAplicacion->Mapeador().Traduce(evento))) return;
  if (!HayPartidaRed() && OrdenesSobreMision(evento)) return;
  // In a pause nobody is commanded, so nothing could shut the backpack before its end.
  const bool pideAlgo = evento.tipo != TipoInput::PunteroMovido &&
                        evento.tipo != TipoInput::IzquierdoSoltado &&
                        evento.tipo != TipoInput::DerechoSoltado;
  if (HayPartidaRed() && partidaRed->EnPausa() && pideAlgo) {
    const EventoInput e = ComoTecla(evento);
    if (e.tipo == TipoInput::TeclaPulsada && e.codigo == tecla::kEsc) gestorAplicacion->PideMenuEnJuego();
    return;
  }
  if (!ventana || ventana->Cerrada()) return;
  if (parametrosGlobales->interfazConsolas && RatonDeMando::Recibe(evento)) return;
  if (EsDeRaton(evento.tipo))
    ventana->ProcesaRaton(evento);
  else
    ventana->ProcesaTecla(ComoTecla(evento));
}
