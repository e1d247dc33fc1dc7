// How the menus look: their colours, and what makes texts stand out from any picture behind them.
#pragma once

#include <string>
#include <string_view>

#include "Medios/LibreriaGrafica/AreaDibujo.h"

namespace estilo {

constexpr uint16_t kTexto = AreaDibujo::ColorRGB(222, 218, 204), kFoco = AreaDibujo::ColorRGB(255, 208, 124),
                   kGris = AreaDibujo::ColorRGB(104, 110, 132), kNota = AreaDibujo::ColorRGB(160, 168, 190),
                   kSombra = AreaDibujo::ColorRGB(0, 0, 8);

Rect EnMedio();  // menus are laid out for 640 x 480, in the middle of a larger picture

constexpr bool Dentro(const Rect& r, PuntoEntero2 p) {
  return p.x >= r.x && p.y >= r.y && p.x < r.x + r.ancho && p.y < r.y + r.alto;
}

enum class Lado { Izquierdo, Derecho, Centro };

// One line with its shadow, in the middle of a row's height and at that side of it.
void Escribe(const AreaDibujo& area, const Fuente& fuente, const Rect& r, uint16_t color,
             std::string_view texto, Lado lado = Lado::Izquierdo);

// What of a line fits into so many pixels, with dots for the rest.
std::string Acorta(const Fuente& fuente, std::string_view texto, int ancho);

// A plate through which the picture shows faintly.
void Placa(const AreaDibujo& area, const Rect& r);

// Lamp light that fades away to the right: the row on which the player is.
void Ilumina(const AreaDibujo& area, const Rect& r);

}  // namespace estilo
