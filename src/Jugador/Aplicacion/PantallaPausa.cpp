#include "Jugador/Aplicacion/PantallaPausa.h"

#include "Base/utils/TablaCadenas.h"
#include "Cuerpo/Ruidos/GestorMusica.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Aplicacion/OrdenesTeclado.h"
#include "Jugador/Briefing/Leccion.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/Input/TeclaDeMando.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"

void PantallaPausa::Entra() { partida->Musica().Pausa(true); }

void PantallaPausa::Sale() {
  congelada = {};
  partida->Musica().Pausa(false);
}

void PantallaPausa::Pinta(const AreaDibujo& area) {
  if (congelada.Vacio()) {
    VentanasPartida& ventanas = *partida->GetVentanas();
    ventanas.Pinta(area);
    if (ventanas.EnLeccion()) ventanas.leccion->tutorial->Pinta(area);  // there is time to read now
    gestorAplicacion->PintaCartel(area, area.Alto() / 4,
                                  tablaCadenas->GetTextoO("PAUS", "Paused. Any key goes on."));
    area.CapturaArea(congelada);
  }
  area.PintaGrafico(0, 0, &congelada);
}

void PantallaPausa::RecibeEvento(const EventoInput& evento) {
  if (OrdenesSobreMision(evento)) return;
  const EventoInput e = ComoTecla(evento);
  // These begin a combination that is meant for the system, such as Alt and Tab.
  for (const int otra : {tecla::kShift, tecla::kControl, tecla::kAlt, tecla::kImprimePantalla})
    if (e.codigo == otra) return;
  if (e.tipo == TipoInput::TeclaPulsada && !e.repetida) gestorAplicacion->PideJuego();
}
