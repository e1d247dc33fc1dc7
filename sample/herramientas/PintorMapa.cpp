// Every line of sight is told apart by the point where it meets the ground, and what lies on it by its
// height: the highest thing on it is the one that is seen. The same search from the sun's side gives the
// shadows, and from several parts of the sky how much of it reaches a place.
#include "PintorMapa.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <cmath>
#include <limits>
#include <thread>

#include "Base/utils/GeneradorAleatorio.h"
#include "Base/utils/Matematica.h"
#include "Materiales.h"
#include "Medios/EngineGrafico/ProyeccionVista.h"

namespace {

// Calls f(i) for each i below n, on all cores.
template <class F>
void EnParalelo(int n, F f) {
  std::atomic<int> siguiente = 0;
  std::vector<std::jthread> hilos;
  for (unsigned k = 0; k < std::max(1u, std::thread::hardware_concurrency()); ++k)
    hilos.emplace_back([&] {
      for (int i; (i = siguiente++) < n;) f(i);
    });
}

constexpr float kNada = -std::numeric_limits<float>::infinity();

// The lines that look one way, in rows and columns: p(z) = b + z * e, with b on the ground.
class Haz {
 public:
  // The ground point of the first line, and the steps from there to its neighbours to the right and below.
  Haz(Punto2 primera, Punto2 derecha, Punto2 abajo, Punto2 haciaArriba, int w, int h)
      : e(haciaArriba), ancho(w), alto(h), b0(primera), columna(derecha), fila(abajo) {
    const auto area = static_cast<float>(ProductoCruz(columna, fila));
    aColumna = Punto2{fila.y, -fila.x} * (1 / area);
    aFila = Punto2{-columna.y, columna.x} * (1 / area);
  }

  Punto2 Suelo(float i, float j) const { return b0 + columna * i + fila * j; }
  // Which line passes through a point, as column and row.
  Punto2 Linea(const Vector3& p) const {
    const Punto2 b = EnPlanta(p) - e * p.z - b0;
    return {b.x * aColumna.x + b.y * aColumna.y, b.x * aFila.x + b.y * aFila.y};
  }

  Punto2 e;
  int ancho, alto;

 private:
  Punto2 b0, columna, fila, aColumna, aFila;
};

struct Toque {
  float z = kNada;
  Vector3 normal{0, 0, 1};
  uint8_t cara = 0;  // tells the sides of one thing apart
};

// A thing that stands on the ground, or a lump of leaves in the air.
class Solido {
 public:
  static Solido DePieza(const PiezaMapa& p, uint16_t cual) {
    Solido s;
    s.pieza = cual;
    s.desde = {p.caja.minX, p.caja.minY, p.base};
    s.hasta = {p.caja.maxX, p.caja.maxY, p.altura + p.caballete};
    if (p.redonda) {
      s.radio = (p.caja.maxX - p.caja.minX) / 2;
      s.centro = (s.desde + s.hasta) * 0.5f;
    } else {
      s.caras = {{{1, 0, 0}, p.caja.maxX},
                 {{-1, 0, 0}, -p.caja.minX},
                 {{0, 1, 0}, p.caja.maxY},
                 {{0, -1, 0}, -p.caja.minY}};
    }
    if (p.caballete > 0) {
      // The ridge runs along the longer side.
      const bool alLargo = p.caja.maxX - p.caja.minX >= p.caja.maxY - p.caja.minY;
      const float medio = alLargo ? (p.caja.maxY - p.caja.minY) / 2 : (p.caja.maxX - p.caja.minX) / 2;
      const float eje = alLargo ? (p.caja.maxY + p.caja.minY) / 2 : (p.caja.maxX + p.caja.minX) / 2;
      for (const float lado : {1.0f, -1.0f}) {
        const Vector3 n =
            alLargo ? Vector3{0, lado * p.caballete / medio, 1} : Vector3{lado * p.caballete / medio, 0, 1};
        s.caras.push_back({n, lado * p.caballete / medio * eje + p.altura + p.caballete});
      }
    } else {
      s.caras.push_back({{0, 0, 1}, p.altura});
    }
    return s;
  }

  static Solido Bola(Vector3 centro, float radio, uint16_t cual) {
    Solido s;
    s.pieza = cual;
    s.hojas = true;
    s.centro = centro;
    s.radio = radio;
    const Vector3 r{radio, radio, radio};
    s.desde = centro - r;
    s.hasta = centro + r;
    return s;
  }

  // Where the line leaves it upwards.
  Toque Toca(Punto2 b, Punto2 e) const {
    float baja = desde.z, alta = std::numeric_limits<float>::max();
    Toque toque;
    if (radio > 0) {
      const Punto2 d = b - EnPlanta(centro);
      const float dz = hojas ? -centro.z : 0, ez = hojas ? 1.0f : 0.0f;
      const float a = LongitudCuadrada(e) + ez, m = d.x * e.x + d.y * e.y + dz * ez;
      const float c = LongitudCuadrada(d) + dz * dz - radio * radio, disc = m * m - a * c;
      if (disc <= (hojas ? a * radio * radio * 0.5f * Mella(b) : 0)) return {};
      alta = (-m + std::sqrt(disc)) / a;
      baja = std::max(baja, (-m - std::sqrt(disc)) / a);
      toque.normal = Vector3{d.x + e.x * alta, d.y + e.y * alta, hojas ? dz + alta : 0} * (1 / radio);
    }
    for (size_t i = 0; i < caras.size(); ++i) {
      const auto& [n, lejos] = caras[i];
      const float sube = n.x * e.x + n.y * e.y + n.z, queda = lejos - n.x * b.x - n.y * b.y;
      if (sube > 0) {
        if (queda / sube >= alta) continue;
        alta = queda / sube;
        toque.normal = n * (1 / std::sqrt(LongitudCuadrada(n)));
        toque.cara = static_cast<uint8_t>(i + 1);
      } else if (sube < 0) {
        baja = std::max(baja, queda / sube);
      } else if (queda < 0) {
        return {};
      }
    }
    if (alta <= baja) return {};
    toque.z = alta;
    return toque;
  }

  Vector3 desde, hasta;  // its box
  uint16_t pieza = 0;
  bool hojas = false;

 private:
  // Leaves leave a ragged edge.
  static float Mella(Punto2 b) { return Azar(mates::Suelo(b.x * 0.6f), mates::Suelo(b.y * 0.6f), 7); }

  struct Cara {
    Vector3 n;
    float lejos;  // inside: n * p <= lejos
  };
  std::vector<Cara> caras;
  Vector3 centro;
  float radio = 0;
};

// Calls f(column, row, touch) for every line of the bundle that meets the thing.
template <class F>
void Recorre(const Haz& haz, const Solido& s, F f) {
  Limites caja{1e9f, 1e9f, -1e9f, -1e9f};
  for (int i = 0; i < 8; ++i) {
    const Punto2 l = haz.Linea(
        {i & 1 ? s.hasta.x : s.desde.x, i & 2 ? s.hasta.y : s.desde.y, i & 4 ? s.hasta.z : s.desde.z});
    caja = {std::min(caja.minX, l.x), std::min(caja.minY, l.y), std::max(caja.maxX, l.x),
            std::max(caja.maxY, l.y)};
  }
  for (int j = std::max(0, mates::Suelo(caja.minY)); j <= std::min(haz.alto - 1, mates::Techo(caja.maxY));
       ++j)
    for (int i = std::max(0, mates::Suelo(caja.minX)); i <= std::min(haz.ancho - 1, mates::Techo(caja.maxX));
         ++i)
      if (const Toque t = s.Toca(haz.Suelo(static_cast<float>(i), static_cast<float>(j)), haz.e); t.z > kNada)
        f(i, j, t);
}

// How high the things on each line reach that looks one way: what lies lower is in their shadow.
class MapaSombras {
 public:
  MapaSombras(const Limites& zona, Punto2 haciaLuz, float paso)
      : haz({zona.minX, zona.minY}, {paso, 0}, {0, paso}, haciaLuz,
            mates::Techo((zona.maxX - zona.minX) / paso), mates::Techo((zona.maxY - zona.minY) / paso)),
        porPaso(1 / paso),
        alturas(static_cast<size_t>(haz.ancho) * static_cast<size_t>(haz.alto)) {}

  void Levanta(const std::vector<Solido>& solidos) {
    for (const Solido& s : solidos)
      Recorre(haz, s, [&](int i, int j, const Toque& t) {
        float& z = alturas[static_cast<size_t>(j) * static_cast<size_t>(haz.ancho) + static_cast<size_t>(i)];
        z = std::max(z, t.z);
      });
  }

  bool Llega(const Vector3& p, Punto2 alLado = {}) const {
    const Punto2 l = haz.Linea(p) + alLado * porPaso;
    return Mira(l) < p.z + 1.5f;
  }

  // From 0, dark, to 1; softer the higher the thing that throws the shadow stands above.
  float Luz(const Vector3& p) const {
    const float alto = std::clamp(Mira(haz.Linea(p)) - p.z, 8.0f, 60.0f);
    constexpr std::array<Punto2, 9> kAlrededor{
        {{0, 0}, {1, 0}, {-1, 0}, {0, 1}, {0, -1}, {.7f, .7f}, {-.7f, .7f}, {.7f, -.7f}, {-.7f, -.7f}}};
    float luz = 0;
    for (const Punto2 d : kAlrededor) luz += Llega(p, d * (alto * 0.035f));
    return luz / kAlrededor.size();
  }

 private:
  float Mira(Punto2 l) const {
    const int i = std::clamp(mates::Suelo(l.x + 0.5f), 0, haz.ancho - 1),
              j = std::clamp(mates::Suelo(l.y + 0.5f), 0, haz.alto - 1);
    return alturas[static_cast<size_t>(j) * static_cast<size_t>(haz.ancho) + static_cast<size_t>(i)];
  }

  Haz haz;
  float porPaso;
  std::vector<float> alturas;
};

// A crown is a heap of lumps around its middle.
void AnadeCopa(std::vector<Solido>& solidos, const PiezaMapa& p, uint16_t cual, GeneradorAleatorio& azar) {
  const auto entre = [&](float a, float b) {
    return a + (b - a) * static_cast<float>(azar.Siguiente()) / GeneradorAleatorio::kMaximo;
  };
  const Vector3 medio{(p.caja.minX + p.caja.maxX) / 2, (p.caja.minY + p.caja.maxY) / 2, p.altura};
  solidos.push_back(Solido::Bola(medio, p.copa * 0.72f, cual));
  for (int i = 0; i < 110; ++i) {
    const float z = entre(-0.6f, 1), lado = std::sqrt(1 - z * z);
    const Angulo a = mates::DeGrados(entre(0, 360));
    const float lejos = p.copa * entre(0.6f, 0.86f);
    const Vector3 hacia{lado * static_cast<float>(mates::CosenoDe(a)),
                        lado * static_cast<float>(mates::SenoDe(a)), z * 0.85f};
    solidos.push_back(Solido::Bola(medio + hacia * lejos, p.copa * entre(0.11f, 0.24f), cual));
  }
}

}  // namespace

struct PintorMapa::Interior {
  Interior(const Mapa& m, const LuzMapa& l, const std::string& grupo) : mapa(m), luz(l), suelo(m) {
    GeneradorAleatorio azar(m.nombre);
    for (size_t i = 0; i < m.piezas.size(); ++i) {
      const PiezaMapa& p = m.piezas[i];
      if (p.altura <= 0 || (!p.grupo.empty() && p.grupo != grupo)) continue;
      const auto cual = static_cast<uint16_t>(i);
      solidos.push_back(Solido::DePieza(p, cual));
      if (p.copa > 0) AnadeCopa(solidos, p, cual, azar);
    }
    for (const Solido& s : solidos)
      zona = {std::min(zona.minX, s.desde.x), std::min(zona.minY, s.desde.y), std::max(zona.maxX, s.hasta.x),
              std::max(zona.maxY, s.hasta.y)};
    zona = {zona.minX - 80, zona.minY - 80, zona.maxX + 80, zona.maxY + 80};
    luces.emplace_back(zona, kHaciaSol, 1.0f);
    for (int i = 0; i < kCielos; ++i) {
      const Angulo a = mates::DeGrados(360.0 / kCielos * i + 20);
      const Punto2 hacia{static_cast<float>(mates::CosenoDe(a)), static_cast<float>(mates::SenoDe(a))};
      luces.emplace_back(zona, hacia * (i % 2 ? 0.5f : 1.3f), 2.0f);
    }
    EnParalelo(static_cast<int>(luces.size()),
               [this](int i) { luces[static_cast<size_t>(i)].Levanta(solidos); });
  }

  // What is seen at a place, in the light that reaches it.
  Tono Color(const Vector3& p, const Toque& toque, const Solido* s) const {
    const Tono color = !s         ? suelo.Color(EnPlanta(p))
                       : s->hojas ? ColorDeHojas(p)
                                  : ColorDePieza(mapa.piezas[s->pieza], p, toque.normal);
    const Vector3& n = toque.normal;
    const Vector3 fuera = p + n * 1.5f;
    // What turns away from the sun still gets some of it from all around.
    const float frente =
        (n.x * kHaciaSol.x + n.y * kHaciaSol.y + n.z) / std::sqrt(LongitudCuadrada(kHaciaSol) + 1) + 0.25f;
    const float sol = frente > 0 ? frente / 1.25f * luces.front().Luz(fuera) : 0;
    // Looked at beside the place, each time elsewhere, the parts of the sky melt into each other.
    const int x = mates::Suelo(p.x * 2), y = mates::Suelo(p.y * 2 + p.z * 7);
    Punto2 alLado = Punto2{Azar(x, y, 1) - 0.5f, Azar(x, y, 2) - 0.5f} * 9;
    int abierto = 0;
    for (size_t i = 1; i < luces.size(); ++i) {
      abierto += luces[i].Llega(fuera, alLado);
      alLado = {alLado.x * 0.6f - alLado.y * 0.8f, alLado.x * 0.8f + alLado.y * 0.6f};
    }
    const float cielo = (0.25f + 0.75f * static_cast<float>(abierto) / kCielos) * (0.8f + 0.2f * n.z);
    const float rebote = 0.2f * (1 - std::abs(n.z));  // from the sunny ground, for what stands upright
    const float directa = sol + rebote;
    return {color[0] * (luz.sol.x * directa + luz.cielo.x * cielo),
            color[1] * (luz.sol.y * directa + luz.cielo.y * cielo),
            color[2] * (luz.sol.z * directa + luz.cielo.z * cielo)};
  }

  // Shadows fall as those of the people do: half as long as they are high, at 160 degrees.
  static constexpr Punto2 kHaciaSol{0.4698f, -0.1710f};
  static constexpr int kCielos = 10;

  const Mapa& mapa;
  const LuzMapa& luz;
  SueloPintado suelo;
  std::vector<Solido> solidos;
  Limites zona;
  std::vector<MapaSombras> luces;  // the sun, then parts of the sky
};

PintorMapa::PintorMapa(const Mapa& mapa, const LuzMapa& luz, const std::string& grupo)
    : yo(std::make_unique<Interior>(mapa, luz, grupo)) {}
PintorMapa::~PintorMapa() = default;

const LuzMapa& PintorMapa::GetLuz() const { return yo->luz; }

Tono PintorMapa::Color(uint16_t pieza, const Vector3& p, const Vector3& normal) const {
  Solido s;
  s.pieza = pieza;
  s.hojas = pieza != ImagenMapa::kSuelo && yo->mapa.piezas[pieza].copa > 0;
  return yo->Color(p, {p.z, normal}, pieza == ImagenMapa::kSuelo ? nullptr : &s);
}

ImagenMapa PintorMapa::Pinta(const CamaraMapa& camara, float escala) const {
  const auto lado = [=](int pixeles) { return mates::AEntero(static_cast<float>(pixeles) * escala + 0.5f); };
  return PintaParte(camara, {0, 0, lado(camara.ancho), lado(camara.alto)}, escala);
}

ImagenMapa PintorMapa::PintaParte(const CamaraMapa& camara, const Rect& trozo, float escala) const {
  constexpr int kPartes = 2;  // each pixel is looked at in so many rows and columns
  ImagenMapa imagen;
  imagen.ancho = trozo.ancho;
  imagen.alto = trozo.alto;
  const ProyeccionVista vista(mates::DeGrados(camara.giro), mates::DeGrados(camara.inclinacion));
  const Punto2 centro = vista.Proyecta({camara.centro.x, camara.centro.y, 0});
  imagen.origen = Punto2{static_cast<float>(camara.ancho), static_cast<float>(camara.alto)} * 0.5f - centro -
                  Punto2{static_cast<float>(trozo.x), static_cast<float>(trozo.y)} * (1 / escala);

  const float paso = 1 / (escala * kPartes);
  const Punto2 primera = EnPlanta(vista.DesproyectaAltura(Punto2{paso, paso} * 0.5f - imagen.origen, 0));
  const auto hacia = [&](float x, float y, float z) {
    return EnPlanta(vista.DesproyectaAltura({x * paso, y * paso}, z));
  };
  const Haz haz(primera, hacia(1, 0, 0), hacia(0, 1, 0), hacia(0, 0, 1), imagen.ancho * kPartes,
                imagen.alto * kPartes);

  struct Muestra {
    float z = 0;
    uint8_t cara = 0;
    const Solido* solido = nullptr;  // none: the ground
    bool operator==(const Muestra& m) const { return solido == m.solido && cara == m.cara; }
  };
  std::vector<Muestra> muestras(static_cast<size_t>(haz.ancho) * static_cast<size_t>(haz.alto));
  const auto en = [&](int i, int j) -> Muestra& {
    return muestras[static_cast<size_t>(j) * static_cast<size_t>(haz.ancho) + static_cast<size_t>(i)];
  };
  for (const Solido& s : yo->solidos)
    Recorre(haz, s, [&](int i, int j, const Toque& t) {
      if (Muestra& m = en(i, j); t.z > m.z) m = {t.z, t.cara, &s};
    });

  const auto color = [&](const Muestra& m, float i, float j) {
    const Punto2 b = haz.Suelo(i, j);
    if (!m.solido) return yo->Color({b.x, b.y, 0}, {}, nullptr);
    Toque t = m.solido->Toca(b, haz.e);
    if (t.z == kNada) t.z = m.z;  // just beside it
    const Punto2 p = b + haz.e * t.z;
    return yo->Color({p.x, p.y, t.z}, t, m.solido);
  };
  imagen.tonos.resize(static_cast<size_t>(imagen.ancho) * static_cast<size_t>(imagen.alto));
  imagen.piezas.resize(imagen.tonos.size());
  imagen.agua.resize(imagen.tonos.size());
  EnParalelo(imagen.alto, [&](int y) {
    for (int x = 0; x < imagen.ancho; ++x) {
      const int i = x * kPartes, j = y * kPartes;
      const size_t pixel =
          static_cast<size_t>(y) * static_cast<size_t>(imagen.ancho) + static_cast<size_t>(x);
      const Muestra& m = en(i, j);
      imagen.piezas[pixel] = m.solido ? m.solido->pieza : ImagenMapa::kSuelo;
      if (!m.solido &&
          yo->suelo.HayAgua(haz.Suelo(static_cast<float>(i) + 0.5f, static_cast<float>(j) + 0.5f)))
        imagen.agua[pixel] = 2;
      Tono& tono = imagen.tonos[pixel];
      // Inside a surface one look is enough.
      if (m == en(i + 1, j) && m == en(i, j + 1) && m == en(i + 1, j + 1)) {
        tono = color(m, static_cast<float>(i) + 0.5f, static_cast<float>(j) + 0.5f);
        continue;
      }
      for (int k = 0; k < kPartes * kPartes; ++k) {
        const int a = i + k % kPartes, b = j + k / kPartes;
        const Tono parte = color(en(a, b), static_cast<float>(a), static_cast<float>(b));
        for (size_t c = 0; c < 3; ++c) tono[c] += parte[c] / (kPartes * kPartes);
      }
    }
  });
  return imagen;
}
