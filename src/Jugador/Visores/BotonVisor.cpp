#include "Jugador/Visores/BotonVisor.h"

#include <string_view>

#include "Medios/LibreriaGrafica/AreaDibujo.h"

void BotonVisor::Pinta(const AreaDibujo& areaPadre) {
  const AreaDibujo area = SuParte(areaPadre);
  const uint16_t claro =
      encendido ? AreaDibujo::ColorRGB(255, 240, 180) : AreaDibujo::ColorRGB(170, 160, 120);
  area.RellenaRect({0, 0, kLado, kLado}, AreaDibujo::ColorRGB(24, 24, 20));
  area.Marco({0, 0, kLado, kLado}, claro);
  area.EscribeDepuracion(6, 2, claro, 0, std::string_view(&signo, 1));
}

void BotonVisor::ProcesaRaton(const EventoInput& evento) {
  if (evento.tipo == TipoInput::IzquierdoPulsado || evento.tipo == TipoInput::IzquierdoDoble) alPulsar();
}
