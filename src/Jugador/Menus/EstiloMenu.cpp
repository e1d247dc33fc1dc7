#include "Jugador/Menus/EstiloMenu.h"

#include <algorithm>

#include "Base/utils/Configuracion.h"
#include "Medios/LibreriaGrafica/Fuente.h"
#include "Medios/LibreriaGrafica/TextoPartido.h"
#include "Medios/Ventanas/VentanaPrincipal.h"

namespace estilo {

Rect EnMedio() {
  constexpr int kAncho = Configuracion::kAnchoBase, kAlto = Configuracion::kAltoBase;
  const ModoVideo& modo = ventanaPrincipal->dispositivo.Modo();
  return {(modo.ancho - kAncho) / 2, (modo.alto - kAlto) / 2, kAncho, kAlto};
}

void Escribe(const AreaDibujo& area, const Fuente& fuente, const Rect& r, uint16_t color,
             std::string_view texto, Lado lado) {
  // All texts of a font stand on one line, whether they have long letters or not.
  const Rect letras = fuente.MideTexto(0, 0, "Hx");
  const int sobra = r.ancho - fuente.AnchoTexto(texto) + fuente.Espaciado();
  const int x = r.x + (lado == Lado::Izquierdo ? 0 : lado == Lado::Derecho ? sobra : sobra / 2);
  const int y = r.y + (r.alto - letras.alto) / 2 - letras.y;
  area.TextoFuente(fuente, x + 1, y + 1, kSombra, SinColores(texto));
  area.TextoFuente(fuente, x, y, color, texto);
}

std::string Acorta(const Fuente& fuente, std::string_view texto, int ancho) {
  const std::string kPuntos = "...";
  if (fuente.AnchoTexto(texto) <= ancho) return std::string(texto);
  const auto partes = PartirTexto(texto, fuente, ancho - fuente.AnchoTexto(kPuntos));
  return (partes.empty() ? "" : partes[0]) + kPuntos;
}

void Placa(const AreaDibujo& area, const Rect& r) {
  area.Parte(r).FundeColor(0.72f, AreaDibujo::ColorRGB(8, 10, 24));
  area.Marco(r, AreaDibujo::ColorRGB(58, 62, 84), kMitad);
}

void Ilumina(const AreaDibujo& area, const Rect& r) {
  // Each step's edge is ragged, so that nobody sees it.
  constexpr int kPasos = 16, kTrama[] = {0, 5, 2, 7, 4, 1, 6, 3};
  for (int y = 0; y < r.alto; ++y)
    for (int i = 0; i < kPasos; ++i) {
      const auto borde = [&](int paso) {
        return r.ancho * std::max(0, paso * 8 - kTrama[y % 8]) / (kPasos * 8);
      };
      const int fuerza = kPasos - i;
      area.RellenaRect({r.x + borde(i), r.y + y, borde(i + 1) - borde(i), 1},
                       AreaDibujo::ColorRGB(fuerza * 6, fuerza * 4, fuerza * 3 / 2), kSuma);
    }
  area.RellenaRect({r.x, r.y, 3, r.alto}, kFoco);
}

}  // namespace estilo
