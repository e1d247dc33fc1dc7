// Draws polygons, with textures, masks and depth.
#include <algorithm>
#include <cmath>
#include <limits>
#include <numeric>

#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/FilasPoligono.h"
#include "Medios/LibreriaGrafica/MascaraGrafica.h"
#include "Medios/LibreriaGrafica/Superficie.h"
#include "Medios/LibreriaGrafica/Tramo.h"

namespace {

// The box around the corners, each rounded down; empty when one is no number or too far away to count.
template <class Esquina>
Rect Caja(std::span<const Esquina> esquinas) {
  constexpr float kLejos = 1 << 29;
  int x0 = std::numeric_limits<int>::max(), y0 = x0, x1 = std::numeric_limits<int>::min(), y1 = x1;
  for (const Esquina& e : esquinas) {
    if (!(std::abs(e.x) < kLejos && std::abs(e.y) < kLejos)) return {};
    const int x = mates::Suelo(e.x), y = mates::Suelo(e.y);
    x0 = std::min(x0, x), x1 = std::max(x1, x);
    y0 = std::min(y0, y), y1 = std::max(y1, y);
  }
  return esquinas.empty() ? Rect{} : Rect{x0, y0, x1 - x0, y1 - y0};
}

// An unscaled mask lies on whole pixels.
Punto2 OrigenDe(const MascaraPoligono& m) {
  return m.escala == 1 ? Punto2{std::floor(m.origen.x), std::floor(m.origen.y)} : m.origen;
}

// Fetches the mask's bytes for stretches of rows.
class LectorMascara {
 public:
  explicit LectorMascara(const MascaraPoligono& m)
      : mascara(*m.mascara), origen(OrigenDe(m)), paso(1 / m.escala), adelanto(m.escala != 1) {}

  // The longest stretch whose bytes fit into a mask row.
  int Maximo() const {
    return std::clamp(mates::Suelo((static_cast<double>(bytes.size()) - 2) / paso) - 2, 1, 1 << 20);
  }

  // False when the mask hides the whole row.
  bool Pon(EstadoTramo& t, int x, int y) {
    const double desde = EnMascara(x + adelanto - origen.x);
    const int columna = mates::Suelo(desde), cuenta = mates::Techo((t.cuenta + adelanto) * paso + adelanto);
    if (!mascara.Cabe(cuenta, 0)) return false;
    t.mascara = bytes.data();
    t.xMascara = AFijo(desde - columna);
    t.pasoMascara = AFijo(paso);
    return !mascara.FilaMascara(mates::Suelo(EnMascara(y - origen.y)), columna, cuenta, bytes, 0);
  }

 private:
  // Never so far away that a mask can't add to it.
  double EnMascara(double v) const { return std::clamp(v * paso, -0x1p28, 0x1p28); }

  MascaraGrafica& mascara;
  Punto2 origen;
  double paso;   // mask bytes for one pixel
  int adelanto;  // a scaled mask is read at the right edge of each pixel: 1
  FilaDeMascara bytes;
};

// What is drawn where a mask lets pixels through, and where it hides them.
struct PruebasMascara {
  PruebaTramo vista, oculta;
};
constexpr PruebasMascara kPorColor{PruebaTramo::MascaraLibre, PruebaTramo::MascaraPuesta};
constexpr PruebasMascara kPorTextura{PruebaTramo::MascaraVista, PruebaTramo::MascaraOculta};

// Draws every row. preparaFila sets the source's registers for a stretch that starts at (x, y).
template <class Esquina, class PreparaFila>
void Rellena(const AreaDibujo& area, std::span<const Esquina> esquinas, EstadoTramo& t, FuenteTramo fuente,
             unsigned modo, const MascaraPoligono& m, const PruebasMascara& pruebas,
             PreparaFila&& preparaFila) {
  const AreaDibujo::Visible visible = area.Recorta(Caja(esquinas));
  const bool conMascara = m.mascara && m.mascara->TienePiezas() && m.escala > 0;
  if (!visible || (m.soloOculto && !conMascara)) return;
  const RutinaTramo rutina = GetRutinaTramo(fuente,
                                            !conMascara    ? PruebaTramo::Todos
                                            : m.soloOculto ? pruebas.oculta
                                                           : pruebas.vista,
                                            modo & 15);
  if (!rutina) return;

  const Rect& sitio = area.Sitio();
  const Rect limite{visible.r.x - sitio.x, visible.r.y - sitio.y, visible.r.ancho, visible.r.alto};
  const auto prepara = [&](int y, int x0, int x1) {
    t.destino = area.GetSuperficie()->Fila(sitio.y + y) + sitio.x + x0;
    t.cuenta = x1 - x0;
    preparaFila(x0, y);
  };
  if (!conMascara) {
    RecorreFilas(esquinas, limite, [&](int y, int x0, int x1) {
      prepara(y, x0, x1);
      rutina(t);
    });
    return;
  }
  LectorMascara lector(m);
  RecorreFilas(esquinas, limite, [&](int y, int x0, int x1) {
    for (int x = x0; x < x1; x += lector.Maximo()) {
      prepara(y, x, std::min(x + lector.Maximo(), x1));
      if (lector.Pon(t, x, y)) rutina(t);
    }
  });
}

void RellenaTextura(const AreaDibujo& area, std::span<const EsquinaTextura> esquinas, const Textura& textura,
                    int suavizado, unsigned modo, const MascaraPoligono& m, const PruebasMascara& pruebas) {
  if (esquinas.size() < 3 || !textura.colores) return;
  const PlanoPoligono plano(esquinas);
  if (!plano.Visible()) return;
  const EsquinaTextura &a = esquinas[0], &b = esquinas[1], &c = esquinas.back();
  const Rampa u = plano.Reparte(a.u, b.u, c.u), v = plano.Reparte(a.v, b.v, c.v);
  EstadoTramo t;
  t.PonTextura(textura, AFijo(u.dx), AFijo(v.dx), AFijo(u.dy), AFijo(v.dy), suavizado);
  Rellena(area, esquinas, t, suavizado > 0 ? FuenteTramo::TexturaSuave : FuenteTramo::Textura, modo, m,
          pruebas, [&](int x, int y) {
            t.u = AFijo(u.En(x, y));
            t.v = AFijo(v.En(x, y));
          });
}

}  // namespace

void AreaDibujo::RellenaPoligono(std::span<const Punto2> esquinas, uint16_t color, unsigned modo,
                                 const MascaraPoligono& m) const {
  EstadoTramo t;
  t.color = color;
  Rellena(*this, esquinas, t, FuenteTramo::Color, modo, m, kPorColor, [](int, int) {});
}

void AreaDibujo::RellenaPoligonoTexturado(std::span<const EsquinaTextura> esquinas, const Textura& textura,
                                          int suavizado, unsigned modo, const MascaraPoligono& m) const {
  RellenaTextura(*this, esquinas, textura, suavizado, modo, m, kPorTextura);
}

void AreaDibujo::FundePoligono(std::span<const EsquinaTextura> esquinas, const Textura& niveles,
                               const CopiaEscena& copia, Punto2 desde, const MascaraPoligono& m) const {
  const Rect caja = Caja(esquinas);
  const Visible visible = Recorta(caja);
  if (!visible) return;

  // The levels are drawn like any texture, over a sheet of zeros and in colours that are the levels
  // themselves.
  Superficie hoja(visible.r.ancho, visible.r.alto), escena(visible.r.ancho, visible.r.alto);
  const float x = static_cast<float>(caja.x + visible.saltaX),
              y = static_cast<float>(caja.y + visible.saltaY);
  std::vector<EsquinaTextura> movidas(esquinas.begin(), esquinas.end());
  for (EsquinaTextura& e : movidas) e.x -= x, e.y -= y;
  MascaraPoligono movida = m;
  movida.origen = {m.origen.x - x, m.origen.y - y};
  std::array<uint16_t, 256> numeros;
  std::iota(numeros.begin(), numeros.end(), uint16_t{0});
  Textura textura = niveles;
  textura.colores = numeros.data();
  RellenaTextura(AreaDibujo(hoja), movidas, textura, 0, kSolido, movida, kPorColor);

  const Punto2 origen = OrigenDe(m);
  copia(escena,
        {std::floor(desde.x) + (x - origen.x) / m.escala, std::floor(desde.y) + (y - origen.y) / m.escala},
        1 / m.escala);
  for (int fila = 0; fila < visible.r.alto; ++fila) {
    uint16_t* d = superficie->Fila(visible.r.y + fila) + visible.r.x;
    const uint16_t *s = escena.Fila(fila), *nivel = hoja.Fila(fila);
    for (int i = 0; i < visible.r.ancho; ++i)
      d[i] = op565::Nivel{std::min<int>(nivel[i], 32)}.Uno(s[i], d[i]);
  }
}
