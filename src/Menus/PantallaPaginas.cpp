#include "Menus/PantallaPaginas.h"

#include "Input/TeclaDeMando.h"
#include "Juego/Partida/Partida.h"
#include "Juego/Partida/VentanasPartida.h"
#include "Juego/Ruidos/GestorSndFis.h"
#include "Menus/EstiloMenu.h"
#include "Menus/VentanaColeccionario.h"
#include "Menus/VentanaLibreta.h"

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
