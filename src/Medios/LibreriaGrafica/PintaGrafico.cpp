// Pictures on a drawing area: placed by their hot spot, cut to the area and drawn row by row, at one to one
// or stretched, still or swaying like something under water.
#include <algorithm>
#include <cmath>

#include "Base/utils/Matematica.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Estirado.h"
#include "Medios/LibreriaGrafica/Grafico.h"
#include "Medios/LibreriaGrafica/MascaraGrafica.h"
#include "Medios/LibreriaGrafica/PaletaGrafica.h"
#include "Medios/LibreriaGrafica/Superficie.h"

namespace {

int Suelo(float v) { return mates::AEntero(std::floor(v)); }
int Resta(int a, int b) { return mates::AEntero(static_cast<double>(a) - b); }
int Entera(int64_t fijo) { return static_cast<int>(fijo >> 16); }

// Pushes each row to the right by a slow wave. What that uncovers at the left takes a colour.
struct Onda {
  float fase;
  uint16_t hueco;

  // filas counts from the picture's top; t.x has unidad to a column. Gives the pixels uncovered.
  int Empuja(TrozoFila& t, float filas, int unidad) const {
    const double f = fase + 2 * filas;
    const int columnas = std::max(
        0, mates::AEntero(std::floor(2.25 * mates::Seno(0.032 * f) + 0.75 * mates::Coseno(0.025 * f))) + 6);
    if (t.x >= columnas * unidad) {
      t.x -= columnas * unidad;
      return 0;
    }
    const int n = std::min(columnas, t.cuenta);
    std::fill_n(t.destino, n, hueco);
    t.destino += n;
    t.cuenta -= n;
    return n;
  }
};

// What all rows of one drawing share.
class Pincel {
 public:
  Pincel(const Grafico& g, const OpcionesGrafico& o, unsigned modo, bool escalado)
      : grafico(g),
        mascara(o.mascara && o.mascara->TienePiezas() ? o.mascara : nullptr),
        rutina(g.GetRutinaFila(modo, escalado, mascara != nullptr)) {
    PaletaGrafica* const paleta = o.paleta ? o.paleta : g.paleta;
    if (rutina && paleta) colores = paleta->Fila(o.fila);
    if (mascara) bytes.fill(kVisible);  // a mask may know nothing at this level
  }

  // False: nothing is drawn. columnas is what a row asks of the mask.
  bool Sirve(int columnas, const OpcionesGrafico& o) const {
    return rutina && (!mascara || mascara->Cabe(columnas, o.nivelMascara));
  }

  bool ConMascara() const { return mascara != nullptr; }

  void Pinta(TrozoFila& t) {
    t.colores = colores;
    rutina(grafico, t);
  }

  // pide(mask, bytes) fetches the mask's row and answers whether all of it is hidden.
  template <class Pide>
  void Pinta(TrozoFila& t, const Pide& pide) {
    if (t.cuenta <= 0 || (mascara && pide(*mascara, bytes))) return;
    t.mascara = bytes.data();
    Pinta(t);
  }

 private:
  const Grafico& grafico;
  MascaraGrafica* mascara;
  RutinaFila rutina;
  const uint16_t* colores = nullptr;
  FilaDeMascara bytes;
};

void PintaDirecto(const AreaDibujo& area, int x, int y, const Grafico& g, const OpcionesGrafico& o,
                  const Onda* onda) {
  const auto visible = area.Recorta({Resta(x, g.puntoX), Resta(y, g.puntoY), g.Ancho(), g.Alto()});
  if (!visible) return;
  const Rect& r = visible.r;
  Pincel pincel(g, o, onda ? o.modo : o.modo & 15, false);
  if (!pincel.Sirve(r.ancho, o)) return;

  const bool otroLado = !onda && (o.modo & kEspejado);
  const int columna = otroLado ? std::max(0, g.Ancho() - r.ancho - visible.saltaX) : visible.saltaX;
  Superficie& s = *area.GetSuperficie();
  TrozoFila todo{.destino = s.Fila(r.y) + r.x,
                 .cuenta = r.ancho,
                 .fila = visible.saltaY,
                 .x = columna,
                 .nivel = o.nivel,
                 .filas = r.alto,
                 .salto = s.Paso()};
  if (!onda && !pincel.ConMascara()) {
    pincel.Pinta(todo);
    return;
  }
  for (int i = 0; i < r.alto; ++i) {
    TrozoFila t = todo;
    t.filas = 1;
    t.fila += i;
    t.destino += i * s.Paso();
    const int hueco = onda ? onda->Empuja(t, static_cast<float>(t.fila), 1) : 0;
    pincel.Pinta(t, [&](MascaraGrafica& m, FilaDeMascara& bytes) {
      if (onda || o.escalaMascara == 1)
        return m.FilaMascara(t.fila, t.x + hueco, t.cuenta, bytes, o.nivelMascara);
      const auto enMascara = [&](int p) { return mates::AEntero(static_cast<float>(p) * o.escalaMascara); };
      return m.FilaMascaraEscala(enMascara(t.fila), enMascara(t.x), t.cuenta, bytes, o.escalaMascara);
    });
  }
}

void PintaEstirado(const AreaDibujo& area, float x, float y, float escala, const Grafico& g,
                   const OpcionesGrafico& o, const Onda* onda) {
  const float izquierda = x - g.puntoX * escala, arriba = y - g.puntoY * escala;
  const Estirado e(izquierda, arriba, escala, g.Ancho(), g.Alto());
  const auto visible = area.Recorta(e.sitio);
  if (!visible) return;
  const Rect& r = visible.r;
  const int tramo = e.Tramo(r.ancho);
  Pincel pincel(g, o, o.modo & 15, true);
  if (!pincel.Sirve(tramo, o)) return;

  // A mask with a scale of its own is walked beside the picture.
  const EjeEstirado mh(izquierda * o.escalaMascara, e.h.factor * o.escalaMascara),
      mv(arriba * o.escalaMascara, e.v.factor * o.escalaMascara);
  const int columnaMascara = Entera(mh.Desde(visible.saltaX));
  int64_t filaMascara = mv.Desde(visible.saltaY);

  const int u = static_cast<int>(std::min<int64_t>(e.h.Desde(visible.saltaX), INT32_MAX));
  const int paso = static_cast<int>(e.h.paso);
  const int64_t v = e.v.Desde(visible.saltaY);
  for (int i = 0; i < r.alto; ++i, filaMascara += mv.paso) {
    const int fila = std::min(Entera(v + i * e.v.paso), g.Alto() - 1);
    TrozoFila t{.destino = area.GetSuperficie()->Fila(r.y + i) + r.x,
                .cuenta = r.ancho,
                .fila = fila,
                .x = u,
                .paso = paso,
                .nivel = o.nivel};
    const int hueco = onda ? onda->Empuja(t, static_cast<float>(Entera(v) + i) * e.v.factor, 1 << 16) : 0;
    pincel.Pinta(t, [&](MascaraGrafica& m, FilaDeMascara& bytes) {
      if (o.escalaMascara != 1)
        return m.FilaMascaraEscala(Entera(filaMascara), columnaMascara, tramo, bytes, o.escalaMascara);
      return m.FilaMascara(fila, Entera(t.x + int64_t{hueco} * paso), tramo, bytes, o.nivelMascara);
    });
  }
}

}  // namespace

void AreaDibujo::PintaGrafico(int x, int y, const Grafico* g, const OpcionesGrafico& o) const {
  if (g) PintaDirecto(*this, x, y, *g, o, nullptr);
}

void AreaDibujo::PintaGraficoF(float x, float y, float escala, const Grafico* g,
                               const OpcionesGrafico& o) const {
  if (!g) return;
  if (escala == 1)
    PintaDirecto(*this, Suelo(x), Suelo(y), *g, o, nullptr);
  else
    PintaEstirado(*this, x, y, escala, *g, o, nullptr);
}

void AreaDibujo::PintaGraficoOndaF(float x, float y, float escala, float fase, uint16_t hueco,
                                   const Grafico* g, const OpcionesGrafico& o) const {
  if (!g) return;
  const Onda onda{fase, hueco};
  if (escala == 1)
    PintaDirecto(*this, Suelo(x), Suelo(y), *g, o, &onda);
  else
    PintaEstirado(*this, x, y, escala, *g, o, &onda);
}

Rect AreaDibujo::RectGraficoF(float x, float y, float escala, const Grafico* g) {
  if (!g || g->Vacio()) return {};
  if (escala == 1) return {Resta(Suelo(x), g->puntoX), Resta(Suelo(y), g->puntoY), g->Ancho(), g->Alto()};
  return Estirado(x - g->puntoX * escala, y - g->puntoY * escala, escala, g->Ancho(), g->Alto()).sitio;
}
