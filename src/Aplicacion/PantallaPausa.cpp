#include "Aplicacion/PantallaPausa.h"

#include "Aplicacion/GestorAplicacion.h"
#include "Input/TeclaDeMando.h"
#include "Juego/Partida/Partida.h"
#include "Juego/Partida/VentanasPartida.h"
#include "LibreriaGrafica/AreaDibujo.h"
#include "utils/TablaCadenas.h"

void PantallaPausa::Pinta(const AreaDibujo& area) {
  if (congelada.Vacio()) {
    partida->GetVentanas()->Pinta(area);
    const Fuente& fuente = *gestorAplicacion->Fuentes().fuente14;
    const std::string texto = tablaCadenas->GetTextoO("PAUS", "Paused. Any key goes on.");
    area.TextoFuente(fuente, (area.Ancho() - fuente.AnchoTexto(texto)) / 2, area.Alto() / 4,
                     AreaDibujo::ColorRGB(255, 255, 255), texto);
    area.CapturaArea(congelada);
  }
  area.PintaGrafico(0, 0, &congelada);
}

void PantallaPausa::RecibeEvento(const EventoInput& evento) {
  const EventoInput e = ComoTecla(evento);
  if (e.tipo == TipoInput::TeclaPulsada && !e.repetida) gestorAplicacion->PideJuego();
}
