// Fonts drawn with a pen: each letter is a few strokes on a grid, and each font of the file is made from the
// same strokes at its own size.
//
//   [ .FUENTES ( [ .NOMBRE FONT_26 .ALTURAS ( 19 14 5 5 ) .PLUMA ( 3 3 ) .FINA ( 2 2 ) .UNIDAD 1.8 ] )
//     .LETRAS ( ( L 5 ( 0 10 0 0 ) ( 0 0 5 0 ) ) ) .SIGNOS ( ( ´ 2 ( 0 8.4 2 10 ) ) ) ]
//
// A letter is its character, its width and its strokes: x y x y ..., from 0 on the line to 7 for small
// letters and 10 for capitals, -3 below the line. A stroke bends in curves; where two strokes meet there is a
// corner; a single x y is a dot. Of a font, ALTURAS are the pixels of a capital, of a small letter, below the
// line and above a capital; PLUMA is the thickness of upright and of level strokes, FINA that of SIGNOS;
// UNIDAD is the width of a column of the letters' grid, INCLINA how far they lean for each pixel up. See also
// FuenteDibujada::Escribe.
#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "Base/utils/ElementoNotacion.h"
#include "EscritorFuente.h"
#include "Generadores.h"

namespace {

struct Punto {
  float x, y;
};
using Trazo = std::vector<Punto>;

constexpr int kMuestras = 8;  // a pixel's ink is counted on 8 x 8 points

// From the letters' grid to one font's pixels, in which y grows downwards.
class Regla {
 public:
  Regla(const ElementoNotacion& fuente, const char* nombrePluma) {
    const auto numero = [&fuente](const char* clave, int i) {
      const ElementoNotacion* const lista = fuente.GetHijo(clave);
      if (!lista || i >= lista->NumHijos()) throw std::runtime_error(std::string("a font lacks ") + clave);
      return lista->GetHijoPorIndice(i)->ComoReal();
    };
    mayuscula = numero("ALTURAS", 0);
    minuscula = numero("ALTURAS", 1);
    bajo = numero("ALTURAS", 2);
    linea = numero("ALTURAS", 3) + mayuscula;
    pluma = {numero(nombrePluma, 0) / 2, numero(nombrePluma, 1) / 2};
    unidad = fuente.GetReal("UNIDAD", 1);
    inclina = fuente.GetReal("INCLINA", 0);
  }

  Punto Pluma() const { return pluma; }  // half its width and height
  int Alto() const { return static_cast<int>(linea + bajo); }
  int Ancho(float ancho) const {
    return static_cast<int>(std::ceil(AnchoRecto(ancho) + inclina * mayuscula));
  }

  // Where the middle of the pen goes for a stroke of a letter of this width. Level and upright strokes lie on
  // whole pixels; dots are as high as they are wide.
  Trazo Pixeles(const Trazo& trazo, float ancho) const {
    const float columna = ancho > 0 ? (AnchoRecto(ancho) - 2 * pluma.x) / ancho : unidad;
    const auto pixel = [&](Punto p, bool enteroX, bool enteroY) {
      const float x = p.x * columna, y = Altura(p.y), alto = enteroY ? std::round(y) : y;
      return Punto{pluma.x + (enteroX ? std::round(x) : x) + inclina * alto, linea - pluma.y - alto};
    };
    if (trazo.size() == 1) {
      const Punto p = pixel(trazo[0], true, true);
      return {p, {p.x, p.y - 2 * (pluma.x - pluma.y) - 0.01f}};
    }
    Trazo pixeles;
    for (size_t i = 0; i < trazo.size(); ++i) {
      const Punto &p = trazo[i], &antes = trazo[i > 0 ? i - 1 : 1],
                  &luego = trazo[i + 1 < trazo.size() ? i + 1 : i - 1];
      pixeles.push_back(pixel(p, p.x == antes.x || p.x == luego.x, p.y == antes.y || p.y == luego.y));
    }
    return pixeles;
  }

 private:
  float AnchoRecto(float ancho) const { return std::round(ancho * unidad + 2 * pluma.x); }

  // Of the pen's lower edge over the line, so that its upper edge reaches the height of the letters.
  float Altura(float y) const {
    const float grosor = 2 * pluma.y;
    if (y < 0) return y * bajo / 3;
    if (y <= 7) return y * (minuscula - grosor) / 7;
    if (y <= 10) return minuscula - grosor + (y - 7) * (mayuscula - minuscula) / 3;
    return mayuscula - grosor + (y - 10) * mayuscula / 10;
  }

  Punto pluma;
  float mayuscula, minuscula, bajo, linea, unidad, inclina;
};

// The same way with its bends rounded as far as the straight pieces between them allow.
Trazo Curva(const Trazo& t) {
  const auto largo = [&](size_t i) { return std::hypot(t[i + 1].x - t[i].x, t[i + 1].y - t[i].y); };
  const auto sitio = [&](size_t i) { return i == 0 || i + 2 == t.size() ? largo(i) : largo(i) / 2; };
  Trazo curva = {t.front()};
  for (size_t i = 1; i + 1 < t.size(); ++i) {
    const float r = std::min(sitio(i - 1), sitio(i));
    const auto hacia = [&](size_t otro, float lejos) {
      const float parte = lejos / std::hypot(t[otro].x - t[i].x, t[otro].y - t[i].y);
      return Punto{t[i].x + (t[otro].x - t[i].x) * parte, t[i].y + (t[otro].y - t[i].y) * parte};
    };
    // A quarter of a circle, near enough.
    const Punto a = hacia(i - 1, r), b = hacia(i - 1, r * 0.448f), c = hacia(i + 1, r * 0.448f),
                d = hacia(i + 1, r);
    constexpr int kPasos = 8;
    for (int k = 0; k <= kPasos; ++k) {
      const float v = static_cast<float>(k) / kPasos, u = 1 - v;
      const float pa = u * u * u, pb = 3 * u * u * v, pc = 3 * u * v * v, pd = v * v * v;
      curva.push_back({pa * a.x + pb * b.x + pc * c.x + pd * d.x, pa * a.y + pb * b.y + pc * c.y + pd * d.y});
    }
  }
  curva.push_back(t.back());
  return curva;
}

// Takes the pen's strokes and tells how much ink each pixel got.
class Papel {
 public:
  Papel(int ancho, int alto, Punto p)
      : glifo(ancho, alto), mojado(glifo.tinta.size() * kMuestras * kMuestras), pluma(p) {}

  void Pinta(const Trazo& t) {
    for (size_t i = 0; i + 1 < t.size(); ++i) {
      if (t[i].x == t[i + 1].x && t[i].y == t[i + 1].y) continue;
      PintaPieza(t[i], t[i + 1], i == 0, i + 2 == t.size());
    }
  }

  GlifoDibujado Glifo() {
    const int linea = glifo.ancho * kMuestras;
    for (int y = 0; y < glifo.alto * kMuestras; ++y)
      for (int x = 0; x < linea; ++x)
        if (mojado[static_cast<size_t>(y) * linea + x]) {
          uint8_t& tinta = glifo.En(x / kMuestras, y / kMuestras);
          tinta = static_cast<uint8_t>(std::min(255, tinta + 256 / (kMuestras * kMuestras)));
        }
    return glifo;
  }

 private:
  // A stroke's free ends are cut along the grid: steep ones level, the others upright.
  struct Corte {
    Corte(Punto fin, Punto antes, Punto pluma)
        : deAltura(std::abs(fin.y - antes.y) > 0.5f * std::abs(fin.x - antes.x)) {
      const float d = deAltura ? fin.y - antes.y : fin.x - antes.x;
      signo = d < 0 ? -1.0f : 1.0f;
      donde = signo * (deAltura ? fin.y : fin.x) + (deAltura ? pluma.y : pluma.x);
    }
    bool Deja(Punto p) const { return signo * (deAltura ? p.y : p.x) <= donde; }
    bool deAltura;
    float signo, donde;
  };

  void PintaPieza(Punto a, Punto b, bool libreA, bool libreB) {
    const Corte corteA(a, b, pluma), corteB(b, a, pluma);
    // Measured in pens, the pen is round.
    const float dx = (b.x - a.x) / pluma.x, dy = (b.y - a.y) / pluma.y, largo2 = dx * dx + dy * dy;
    const float lejos = 3 * std::max(pluma.x, pluma.y);
    const auto desde = [&](float p, float q) {
      return std::max(0, static_cast<int>((std::min(p, q) - lejos) * kMuestras));
    };
    const auto hasta = [&](float p, float q, int limite) {
      return std::min(limite * kMuestras, static_cast<int>((std::max(p, q) + lejos) * kMuestras));
    };
    for (int j = desde(a.y, b.y); j < hasta(a.y, b.y, glifo.alto); ++j) {
      for (int i = desde(a.x, b.x); i < hasta(a.x, b.x, glifo.ancho); ++i) {
        const Punto p{(static_cast<float>(i) + 0.5f) / kMuestras, (static_cast<float>(j) + 0.5f) / kMuestras};
        if ((libreA && !corteA.Deja(p)) || (libreB && !corteB.Deja(p))) continue;
        const float px = (p.x - a.x) / pluma.x, py = (p.y - a.y) / pluma.y;
        const float t = std::clamp((px * dx + py * dy) / largo2, libreA ? -1e6f : 0.0f, libreB ? 1e6f : 1.0f);
        const float ex = px - t * dx, ey = py - t * dy;
        if (ex * ex + ey * ey <= 1) mojado[static_cast<size_t>(j) * glifo.ancho * kMuestras + i] = true;
      }
    }
  }

  GlifoDibujado glifo;
  std::vector<bool> mojado;
  Punto pluma;
};

struct Letra {
  uint8_t codigo;
  float ancho;
  std::vector<Trazo> trazos;
};

Letra LeeLetra(const ElementoNotacion& e) {
  if (e.NumHijos() < 2) throw std::runtime_error("has a letter without a character and a width");
  Letra letra{CodigoLetra(*e.GetHijoPorIndice(0)), e.GetHijoPorIndice(1)->ComoReal(), {}};
  for (int i = 2; i < e.NumHijos(); ++i) {
    const ElementoNotacion& numeros = *e.GetHijoPorIndice(i);
    if (numeros.NumHijos() < 2 || numeros.NumHijos() % 2)
      throw std::runtime_error(std::string(e.GetHijoPorIndice(0)->ComoTexto()) +
                               " has a stroke that isn't x y x y ...");
    Trazo& trazo = letra.trazos.emplace_back();
    for (int k = 0; k < numeros.NumHijos(); k += 2)
      trazo.push_back({numeros.GetHijoPorIndice(k)->ComoReal(), numeros.GetHijoPorIndice(k + 1)->ComoReal()});
  }
  return letra;
}

}  // namespace

void GeneraTrazos(const ElementoNotacion& fuente, const std::filesystem::path& carpeta, const std::string&) {
  const ElementoNotacion* const fuentes = fuente.GetHijo("FUENTES");
  for (int f = 0; fuentes && f < fuentes->NumHijos(); ++f) {
    const ElementoNotacion& datos = *fuentes->GetHijoPorIndice(f);
    FuenteDibujada dibujada;
    for (const auto& [clave, pluma] : {std::pair("LETRAS", "PLUMA"), {"SIGNOS", "FINA"}}) {
      const ElementoNotacion* const letras = fuente.GetHijo(clave);
      const Regla regla(datos, pluma);
      for (int i = 0; letras && i < letras->NumHijos(); ++i) {
        const Letra letra = LeeLetra(*letras->GetHijoPorIndice(i));
        Papel papel(regla.Ancho(letra.ancho), regla.Alto(), regla.Pluma());
        for (const Trazo& trazo : letra.trazos) papel.Pinta(Curva(regla.Pixeles(trazo, letra.ancho)));
        dibujada.glifos[letra.codigo] = papel.Glifo();
      }
    }
    dibujada.Escribe(datos, carpeta);
  }
}
