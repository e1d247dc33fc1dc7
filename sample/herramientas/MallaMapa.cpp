#include "MallaMapa.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <span>

#include "Base/utils/GeneradorAleatorio.h"
#include "Base/utils/Matematica.h"
#include "EscritorIBM.h"
#include "Paleta.h"
#include "PintorMapa.h"

namespace {

constexpr int kLadoHoja = 256;
constexpr float kAlrededor = 110, kOrla = 80;  // what is shown beyond the ground, and what fades beyond that

Limites Ampliados(const Limites& c, float mas) {
  return {c.minX - mas, c.minY - mas, c.maxX + mas, c.maxY + mas};
}

Vector3 Cruz(const Vector3& a, const Vector3& b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
float Punto(const Vector3& a, const Vector3& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }

// The paint of all surfaces on few textures, in rows of about the same height.
class Hojas {
 public:
  struct Sitio {
    uint32_t hoja;
    int x, y;
  };

  Sitio Reserva(int ancho, int alto) {
    if (hojas.empty() || x + ancho > kLadoHoja) {
      x = 0;
      y += altura;
      altura = 0;
    }
    if (hojas.empty() || y + alto > kLadoHoja) {
      hojas.emplace_back(static_cast<size_t>(kLadoHoja * kLadoHoja));
      x = y = altura = 0;
    }
    const Sitio sitio{static_cast<uint32_t>(hojas.size() - 1), x, y};
    x += ancho;
    altura = std::max(altura, alto);
    return sitio;
  }
  Tono& En(const Sitio& s, int i, int j) {
    return hojas[s.hoja][static_cast<size_t>((s.y + j) * kLadoHoja + s.x + i)];
  }

  // The rim ends in that very colour, or its edge would be seen against what lies around the mesh.
  std::vector<EscritorIBM::Material> Materiales(const Vector3& fondo) const {
    const Tono suyo{fondo.x, fondo.y, fondo.z};
    const auto lejania = [&](const Rgb& c) {
      return std::abs(c.r - fondo.x) + std::abs(c.g - fondo.y) + std::abs(c.b - fondo.z);
    };
    std::vector<EscritorIBM::Material> materiales;
    for (const std::vector<Tono>& hoja : hojas) {
      ImagenConPaleta reducida = ReduceColores(hoja, kLadoHoja);
      const auto color = std::ranges::min_element(reducida.colores, {}, lejania);
      const auto cual = static_cast<uint8_t>(color - reducida.colores.begin());
      for (size_t i = 0; i < hoja.size(); ++i) {
        if (hoja[i] != suyo) continue;
        reducida.indices[i] = cual;
        *color = {static_cast<uint8_t>(suyo[0]), static_cast<uint8_t>(suyo[1]),
                  static_cast<uint8_t>(suyo[2])};
      }
      EscritorIBM::Material& m = materiales.emplace_back();
      m.ancho = m.alto = kLadoHoja;
      std::ranges::copy(reducida.colores, m.colores.begin());
      m.texeles = reducida.indices;
    }
    return materiales;
  }

 private:
  std::vector<std::vector<Tono>> hojas;
  int x = 0, y = 0, altura = 0;
};

class Constructor {
 public:
  Constructor(const Mapa& m, const Limites& s) : mapa(m), pintor(m, *m.luces.front()), suelo(s) {}

  std::string Malla() {
    Superficie("Base", ImagenMapa::kSuelo, Rectangulo(Ampliados(suelo, kOrla), 0));
    for (size_t i = 0; i < mapa.piezas.size(); ++i)
      if (mapa.piezas[i].altura > 0) Pieza(mapa.piezas[i], static_cast<uint16_t>(i));

    EscritorIBM escritor;
    for (auto& [nombre, caras] : grupos) escritor.grupos.push_back({nombre, std::move(caras)});
    escritor.materiales = hojas.Materiales(mapa.colorFondo);
    return escritor.Bytes(escritor.grupos.size() > 1);
  }

 private:
  using Puntos = std::vector<Vector3>;

  static Puntos Rectangulo(const Limites& c, float z) {
    return {{c.minX, c.minY, z}, {c.maxX, c.minY, z}, {c.maxX, c.maxY, z}, {c.minX, c.maxY, z}};
  }

  void Pieza(const PiezaMapa& p, uint16_t cual) {
    const std::string grupo = p.grupo.empty() ? "Base" : p.grupo;
    const Limites& c = p.caja;
    Puntos planta = Rectangulo(c, p.base);
    const Vector3 medio{(c.minX + c.maxX) / 2, (c.minY + c.maxY) / 2, p.altura};
    if (p.redonda) {
      planta.clear();
      const float radio = (c.maxX - c.minX) / 2;
      const int lados = radio > 12 ? 14 : 8;
      for (int i = 0; i < lados; ++i) {
        const Angulo a = mates::DeGrados(360.0 * i / lados);
        planta.push_back({medio.x + radio * static_cast<float>(mates::CosenoDe(a)),
                          medio.y + radio * static_cast<float>(mates::SenoDe(a)), p.base});
      }
    }
    const auto a = [](Vector3 q, float z) { return Vector3{q.x, q.y, z}; };
    for (size_t i = 0; i < planta.size(); ++i) {
      const Vector3 q = planta[i], r = planta[(i + 1) % planta.size()];
      Superficie(grupo, cual, {q, r, a(r, p.altura), a(q, p.altura)});
    }
    if (p.copa > 0) return Copa(grupo, p, cual, medio);
    if (p.caballete <= 0) {
      for (Vector3& q : planta) q.z = p.altura;
      return Superficie(grupo, cual, planta);
    }
    // A roof: two slopes, and the walls under its ends.
    const bool alLargo = c.maxX - c.minX >= c.maxY - c.minY;
    const float alto = p.altura + p.caballete;
    const Vector3 r0 = alLargo ? Vector3{c.minX, medio.y, alto} : Vector3{medio.x, c.minY, alto},
                  r1 = alLargo ? Vector3{c.maxX, medio.y, alto} : Vector3{medio.x, c.maxY, alto};
    const Vector3 e0 = a(planta[0], p.altura), e1 = a(planta[1], p.altura), e2 = a(planta[2], p.altura),
                  e3 = a(planta[3], p.altura);
    if (alLargo) {
      for (const Puntos& cara : {Puntos{e0, e1, r1, r0}, {e2, e3, r0, r1}, {e1, e2, r1}, {e3, e0, r0}})
        Superficie(grupo, cual, cara);
    } else {
      for (const Puntos& cara : {Puntos{e1, e2, r1, r0}, {e3, e0, r0, r1}, {e0, e1, r0}, {e2, e3, r1}})
        Superficie(grupo, cual, cara);
    }
  }

  // Lumps of leaves with twenty sides each.
  void Copa(const std::string& grupo, const PiezaMapa& p, uint16_t cual, const Vector3& medio) {
    GeneradorAleatorio azar(mapa.nombre);
    const auto entre = [&](float a, float b) {
      return a + (b - a) * static_cast<float>(azar.Siguiente()) / GeneradorAleatorio::kMaximo;
    };
    Bulto(grupo, cual, medio, p.copa * 0.74f);
    for (int i = 0; i < 9; ++i) {
      const float z = entre(-0.4f, 1), lado = std::sqrt(1 - z * z);
      const Angulo a = mates::DeGrados(i * 40 + entre(0, 30));
      const Vector3 hacia{lado * static_cast<float>(mates::CosenoDe(a)),
                          lado * static_cast<float>(mates::SenoDe(a)), z * 0.85f};
      Bulto(grupo, cual, medio + hacia * (p.copa * 0.6f), p.copa * entre(0.3f, 0.42f));
    }
  }
  void Bulto(const std::string& grupo, uint16_t cual, const Vector3& centro, float radio) {
    constexpr float kA = 0.5257f, kB = 0.8507f;
    constexpr std::array<Vector3, 12> kPuntas{{{-kA, 0, kB},
                                               {kA, 0, kB},
                                               {-kA, 0, -kB},
                                               {kA, 0, -kB},
                                               {0, kB, kA},
                                               {0, kB, -kA},
                                               {0, -kB, kA},
                                               {0, -kB, -kA},
                                               {kB, kA, 0},
                                               {-kB, kA, 0},
                                               {kB, -kA, 0},
                                               {-kB, -kA, 0}}};
    constexpr std::array<std::array<size_t, 3>, 20> kCaras{
        {{0, 1, 4}, {0, 4, 9},  {9, 4, 5},  {4, 8, 5},  {4, 1, 8},  {8, 1, 10}, {8, 10, 3},
         {5, 8, 3}, {5, 3, 2},  {2, 3, 7},  {7, 3, 10}, {7, 10, 6}, {7, 6, 11}, {11, 6, 0},
         {0, 6, 1}, {6, 10, 1}, {9, 11, 0}, {9, 2, 11}, {9, 5, 2},  {7, 11, 2}}};
    // Lit as if the others weren't there: their leaves let the light through.
    for (const auto& [i, j, k] : kCaras)
      Superficie(grupo, cual,
                 {centro + kPuntas[i] * radio, centro + kPuntas[j] * radio, centro + kPuntas[k] * radio},
                 mapa.piezas[cual].copa);
  }

  // A flat, convex surface, counter-clockwise from outside: painted a texel for each unit, in pieces that
  // fit. The light is that of so far outside.
  void Superficie(const std::string& grupo, uint16_t cual, const Puntos& puntos, float fuera = 0) {
    const Vector3 normal = mates::VectorUnitario(Cruz(puntos[1] - puntos[0], puntos[2] - puntos[0]));
    const Vector3 u = mates::VectorUnitario(puntos[1] - puntos[0]), v = Cruz(normal, u);
    const auto extremos = [&](const Vector3& eje) {
      const auto [a, b] = std::ranges::minmax(puntos, {}, [&](const Vector3& p) { return Punto(p, eje); });
      return std::pair(Punto(a, eje), Punto(b, eje));
    };
    const auto [u0, u1] = extremos(u);
    const auto [v0, v1] = extremos(v);
    constexpr float kMaximo = kLadoHoja - 2;
    if (u1 - u0 > kMaximo) return Parte(grupo, cual, puntos, u, (u0 + u1) / 2);
    if (v1 - v0 > kMaximo) return Parte(grupo, cual, puntos, v, (v0 + v1) / 2);

    const int ancho = mates::Techo(u1 - u0) + 2, alto = mates::Techo(v1 - v0) + 2;
    const Hojas::Sitio sitio = hojas.Reserva(ancho, alto);
    const Vector3 origen =
        puntos[0] + normal * fuera + u * (u0 - Punto(puntos[0], u)) + v * (v0 - Punto(puntos[0], v));
    for (int j = 0; j < alto; ++j)
      for (int i = 0; i < ancho; ++i)
        hojas.En(sitio, i, j) = Color(
            cual, origen + u * (static_cast<float>(i) - 0.5f) + v * (static_cast<float>(j) - 0.5f), normal);

    EscritorIBM::Cara& cara = grupos[grupo].emplace_back();
    cara.material = sitio.hoja;
    const auto enHoja = [](float texel) { return (texel - 0.5f) / (kLadoHoja - 1); };
    for (const Vector3& p : puntos)
      cara.esquinas.push_back({p, enHoja(static_cast<float>(sitio.x) + 1 + Punto(p, u) - u0),
                               enHoja(static_cast<float>(sitio.y) + 1 + Punto(p, v) - v0)});
  }

  Tono Color(uint16_t cual, const Vector3& p, const Vector3& normal) const {
    Tono t = pintor.Color(cual, p, normal);
    if (cual != ImagenMapa::kSuelo) return t;
    const float fuera = std::hypot(std::max({suelo.minX - p.x, p.x - suelo.maxX, 0.0f}),
                                   std::max({suelo.minY - p.y, p.y - suelo.maxY, 0.0f}));
    const float parte = std::min(fuera / (0.9f * kOrla), 1.0f);
    const Tono fondo{mapa.colorFondo.x, mapa.colorFondo.y, mapa.colorFondo.z};
    for (size_t k = 0; k < 3; ++k) t[k] = std::lerp(t[k], fondo[k], parte * parte * (3 - 2 * parte));
    return t;
  }

  void Parte(const std::string& grupo, uint16_t cual, const Puntos& puntos, const Vector3& eje, float donde) {
    for (const float lado : {1.0f, -1.0f}) {
      Puntos mitad;
      for (size_t i = 0; i < puntos.size(); ++i) {
        const Vector3 &a = puntos[i], &b = puntos[(i + 1) % puntos.size()];
        const float da = (Punto(a, eje) - donde) * lado, db = (Punto(b, eje) - donde) * lado;
        if (da >= 0) mitad.push_back(a);
        if (da * db < 0) mitad.push_back(a + (b - a) * (da / (da - db)));
      }
      Superficie(grupo, cual, mitad);
    }
  }

  const Mapa& mapa;
  const PintorMapa pintor;
  const Limites suelo;
  Hojas hojas;
  std::map<std::string, std::vector<EscritorIBM::Cara>> grupos;
};

}  // namespace

std::string MallaDeMapa(const Mapa& mapa) {
  Limites suelo{1e9f, 1e9f, -1e9f, -1e9f};
  for (const PiezaMapa& p : mapa.piezas)
    if (!p.decorado)
      suelo = {std::min(suelo.minX, p.caja.minX), std::min(suelo.minY, p.caja.minY),
               std::max(suelo.maxX, p.caja.maxX), std::max(suelo.maxY, p.caja.maxY)};
  suelo = Ampliados(suelo, std::min(kAlrededor, (suelo.maxY - suelo.minY) / 5));
  // What stands farther out leaves no shadow either.
  Mapa cerca = mapa;
  std::erase_if(cerca.piezas, [&](const PiezaMapa& p) {
    return p.altura > 0 && !suelo.Contiene({p.caja.minX, p.caja.minY});
  });
  return Constructor(cerca, suelo).Malla();
}
