#include "Jugador/Menus/PantallaPaginas.h"

#include "Cuerpo/Ruidos/GestorSndFis.h"
#include "Jugador/Menus/EstiloMenu.h"
#include "Jugador/Menus/VentanaColeccionario.h"
#include "Jugador/Menus/VentanaLibreta.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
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
  if (EsDeRaton(evento.tipo)) return ventanas.ProcesaRaton(evento);
  if (const EventoInput e = ComoTecla(evento); EsDeTeclado(e.tipo)) ventanas.ProcesaTecla(e);
}
