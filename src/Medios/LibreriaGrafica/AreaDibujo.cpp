/*
 * Cuts fills, lines and frames to the area and writes what is left to the surface. Rectangles,
 * pixels, straight lines and frames all end in RellenaRect, which has Recorta turn area
 * coordinates into surface pixels before Rellena touches a row. Linea does its own cutting, since
 * its pixels follow a slope. An area holds just a pointer to the surface and its place on it, so
 * the surface must outlive the area and its parts.
 */
#include "Medios/LibreriaGrafica/AreaDibujo.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "Base/utils/Matematica.h"
#include "Medios/LibreriaGrafica/Superficie.h"

namespace {

// A stretch of one axis, cut to 0 .. limite - 1; salta is what was lost at its start.
struct Tramo {
  int desde = 0, largo = 0, salta = 0;
};

// Works in 64 bits, as desde + largo may not fit into an int. From -3 with length 10 and limite 5
// it gives desde 0, largo 5, salta 3; an empty or negative stretch gives zeros.
Tramo RecortaTramo(int desde, int largo, int limite) {
  const int64_t a = std::max(desde, 0), b = std::min(int64_t{desde} + largo, int64_t{limite});
  if (a >= b) return {};
  return {static_cast<int>(a), static_cast<int>(b - a), static_cast<int>(a - desde)};
}

// Fills and lines subtract the old pixel from the colour; pictures and text do the opposite.
struct RestaDelColor {
  uint16_t Uno(uint16_t s, uint16_t d) const { return op565::Resta().Uno(d, s); }
  __m128i Ocho(__m128i s, __m128i d) const { return op565::Resta().Ocho(d, s); }
};

// r must be cut already and in surface pixels: nothing is checked here.
template <class Op>
void Rellena(Superficie& superficie, const Rect& r, uint16_t color, const Op& op) {
  for (int y = r.y; y < r.y + r.alto; ++y) MezclaColor(superficie.Fila(y) + r.x, color, r.ancho, op);
}

}  // namespace

AreaDibujo::AreaDibujo(Superficie& s) : superficie(&s), sitio{0, 0, s.Ancho(), s.Alto()} {}

AreaDibujo::AreaDibujo(Superficie& s, const Rect& r) : AreaDibujo(AreaDibujo(s).Parte(r)) {}

AreaDibujo AreaDibujo::Parte(const Rect& r) const {
  const Tramo h = RecortaTramo(r.x, r.ancho, sitio.ancho), v = RecortaTramo(r.y, r.alto, sitio.alto);
  AreaDibujo parte = *this;
  parte.sitio = {sitio.x + h.desde, sitio.y + v.desde, h.largo, v.largo};
  return parte;
}

AreaDibujo::Visible AreaDibujo::Recorta(const Rect& r) const {
  const Tramo h = RecortaTramo(r.x, r.ancho, sitio.ancho), v = RecortaTramo(r.y, r.alto, sitio.alto);
  if (h.largo == 0 || v.largo == 0) return {};
  return {{sitio.x + h.desde, sitio.y + v.desde, h.largo, v.largo}, h.salta, v.salta};
}

void AreaDibujo::RellenaRect(const Rect& r, uint16_t color, unsigned modo) const {
  const Visible visible = Recorta(r);
  if (!visible) return;
  // The low four bits choose the mix; whatever isn't one of the three modes named here subtracts.
  switch (modo & 15) {
    case kSolido: Rellena(*superficie, visible.r, color, op565::Copia()); break;
    case kMitad: Rellena(*superficie, visible.r, color, op565::Mitad()); break;
    case kSuma: Rellena(*superficie, visible.r, color, op565::Suma()); break;
    default: Rellena(*superficie, visible.r, color, RestaDelColor()); break;
  }
}

void AreaDibujo::RellenaExterior(const Rect& r, uint16_t color, unsigned modo) const {
  const Visible visible = Recorta(r);
  if (!visible) {
    RellenaRect({0, 0, Ancho(), Alto()}, color, modo);
    return;
  }
  // Back to area coordinates, which RellenaRect expects. The side bands take just the rows between
  // the upper and lower ones, so no pixel is blended twice: around {10, 5, 20, 10} in a 100 by 50
  // area they are 100x5, 100x35, 10x10 and 70x10.
  const int izquierda = visible.r.x - sitio.x, arriba = visible.r.y - sitio.y;
  const int derecha = izquierda + visible.r.ancho, abajo = arriba + visible.r.alto;
  RellenaRect({0, 0, Ancho(), arriba}, color, modo);
  RellenaRect({0, abajo, Ancho(), Alto() - abajo}, color, modo);
  RellenaRect({0, arriba, izquierda, visible.r.alto}, color, modo);
  RellenaRect({derecha, arriba, Ancho() - derecha, visible.r.alto}, color, modo);
}

void AreaDibujo::PonPixel(int x, int y, uint16_t color, unsigned modo) const {
  RellenaRect({x, y, 1, 1}, color, modo);
}

// A negative length runs to the left and leaves out x itself: x 10 with largo -4 fills 6 to 9.
// Cerca comes before abs, which has no result for the lowest int.
void AreaDibujo::LineaHorizontal(int x, int y, int largo, uint16_t color, unsigned modo) const {
  largo = Cerca(largo);
  RellenaRect({largo < 0 ? Cerca(x) + largo : x, y, std::abs(largo), 1}, color, modo);
}

void AreaDibujo::LineaVertical(int x, int y, int largo, uint16_t color, unsigned modo) const {
  largo = Cerca(largo);
  RellenaRect({x, largo < 0 ? Cerca(y) + largo : y, 1, std::abs(largo)}, color, modo);
}

void AreaDibujo::Linea(int x0, int y0, int x1, int y1, uint16_t color) const {
  if (Ancho() <= 0 || Alto() <= 0) return;
  struct Extremo {
    int64_t x, y;
  };
  Extremo a{x0, y0}, b{x1, y1};
  const int64_t dx = b.x - a.x, dy = b.y - a.y, ancho = Ancho(), alto = Alto();

  // On which side of a stretch of this length a coordinate lies; both ends on the same side: nothing to see.
  const auto lado = [](int64_t v, int64_t limite) { return v < 0 ? -1 : v >= limite ? 1 : 0; };
  const auto fuera = [](int p, int q) { return p != 0 && p == q; };
  if (fuera(lado(a.x, ancho), lado(b.x, ancho)) || fuera(lado(a.y, alto), lado(b.y, alto))) return;
  // Moves an end that lies outside to the border, along the slope. dx can't be 0 here, as both
  // ends would then be on the same side.
  for (Extremo* e : {&a, &b}) {
    if (const int l = lado(e->x, ancho)) {
      const int64_t borde = l < 0 ? 0 : ancho;
      e->y += (borde - e->x) * dy / dx;
      e->x = borde;
    }
  }
  // A line that passes a corner outside is only found out here.
  if (fuera(lado(a.y, alto), lado(b.y, alto))) return;
  for (Extremo* e : {&a, &b}) {
    if (const int l = lado(e->y, alto)) {
      const int64_t borde = l < 0 ? 0 : alto;
      e->x += (borde - e->y) * dx / dy;
      e->y = borde;
    }
  }
  // The start pixel is drawn, so it must lie inside; the end isn't, and may stay one past the
  // border.
  a = {std::clamp<int64_t>(a.x, 0, ancho - 1), std::clamp<int64_t>(a.y, 0, alto - 1)};
  b = {std::clamp<int64_t>(b.x, 0, ancho), std::clamp<int64_t>(b.y, 0, alto)};

  const int64_t recorreX = b.x - a.x, recorreY = b.y - a.y;
  const int64_t pasos = std::max(std::abs(recorreX), std::abs(recorreY));
  if (pasos == 0) return;
  // One pixel a step along the longer axis, the other one in 16.16.
  const int64_t pasoX = recorreX * 65536 / pasos, pasoY = recorreY * 65536 / pasos;
  int64_t x = (a.x + sitio.x) * 65536, y = (a.y + sitio.y) * 65536;
  // From (0, 0) to (4, 2) this draws (0, 0), (1, 0), (2, 1) and (3, 1).
  for (int64_t i = 0; i < pasos; ++i, x += pasoX, y += pasoY)
    superficie->Fila(static_cast<int>(y >> 16))[x >> 16] = color;
}

void AreaDibujo::Marco(const Rect& r, uint16_t color, unsigned modo) const {
  const int x = Cerca(r.x), y = Cerca(r.y), ancho = Cerca(r.ancho), alto = Cerca(r.alto);
  if (ancho <= 0 || alto <= 0) return;
  LineaHorizontal(x, y, ancho, color, modo);
  // A second line would blend the same row again. The sides below leave out the corners for the
  // same reason.
  if (alto == 1) return;
  LineaHorizontal(x, y + alto - 1, ancho, color, modo);
  LineaVertical(x, y + 1, alto - 2, color, modo);
  if (ancho > 1) LineaVertical(x + ancho - 1, y + 1, alto - 2, color, modo);
}

void AreaDibujo::MarcoGrueso(const Rect& r, uint16_t color, int grosor, unsigned modo) const {
  Rect dentro = {Cerca(r.x), Cerca(r.y), Cerca(r.ancho), Cerca(r.alto)};
  // Nested thin frames, until the middle is used up: 5 by 5 gives rings of 5, 3 and 1, however
  // large grosor is.
  for (; grosor > 0 && dentro.ancho > 0 && dentro.alto > 0; --grosor) {
    Marco(dentro, color, modo);
    dentro = {dentro.x + 1, dentro.y + 1, dentro.ancho - 2, dentro.alto - 2};
  }
}

void AreaDibujo::Cilindro(int cx, int cy, int rx, int ry, int alto, uint16_t arriba, uint16_t lado,
                          uint16_t abajo, unsigned modo) const {
  cx = Cerca(cx);
  cy = Cerca(cy) + std::min(Cerca(alto), 0);
  alto = std::abs(Cerca(alto));
  rx = std::abs(Cerca(rx));
  ry = std::abs(Cerca(ry));
  if (cx + rx <= 0 || cx - rx >= Ancho() || cy + ry <= 0 || cy - ry - alto >= Alto()) return;

  const auto raiz = static_cast<uint32_t>(std::sqrt(std::max(rx, ry)));
  // The root of the larger radius, at least 10 and rounded up to even: radius 441 gives 22. An
  // even count puts a corner opposite the first one, where the left side line stands.
  const uint32_t lados = (std::max(raiz, 10u) + 1) & ~1u;
  const auto paso = static_cast<Angulo>((uint64_t{1} << 32) / lados);
  int antesX = rx, antesY = 0;
  for (uint32_t k = 1; k <= lados; ++k) {
    const int dx = static_cast<int>(mates::CosenoDe(k * paso) * rx),
              dy = static_cast<int>(mates::SenoDe(k * paso) * ry);
    Linea(cx + antesX, cy - alto + antesY, cx + dx, cy - alto + dy, arriba);
    Linea(cx + antesX, cy + antesY, cx + dx, cy + dy, abajo);
    antesX = dx;
    antesY = dy;
  }
  // modo counts only for these two lines, since Linea writes its colour as it is.
  LineaVertical(cx - rx, cy - alto + 1, alto - 1, lado, modo);
  LineaVertical(cx + rx, cy - alto + 1, alto - 1, lado, modo);
}

void AreaDibujo::Elipse(int cx, int cy, int rx, int ry, int alto, uint16_t color, unsigned modo) const {
  Cilindro(cx, cy, rx, ry, alto, color, color, color, modo);
}
