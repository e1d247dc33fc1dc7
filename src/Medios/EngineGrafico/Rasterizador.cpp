#include "Medios/EngineGrafico/Rasterizador.h"

#include <algorithm>

#include "Medios/LibreriaGrafica/FilasPoligono.h"

namespace {

// A value's start and step over a stretch of a row.
struct Recorrido {
  double desde, paso;
};

// A value that the corners have. Pixels at a face's edge take theirs from a point that may lie outside it,
// which for a face seen from the side is far off; so the ends of each row are brought back to what the
// corners have.
class Reparto {
 public:
  Reparto() = default;
  Reparto(std::span<const Esquina3d> cara, const PlanoPoligono& plano, float Esquina3d::*valor) {
    constexpr float kMinimo = 1.0f / 16;  // more than the steps' rounding adds up to in a row
    minimo = maximo = std::max(cara[0].*valor, kMinimo);
    for (const Esquina3d& e : cara) {
      minimo = std::min(minimo, std::max(e.*valor, kMinimo));
      maximo = std::max(maximo, e.*valor);
    }
    if (minimo != maximo) rampa = plano.Reparte(cara[0].*valor, cara[1].*valor, cara.back().*valor);
  }

  Recorrido Fila(int y, int x0, int x1) const {
    if (minimo == maximo) return {minimo, 0};
    const double a = rampa.En(x0, y), b = rampa.En(x1 - 1, y);
    if (std::min(a, b) >= minimo && std::max(a, b) <= maximo) return {a, rampa.dx};
    const double desde = std::clamp<double>(a, minimo, maximo), hasta = std::clamp<double>(b, minimo, maximo);
    return {desde, x1 - x0 > 1 ? (hasta - desde) / (x1 - x0 - 1) : 0};
  }

 private:
  Rampa rampa;
  float minimo = 0, maximo = 0;
};

// Most faces of a figure are so small that many of them cover no pixel at all.
bool CubreAlgo(std::span<const Esquina3d> cara) {
  float x0 = cara[0].x, x1 = x0, y0 = cara[0].y, y1 = y0, nada = 0;
  for (const Esquina3d& e : cara) {
    x0 = std::min(x0, e.x);
    x1 = std::max(x1, e.x);
    y0 = std::min(y0, e.y);
    y1 = std::max(y1, e.y);
    nada += (e.x + e.y) * 0;  // or no number
  }
  constexpr float kLejos = 1 << 29;
  return nada == 0 && std::min(x0, y0) > -kLejos && std::max(x1, y1) < kLejos &&
         TechoCerca(x0) != TechoCerca(x1) && SueloCerca(y0) != SueloCerca(y1);
}

// What depends on the whole face waits for its first row.
template <class Fuente>
void Rasteriza(const Hoja3d& hoja, std::span<const Esquina3d> cara, PruebaTramo prueba, Fuente&& fuente) {
  if (cara.size() < 3 || !CubreAlgo(cara)) return;
  const PlanoPoligono plano(cara);
  if (!plano.Visible()) return;
  EstadoTramo t;
  RutinaTramo rutina = nullptr;
  Reparto z, nivel;
  RecorreFilas(cara, hoja.sitio, [&](int y, int x0, int x1) {
    if (!rutina) {
      rutina = GetRutinaTramo(fuente.Prepara(t, plano), prueba, 1);
      if (hoja.z16 || hoja.z32) z = Reparto(cara, plano, &Esquina3d::z);
      if (hoja.z32) nivel = Reparto(cara, plano, &Esquina3d::nivel);
    }
    const ptrdiff_t en = static_cast<ptrdiff_t>(y - hoja.sitio.y) * hoja.sitio.ancho + x0 - hoja.sitio.x;
    t.destino = hoja.color + en;
    t.cuenta = x1 - x0;
    if (hoja.z16 || hoja.z32) {
      const Recorrido r = z.Fila(y, x0, x1);
      t.z = AFijo(r.desde);
      t.dz = AFijo(r.paso);
    }
    if (hoja.z16) t.profundidad16 = hoja.z16 + en;
    if (hoja.z32) {
      const Recorrido r = nivel.Fila(y, x0, x1);
      t.etiqueta = AFijo(r.desde * 256);
      t.dEtiqueta = AFijo(r.paso * 256);
      t.profundidad32 = hoja.z32 + en;
    }
    fuente.PonFila(t, x0, y);
    rutina(t);
  });
}

struct DeColor {
  uint16_t color;
  FuenteTramo Prepara(EstadoTramo& t, const PlanoPoligono&) {
    t.color = color;
    return FuenteTramo::Color;
  }
  void PonFila(EstadoTramo&, int, int) {}
};

struct DeTextura {
  const Textura& textura;
  int suavizado;
  const Esquina3d &a, &b, &c;
  Rampa u, v;

  FuenteTramo Prepara(EstadoTramo& t, const PlanoPoligono& plano) {
    u = plano.Reparte(a.u, b.u, c.u);
    v = plano.Reparte(a.v, b.v, c.v);
    t.PonTextura(textura, AFijo(u.dx), AFijo(v.dx), AFijo(u.dy), AFijo(v.dy), suavizado);
    return suavizado > 0 ? FuenteTramo::TexturaSuave : FuenteTramo::Textura;
  }
  void PonFila(EstadoTramo& t, int x, int y) {
    t.u = AFijo(u.En(x, y));
    t.v = AFijo(v.En(x, y));
  }
};

struct DeTexturaQueCubre : DeTextura {
  const Hoja3d& hoja;
  uint32_t profundidad;

  void PonFila(EstadoTramo& t, int x, int y) {
    DeTextura::PonFila(t, x, y);
    std::fill_n(hoja.z32 + (t.destino - hoja.color), t.cuenta, profundidad);
  }
};

}  // namespace

void RasterizaTextura(const Hoja3d& hoja, std::span<const Esquina3d> cara, const Textura& textura,
                      int suavizado, PruebaTramo prueba) {
  if (cara.size() < 3) return;
  Rasteriza(hoja, cara, prueba, DeTextura{textura, suavizado, cara[0], cara[1], cara.back(), {}, {}});
}

void RasterizaEncima(const Hoja3d& hoja, std::span<const Esquina3d> cara, const Textura& textura,
                     int suavizado, uint32_t profundidad) {
  if (cara.size() < 3) return;
  Rasteriza(
      {.color = hoja.color, .sitio = hoja.sitio}, cara, PruebaTramo::Todos,
      DeTexturaQueCubre{{textura, suavizado, cara[0], cara[1], cara.back(), {}, {}}, hoja, profundidad});
}

void RasterizaColor(const Hoja3d& hoja, std::span<const Esquina3d> cara, uint16_t color, PruebaTramo prueba) {
  Rasteriza(hoja, cara, prueba, DeColor{color});
}

void RasterizaFondo(const Hoja3d& hoja, std::span<const Esquina3d> cara, uint16_t color,
                    uint32_t profundidad) {
  if (cara.size() < 3 || !CubreAlgo(cara)) return;
  RecorreFilas(cara, hoja.sitio, [&](int y, int x0, int x1) {
    const ptrdiff_t fila = static_cast<ptrdiff_t>(y - hoja.sitio.y) * hoja.sitio.ancho - hoja.sitio.x;
    for (ptrdiff_t i = fila + x0; i < fila + x1; ++i) {
      if ((hoja.z32[i] & 0xFFFF) != kProfundidadVacia) continue;
      hoja.z32[i] = profundidad;
      hoja.color[i] = color;
    }
  });
}
