#include "Medios/EngineGrafico/GEObjetoSilueta.h"

#include <algorithm>
#include <climits>
#include <memory>
#include <span>
#include <utility>

#include "Base/utils/Matematica.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Medios/EngineGrafico/GEItemDibujo.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/MascaraGrafica.h"

// Which pixels of a picture are solid.
class GEObjetoSilueta::Mancha {
 public:
  // Empty for a picture that isn't made of runs.
  explicit Mancha(const Grafico* g) {
    if (const auto* indices = dynamic_cast<const GraficoTramos<uint8_t>*>(g)) Copia(*indices);
    if (const auto* colores = dynamic_cast<const GraficoTramos<uint16_t>*>(g)) Copia(*colores);
  }

  // Each row from the polygon's leftmost point in it to the rightmost. Its hot spot is the picture's origin.
  explicit Mancha(const std::vector<Punto2>& poligono) {
    if (poligono.size() < 3) return;
    const auto [x0, x1] = std::ranges::minmax(poligono, {}, &Punto2::x);
    const auto [y0, y1] = std::ranges::minmax(poligono, {}, &Punto2::y);
    if (!(x1.x - x0.x < kLadoMaximo && y1.y - y0.y < kLadoMaximo)) return;
    Crea(mates::AEntero(x1.x - x0.x) + 1, mates::AEntero(y1.y - y0.y) + 1);
    punto = {-mates::Suelo(x0.x), -mates::Suelo(y0.y)};
    std::vector<std::pair<int, int>> filas(static_cast<size_t>(alto), {INT_MAX, 0});
    const auto pixel = [&, x = x0.x, y = y0.y](size_t i) {
      const Punto2 p = poligono[i % poligono.size()];
      return PuntoEntero2{mates::AEntero(p.x - x), mates::AEntero(p.y - y)};
    };
    for (size_t i = 0; i < poligono.size(); ++i) {
      const PuntoEntero2 a = pixel(i), b = pixel(i + 1);
      for (int y = std::min(a.y, b.y); a.y != b.y && y <= std::max(a.y, b.y); ++y) {
        const int x = a.x + (b.x - a.x) * (y - a.y) / (b.y - a.y);
        auto& [desde, fin] = filas[static_cast<size_t>(y)];
        desde = std::min(desde, x);
        fin = std::max(fin, x);
      }
    }
    for (int y = 0; const auto& [desde, fin] : filas) Llena(y++, desde, fin);
  }

  bool Lleno(int x, int y) const { return llenos[Sitio(x, y)]; }  // also within its margin

  int ancho = 0, alto = 0;
  PuntoEntero2 punto;

 private:
  static constexpr int kMargen = 3, kLadoMaximo = 4096;

  size_t Sitio(int x, int y) const {
    return static_cast<size_t>((y + kMargen) * (ancho + 2 * kMargen) + x + kMargen);
  }
  void Crea(int w, int h) {
    ancho = w;
    alto = h;
    llenos.resize(static_cast<size_t>((w + 2 * kMargen) * (h + 2 * kMargen)));
  }
  void Llena(int y, int desde, int fin) {
    if (desde < fin) std::fill_n(&llenos[Sitio(desde, y)], fin - desde, 1);
  }
  template <class Pixel>
  void Copia(const GraficoTramos<Pixel>& g) {
    if (g.Ancho() > kLadoMaximo || g.Alto() > kLadoMaximo) return;
    Crea(g.Ancho(), g.Alto());
    punto = {g.puntoX, g.puntoY};
    for (int y = 0; y < alto; ++y)
      for (const TramoFila& t : g.Fila(y))
        if (!t.esBorde) Llena(y, t.desde, t.fin);
  }

  std::vector<uint8_t> llenos;
};

namespace {

// Hides what another mask shows, and shows what that hides.
class MascaraInversa final : public MascaraGrafica {
 public:
  explicit MascaraInversa(std::unique_ptr<MascaraGrafica> m) : otra(std::move(m)) { nivel = otra->Nivel(); }

  void Posiciona(const Rect& r) override { otra->Posiciona(r); }
  bool FilaMascara(int fila, int x, int cuenta, FilaDeMascara& bytes, int nivelPedido) override {
    return Invierte(otra->FilaMascara(fila, x, cuenta, bytes, nivelPedido), cuenta, bytes);
  }
  bool FilaMascaraEscala(int fila, int x, int cuenta, FilaDeMascara& bytes, float escala) override {
    return Invierte(otra->FilaMascaraEscala(fila, x, cuenta, bytes, escala), cuenta, bytes);
  }
  float Zoom() const override { return otra->Zoom(); }
  std::unique_ptr<MascaraGrafica> TomaRecorte(const Rect& r, int umbral) override {
    return std::make_unique<MascaraInversa>(otra->TomaRecorte(r, umbral));
  }

 private:
  static bool Invierte(bool todoOculto, int cuenta, FilaDeMascara& bytes) {
    for (uint8_t& b : std::span(bytes).first(static_cast<size_t>(std::max(cuenta, 0))))
      b = todoOculto || b == kOculto ? kVisible : kOculto;
    return false;
  }

  std::unique_ptr<MascaraGrafica> otra;
};

bool ConAlias() { return parametrosGlobales && parametrosGlobales->Dato("SILUETAS_CON_ALIAS").ComoBool(); }

}  // namespace

GEObjetoSilueta::GEObjetoSilueta(const GEItemDibujo& i, size_t p)
    : conAlias(ConAlias()), item(&i), parte(p) {}
GEObjetoSilueta::GEObjetoSilueta(Contorno c) : conAlias(ConAlias()), contorno(std::move(c)) {}

uint16_t GEObjetoSilueta::ColorDeFila(int desdeAbajo) const {
  const int pasos = luz == Luz::Nivel ? 31 - nivel : barrido - desdeAbajo;
  if (luz == Luz::Apagada || pasos < 0 || pasos > 31) return 0;
  return op565::Resta().Uno(static_cast<uint16_t>(pasos << 11 | pasos << 6 | pasos), color);
}

// Two columns and one row larger on each side.
void GEObjetoSilueta::Construye(const Mancha& m, BufferRaster& grafico) {
  const int ancho = m.ancho + 4, alto = m.alto + 2;
  grafico.Empieza(ancho);
  grafico.puntoX = m.punto.x + 2;
  grafico.puntoY = m.punto.y + 1;
  masAlta = std::max(masAlta, alto);
  std::vector<uint16_t> colores(static_cast<size_t>(ancho));
  std::vector<ClaseTramo> clases(colores.size());
  for (int y = -1; y <= m.alto; ++y) {
    const uint16_t suyo = ColorDeFila(m.alto - y);
    std::ranges::fill(colores, suyo);
    for (int x = -2; ClaseTramo & clase : clases) {
      const bool rodea = !m.Lleno(x, y) && (m.Lleno(x - 1, y) || m.Lleno(x + 1, y) || m.Lleno(x + 1, y - 1) ||
                                            m.Lleno(x + 1, y + 1));
      clase = rodea ? ClaseTramo::Lleno : ClaseTramo::Transparente;
      ++x;
    }
    // The line keeps off the first and the last column.
    for (size_t i = 1; conAlias && i + 1 < clases.size(); ++i)
      for (const size_t lado : {i - 1, i + 1})
        if (clases[i] == ClaseTramo::Lleno && clases[lado] == ClaseTramo::Transparente) {
          clases[lado] = ClaseTramo::Borde;
          colores[lado] = op565::Mitad().Uno(suyo, 0);
        }
    grafico.AnadeFila(colores.data(), clases.data());
  }
}

bool GEObjetoSilueta::PreparaVista(size_t vista, const CamaraVista&, const Vector3&, Angulo,
                                   const EscalaVista& escala, int) {
  vistas[vista].zoom = escala.zoom;
  return true;
}

bool GEObjetoSilueta::PintaSinMascara(const AreaDibujo&, size_t vista, const CamaraVista& camara,
                                      const DesplazamientoVista&, int) {
  EnVista& v = vistas[vista];
  GEObjeto3D* const suyo = item ? item->GetParte(parte) : nullptr;
  v.figura = suyo ? suyo->GetFigura(vista) : FiguraVista{.escalaMascara = v.zoom};
  const Mancha mancha = contorno ? Mancha(contorno(camara.proyeccion)) : Mancha(v.figura.grafico);
  enPantalla[vista] = enMascara[vista] = {};
  v.figura.grafico = nullptr;
  if (mancha.ancho == 0 || mancha.alto == 0) return true;

  Construye(mancha, v.grafico);
  const FiguraVista& f = v.figura;
  v.figura.grafico = &v.grafico;
  enPantalla[vista] = AreaDibujo::RectGraficoF(f.punto.x, f.punto.y, f.escala, f.grafico);
  enMascara[vista] = Escalado(enPantalla[vista], v.zoom);
  return true;
}

void GEObjetoSilueta::PintaConMascara(const AreaDibujo& area, size_t vista, const CamaraVista&,
                                      const DesplazamientoVista& d, MascaraGrafica* mascara) {
  const FiguraVista& f = vistas[vista].figura;
  const Punto2 p = d.En(f.punto);
  const auto pinta = [&](ModoMezcla modo, MascaraGrafica* m) {
    area.PintaGraficoF(
        p.x, p.y, f.escala * d.escala, f.grafico,
        {.modo = modo, .mascara = m, .nivelMascara = f.nivelMascara, .escalaMascara = f.escalaMascara});
  };
  // The rows that a flash hasn't got to would be black.
  if (tapada != LineaTapada::Luz && luz == Luz::Nivel && mascara && mascara->TienePiezas()) {
    MascaraInversa inversa(mascara->TomaRecorte(enMascara[vista], 0));
    pinta(kSolido, &inversa);
  }
  if (tapada != LineaTapada::Sola) pinta(kSuma, conMascara ? mascara : nullptr);
}
