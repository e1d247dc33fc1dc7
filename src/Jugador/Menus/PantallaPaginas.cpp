#include "Jugador/Menus/PantallaPaginas.h"

#include "Cuerpo/Ruidos/GestorSndFis.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Aplicacion/OrdenesTeclado.h"
#include "Jugador/Menus/EstiloMenu.h"
#include "Jugador/Menus/VentanaColeccionario.h"
#include "Jugador/Menus/VentanaLibreta.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Jugador/Red/PantallaJuegoRed.h"
#include "Jugador/Red/PartidaRed.h"
#include "Medios/Input/MapeadorInput.h"
#include "Medios/Input/TeclaDeMando.h"

VentanaPaginas& PantallaLibreta::Ventana() const { return partida->GetVentanas()->Libreta(); }
VentanaPaginas& PantallaColeccionario::Ventana() const { return partida->GetVentanas()->Album(); }

void PantallaPaginas::Entra() {
  partida->GetVentanas()->Arbol().OlvidaAyuda();
  mundo->Sonidos().ReanudaTodo();
  Ventana().Entra();
  Ventana().SetRect(estilo::EnMedio());
  ventanas.SetRaiz(&Ventana());
}

void PantallaPaginas::Sale() {
  ventanas.SetRaiz(nullptr);
  Ventana().Sale();
}

void PantallaPaginas::Pinta(const AreaDibujo& area) {
  partida->GetVentanas()->PintaSinInterfaz(area);
  ventanas.Pinta(area);
}

void PantallaPaginas::RecibeEvento(const EventoInput& evento) {
  if (HayPartidaRed() ? AtiendeMandosDeRed(gestorAplicacion->Mapeador().Traduce(evento))
                      : OrdenesSobreMision(evento))
    return;
  if (EsDeRaton(evento.tipo)) return ventanas.ProcesaRaton(evento);
  if (const EventoInput e = ComoTecla(evento); EsDeTeclado(e.tipo)) ventanas.ProcesaTecla(e);
}

void PantallaLibreta::Entra() {
  frames = 0;
  enElMundo = false;
  PantallaPaginas::Entra();
}

void PantallaLibreta::Actualiza() {
  ++frames;
  PantallaPaginas::Actualiza();
}

// A click that comes before the player can have seen the book is an order, which the mission carries out as
// soon as the book is shut.
void PantallaLibreta::RecibeEvento(const EventoInput& evento) {
  constexpr int kFramesHastaVerla = 25;
  using enum TipoInput;
  const bool pulsa = evento.tipo == IzquierdoPulsado || evento.tipo == IzquierdoDoble ||
                     evento.tipo == DerechoPulsado || evento.tipo == DerechoDoble;
  const bool suelta = evento.tipo == IzquierdoSoltado || evento.tipo == DerechoSoltado;
  if (pulsa) enElMundo = partida->GetVentanas()->Libreta().sinPedir && frames < kFramesHastaVerla;
  if (!enElMundo || !EsDeRaton(evento.tipo)) return PantallaPaginas::RecibeEvento(evento);
  partida->GetVentanas()->RecibeEvento(evento);
  if (suelta) enElMundo = false;
}
