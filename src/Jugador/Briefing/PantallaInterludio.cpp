#include "Jugador/Briefing/PantallaInterludio.h"

#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Interfaz/InterfazJuego.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/Input/TeclaDeMando.h"

void PantallaInterludio::Sale() { juego->Sale(); }

void PantallaInterludio::Actualiza() {
  juego->Actualiza();
  if (partida->GetVentanas()->Interfaz().InventarioAbierto().dueno)
    return gestorAplicacion->PideCambioPantalla(TipoPantalla::Inventario);
  if (interludio && !interludio->Actualiza()) return;
  Termina();
  gestorAplicacion->PideJuego();
}

void PantallaInterludio::Pinta(const AreaDibujo& area) {
  juego->Pinta(area);
  if (interludio) interludio->Pinta(area);
}

void PantallaInterludio::RecibeEvento(const EventoInput& evento) {
  const EventoInput e = ComoTecla(evento);
  const bool clic = evento.tipo == TipoInput::IzquierdoPulsado || evento.tipo == TipoInput::DerechoPulsado;
  if ((e.tipo == TipoInput::TeclaPulsada && e.codigo == tecla::kEsc) ||
      (clic && interludio && interludio->Tapa({evento.x, evento.y}))) {
    Termina();
    return gestorAplicacion->PideJuego();
  }
  juego->RecibeEvento(evento);
}
