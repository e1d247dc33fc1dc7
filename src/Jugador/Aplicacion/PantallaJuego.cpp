#include "Jugador/Aplicacion/PantallaJuego.h"

#include <algorithm>
#include <utility>

#include "Base/utils/Configuracion.h"
#include "Cuerpo/Ruidos/GestorMusica.h"
#include "Cuerpo/Ruidos/GestorSndFis.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Aplicacion/OrdenesTeclado.h"
#include "Jugador/Interfaz/InterfazJuego.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Jugador/Red/PartidaRed.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Medios/Input/MapeadorInput.h"

void PantallaJuego::Entra() {
  gestorAplicacion->CambiaModoVideo(configuracion->GetAnchoPantalla(), configuracion->GetAltoPantalla());
  partida->GetVentanas()->Arbol().PonFuenteAyuda(gestorAplicacion->Fuentes().fuente14,
                                                 configuracion->tooltip);
  partida->GetVentanas()->Arbol().RevisaRaton();
  dispositivoRaton->RepitePuntero();
  partida->Musica().Rearranca();
  if (!gestorAplicacion->avisoMenu.empty())
    gestorAplicacion->Avisa(std::exchange(gestorAplicacion->avisoMenu, {}));
}

void PantallaJuego::SueltaMandos() {
  punteroDrama.Suelta();
  gestorAplicacion->Mapeador().PonEstado({});
  if (partida) partida->GetVentanas()->Arbol().AvisaPerdidaCaptura();
}

void PantallaJuego::Sale() {
  SueltaMandos();
  if (!partida) return;
  mundo->Sonidos().PausaTodo();
  for (int i = 0; i < kMaxVisores; ++i) partida->GetVentanas()->Visores().Visor(i).camara.AcabaMezcla();
}

void PantallaJuego::Actualiza() {
  gestorAplicacion->Mapeador().PonEstado(dispositivoRaton->Estado());
  if (!HayPartidaRed()) partida->Actualiza(gestorAplicacion->PuedeAvanzar());  // that one has its own time
  punteroDrama.Actualiza();
}

void PantallaJuego::Pinta(const AreaDibujo& area) { partida->GetVentanas()->Pinta(area); }

int PantallaJuego::GetCursor() const { return partida->GetVentanas()->Arbol().GetCursor(); }

// A double click that is a command isn't a click as well.
void PantallaJuego::RecibeEvento(const EventoInput& evento) {
  constexpr uint8_t kDeDesarrollo = kConShift | kConAlt;  // with these a key is the developer's alone
  auto ordenes = gestorAplicacion->Mapeador().Traduce(evento);
  if (gestorAplicacion->teclasDesarrollo && (evento.modificadores & kDeDesarrollo) == kDeDesarrollo)
    ordenes = {};
  if ((ordenes.empty() || evento.tipo != TipoInput::IzquierdoDoble) &&
      partida->GetVentanas()->RecibeEvento(evento))
    return;
  if (teclasDesarrollo.Recibe(evento)) return;
  InterfazJuego& interfaz = partida->GetVentanas()->Interfaz();
  if (std::ranges::count(ordenes, OrdenJuego::IR_A_MENU) && interfaz.DejaPuntero()) return;
  interfaz.ProcesaOrdenes(ordenes);
  for (const OrdenJuego orden : ordenes) OrdenesTeclado(orden);
}

void PantallaJuego::PunteroFuera() { partida->GetVentanas()->Arbol().PunteroFuera(); }

bool PantallaJuego::PerdidaCaptura() { return partida->GetVentanas()->Arbol().AvisaPerdidaCaptura(); }
