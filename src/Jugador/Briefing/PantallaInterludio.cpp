#include "Jugador/Briefing/PantallaInterludio.h"

#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Briefing/Interludio.h"
#include "Jugador/Interfaz/InterfazJuego.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/Input/TeclaDeMando.h"

void PantallaInterludio::Termina() {
  partida->GetVentanas()->interludio.reset();
  gestorAplicacion->PideJuego();
}

void PantallaInterludio::Actualiza() {
  juego->Actualiza();
  VentanasPartida& ventanas = *partida->GetVentanas();
  if (ventanas.Interfaz().InventarioAbierto().dueno)
    gestorAplicacion->PideCambioPantalla(TipoPantalla::Inventario);
  else if (!ventanas.interludio || ventanas.interludio->Actualiza())
    Termina();
}

void PantallaInterludio::Pinta(const AreaDibujo& area) {
  juego->Pinta(area);
  if (const auto& interludio = partida->GetVentanas()->interludio) interludio->Pinta(area);
}

void PantallaInterludio::RecibeEvento(const EventoInput& evento) {
  const auto& interludio = partida->GetVentanas()->interludio;
  const EventoInput e = ComoTecla(evento);
  const bool clic = evento.tipo == TipoInput::IzquierdoPulsado || evento.tipo == TipoInput::DerechoPulsado;
  if ((e.tipo == TipoInput::TeclaPulsada && e.codigo == tecla::kEsc) ||
      (clic && interludio && interludio->Tapa({evento.x, evento.y, 1, 1})))
    return Termina();
  juego->RecibeEvento(evento);
}
