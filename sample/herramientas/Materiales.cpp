#include "Materiales.h"

#include <algorithm>
#include <cmath>

namespace {

Tono Mezcla(const Tono& a, const Tono& b, float t) {
  t = std::clamp(t, 0.0f, 1.0f);
  return {std::lerp(a[0], b[0], t), std::lerp(a[1], b[1], t), std::lerp(a[2], b[2], t)};
}
Tono operator*(const Tono& c, float f) { return {c[0] * f, c[1] * f, c[2] * f}; }

// Hills of three sizes.
float Manchas(float x, float y, float tamano, uint32_t semilla) {
  return 0.55f * Grano(x, y, tamano, semilla) + 0.3f * Grano(x, y, tamano * 0.45f, semilla + 1) +
         0.15f * Grano(x, y, tamano * 0.2f, semilla + 2);
}

// Stones of uneven shape that fill a plane.
struct Piedra {
  float tono;    // its own number
  float junta;   // 0 at its rim, growing inwards
  Punto2 hacia;  // from its middle
};
Piedra PiedraEn(float x, float y, float ancho, float alto, uint32_t semilla) {
  const float cx = x / ancho, cy = y / alto;
  const int ix = static_cast<int>(std::floor(cx)), iy = static_cast<int>(std::floor(cy));
  float primera = 9, segunda = 9;
  Piedra piedra{};
  for (int j = iy - 1; j <= iy + 1; ++j)
    for (int i = ix - 1; i <= ix + 1; ++i) {
      const float dx = static_cast<float>(i) + 0.2f + 0.6f * Azar(i, j, semilla) - cx;
      const float dy = static_cast<float>(j) + 0.2f + 0.6f * Azar(i, j, semilla + 1) - cy;
      const float d = std::sqrt(dx * dx + dy * dy);
      if (d < primera) {
        segunda = primera;
        primera = d;
        piedra = {Azar(i, j, semilla + 2), 0, {-dx, -dy}};
      } else {
        segunda = std::min(segunda, d);
      }
    }
  piedra.junta = segunda - primera;
  return piedra;
}

// Blocks in rows, each row moved by half a block.
Piedra BloqueEn(float x, float y, float ancho, float alto, uint32_t semilla) {
  const int fila = static_cast<int>(std::floor(y / alto));
  x += static_cast<float>(fila & 1) * ancho / 2;
  const int columna = static_cast<int>(std::floor(x / ancho));
  const float dx = x / ancho - static_cast<float>(columna), dy = y / alto - static_cast<float>(fila);
  const float borde = std::min({dx * ancho, (1 - dx) * ancho, dy * alto, (1 - dy) * alto});
  return {Azar(columna, fila, semilla), borde, {dx - 0.5f, dy - 0.5f}};
}

Tono Hierba(float x, float y) {
  const float prado = Manchas(x, y, 130, 11), mata = Manchas(x, y, 14, 21);
  Tono c = Mezcla({96, 122, 58}, {140, 152, 78}, prado * 1.5f - 0.25f);
  c = Mezcla(c, {170, 158, 96}, (Manchas(x, y, 70, 31) - 0.62f) * 4);  // dry places
  c = c * (0.72f + 0.5f * mata);
  // Blades: short strokes of light and dark.
  c = c * (0.82f + 0.36f * Grano(x, y * 0.45f, 1.6f, 41));
  const float flor = Azar(static_cast<int>(std::floor(x / 2.2f)), static_cast<int>(std::floor(y / 2.2f)), 51);
  if (flor > 0.9975f && prado > 0.45f) return flor > 0.999f ? Tono{236, 226, 190} : Tono{226, 190, 92};
  return c;
}

Tono Tierra(float x, float y) {
  const Tono c = Mezcla({132, 102, 70}, {160, 130, 94}, Manchas(x, y, 40, 61));
  return c * (0.80f + 0.34f * Grano(x, y, 2.2f, 71));
}

Tono Grava(float x, float y) {
  const Piedra guijarro = PiedraEn(x, y, 4.2f, 4.2f, 81);
  Tono c = Mezcla({168, 146, 112}, {196, 178, 146}, Manchas(x, y, 60, 91));
  c = c * (0.82f + 0.26f * guijarro.tono);
  if (guijarro.junta < 0.22f) c = c * 0.78f;
  return c * (0.94f + 0.12f * (guijarro.hacia.x - guijarro.hacia.y + 0.5f));
}

Tono Adoquines(float x, float y) {
  const Piedra p = PiedraEn(x, y, 11, 9, 101);
  Tono c = Mezcla({142, 136, 126}, {184, 172, 152}, p.tono);
  c = c * (0.86f + 0.22f * Grano(x, y, 2.5f, 111)) * (1 + 0.22f * (p.hacia.x - p.hacia.y));
  return p.junta < 0.13f ? Mezcla({84, 92, 58}, {96, 84, 66}, Manchas(x, y, 30, 121) * 2 - 0.5f) : c;
}

Tono Baldosas(float x, float y) {
  const int i = static_cast<int>(std::floor(x / 18)), j = static_cast<int>(std::floor(y / 18));
  const float dx = x - static_cast<float>(i) * 18, dy = y - static_cast<float>(j) * 18;
  Tono c = (i + j) & 1 ? Tono{186, 112, 78} : Tono{206, 168, 122};
  c = c * (0.88f + 0.16f * Azar(i, j, 131)) * (0.90f + 0.2f * Grano(x, y, 5, 141));
  return std::min({dx, dy}) < 1.1f ? c * 0.66f : c;
}

Tono Tabla(float alLargo, float alAncho, uint32_t semilla) {
  const int tabla = static_cast<int>(std::floor(alAncho / 7));
  const float dentro = alAncho - static_cast<float>(tabla) * 7;
  const float veta = Grano(alLargo * 0.12f, alAncho, 1.3f, semilla) * 0.6f +
                     Grano(alLargo, alAncho * 3, 26, semilla + 1) * 0.4f;
  const Tono c = Mezcla({138, 98, 58}, {188, 146, 96}, veta) * (0.84f + 0.3f * Azar(tabla, 0, semilla + 2));
  return dentro < 0.8f ? c * 0.5f : c;
}

Tono Muro(float u, float z) {
  const Piedra p = PiedraEn(u, z, 15, 9, 151);
  Tono c = Mezcla({150, 138, 116}, {202, 186, 156}, p.tono);
  c = c * (0.84f + 0.3f * Grano(u, z, 3, 161)) * (1 + 0.25f * p.hacia.y);
  if (p.junta < 0.12f) c = c * 0.62f;
  return Mezcla(c, {94, 104, 62}, (Manchas(u, z, 30, 171) - 0.42f - z * 0.012f) * 3);  // moss from below
}

Tono Losas(float x, float y) {
  const Piedra p = BloqueEn(x, y, 22, 22, 181);
  const Tono c = Mezcla({176, 164, 140}, {206, 194, 168}, p.tono) * (0.86f + 0.24f * Grano(x, y, 3, 191));
  return p.junta < 0.8f ? c * 0.7f : c;
}

Tono Revoco(float u, float z) {
  Tono c = Mezcla({230, 208, 164}, {250, 234, 198}, Manchas(u, z, 45, 201)) *
           (0.93f + 0.12f * Grano(u, z, 2.4f, 211));
  const float caido = Manchas(u, z * 1.3f, 34, 221) - 0.72f + std::max(0.0f, 14 - z) * 0.014f;
  if (caido > 0) {  // where the plaster fell off one sees the bricks
    const Piedra l = BloqueEn(u, z, 9, 4, 231);
    const Tono ladrillo = Mezcla({164, 92, 66}, {192, 120, 86}, l.tono) * (l.junta < 0.6f ? 0.72f : 1);
    c = Mezcla(c * 0.8f, ladrillo, caido * 60);
  }
  return Mezcla(c, {120, 108, 84}, (9 - z) / 14);  // splashed by the rain
}

Tono Teja(float alLargo, float caida) {
  const int fila = static_cast<int>(std::floor(caida / 7));
  const float u = alLargo + static_cast<float>(fila & 1) * 3.5f;
  const int columna = static_cast<int>(std::floor(u / 7));
  const float dx = u / 7 - static_cast<float>(columna) - 0.5f, dy = caida / 7 - static_cast<float>(fila);
  const Tono c = Mezcla({158, 82, 54}, {206, 126, 84}, Azar(columna, fila, 241)) *
                 (0.88f + 0.2f * Manchas(alLargo, caida, 40, 251));
  return c * (1.12f - 1.3f * dx * dx) * (dy < 0.16f ? 0.62f : 0.92f + 0.14f * dy);
}

Tono Corteza(float u, float z) {
  return Mezcla({84, 66, 46}, {134, 108, 78}, Grano(u, z * 0.2f, 1.8f, 261)) *
         (0.85f + 0.3f * Grano(u, z, 7, 271));
}

// Ears in rows along x, bent by the wind.
Tono Trigo(float x, float y) {
  const float surco = (y + 6 * Grano(x, y, 34, 351)) / 8;
  const Tono c = Mezcla({150, 128, 66}, {214, 186, 108},
                        Manchas(x, y, 90, 361) * 0.8f + 0.45f * Grano(x, y * 0.5f, 1.7f, 371));
  return c * (0.72f + 0.3f * std::abs(2 * (surco - std::floor(surco)) - 1));
}

// Dark water deep inside a ring of stones.
Tono Pozo(Punto2 desdeMedio, float radio) {
  const float lejos = std::hypot(desdeMedio.x, desdeMedio.y) / radio;
  if (lejos > 0.7f) {
    const float u = std::atan2(desdeMedio.y, desdeMedio.x) * 3;
    return Tono{190, 178, 150} * (0.8f + 0.3f * Azar(static_cast<int>(std::floor(u)), 0, 181)) *
           (u - std::floor(u) < 0.08f || lejos < 0.74f ? 0.6f : 1);
  }
  return Mezcla({20, 26, 28}, {70, 96, 104}, (desdeMedio.x - desdeMedio.y) / radio * 0.9f);
}

// A bank of wet earth and pebbles, which go on under the water until it is too deep to see them.
Tono Arroyo(const Tono& tierra, Punto2 p, float hondura) {
  const Piedra canto = PiedraEn(p.x, p.y, 5.5f, 5, 381);
  const Tono barro = Tierra(p.x, p.y) * 0.72f;
  const Tono piedra =
      Mezcla({128, 120, 104}, {190, 180, 158}, canto.tono) * (1 + 0.3f * (canto.hacia.x - canto.hacia.y));
  const Tono lecho = canto.junta > 0.16f && canto.tono < 0.75f + 1.4f * hondura ? piedra : barro;
  if (hondura < 0)
    return Mezcla(tierra, lecho * std::min(0.74f - 1.3f * hondura, 1.0f),
                  (hondura + 0.2f + 0.3f * Manchas(p.x, p.y, 12, 391)) * 9);
  const Tono agua = Mezcla({54, 88, 82}, {88, 124, 124}, Manchas(p.x * 0.3f, p.y, 7, 401) * 1.6f - 0.3f);
  return Mezcla(lecho * 0.74f, agua, 0.2f + 1.25f * hondura);
}

// Water that stands above the ground is a flood: foam in streaks along y.
Tono Crecida(float x, float y) {
  const float espuma = Manchas(x, y * 0.22f, 9, 431) + 0.5f * Grano(x, y * 0.35f, 2.6f, 441);
  return Mezcla({58, 96, 96}, {214, 228, 226}, std::clamp(espuma * 1.9f - 0.95f, 0.0f, 1.0f));
}

Tono Color(Material material, const Vector3& p, float u, float v) {
  switch (material) {
    case Material::Hierba: return Hierba(p.x, p.y);
    case Material::Tierra: return Tierra(p.x, p.y);
    case Material::Grava: return Grava(p.x, p.y);
    case Material::Adoquines: return Adoquines(p.x, p.y);
    case Material::Baldosas: return Baldosas(p.x, p.y);
    case Material::Tablas: return Tabla(p.x, p.y, 301);
    case Material::Piedra: return Muro(u, v);
    case Material::Losas: return Losas(p.x, p.y);
    case Material::Revoco: return Revoco(u, v);
    case Material::Madera: return Tabla(v, u, 311);
    case Material::Teja: return Teja(u, v);
    case Material::Corteza: return Corteza(u, v);
    case Material::Hojas: return ColorDeHojas(p);
    case Material::Trigo: return Trigo(p.x, p.y);
    case Material::Arroyo: return Crecida(p.x, p.y);
    case Material::Pozo: break;
  }
  return {};
}

bool EsAgua(const PiezaMapa* p) { return p->clase->tapa == Material::Arroyo; }

bool EsBlando(Material m) {
  return m == Material::Hierba || m == Material::Tierra || m == Material::Grava || m == Material::Trigo;
}

}  // namespace

SueloPintado::SueloPintado(const Mapa& mapa) {
  for (const PiezaMapa& pieza : mapa.piezas) {
    if (pieza.altura != 0) continue;
    suelos.insert(suelos.begin(), &pieza);
    if (EsAgua(&pieza)) (pieza.clase->pisable ? estanques : arroyos).push_back(pieza.caja);
  }
}

float SueloPintado::Hondura(Punto2 p) const {
  constexpr float kHastaLoHondo = 40, kOrilla = 25;
  // Where two of them meet there is no bank.
  const auto sigue = [this](Punto2 q) {
    return std::ranges::any_of(estanques, [q](const Limites& c) { return c.Contiene(q); });
  };
  const auto hasta = [&](float lado, Punto2 fuera) {
    return lado >= 0 && sigue(fuera) ? kHastaLoHondo * 2 : lado;
  };
  // A bridge lies over the water; a shore goes on below it.
  const auto enPuente = [&] {
    const auto seVe = [p](const PiezaMapa* s) {
      return s->clase->suelo != TipoSuelo::Orilla && s->caja.Contiene(p);
    };
    return !EsAgua(*std::ranges::find_if(suelos, seVe));
  };
  for (const Limites& c : estanques) {
    const float dentro =
        std::min({hasta(p.x - c.minX, {c.minX - 1, p.y}), hasta(c.maxX - p.x, {c.maxX + 1, p.y}),
                  hasta(p.y - c.minY, {p.x, c.minY - 1}), hasta(c.maxY - p.y, {p.x, c.maxY + 1})});
    if (dentro >= 0 && enPuente()) return -1;
    if (dentro >= 0) return std::min(dentro / (kHastaLoHondo * (0.5f + Manchas(p.x, p.y, 45, 421))), 1.f);
    if (dentro > -kOrilla && !sigue(p) && EsBlando(En(p))) return dentro / kOrilla;
  }
  const auto caja = std::ranges::find_if(arroyos, [p](const Limites& c) { return c.Contiene(p); });
  if (caja == arroyos.end() || enPuente()) return -1;
  const float ancho = caja->maxY - caja->minY;
  const float medio = caja->minY + ancho * (0.33f + 0.34f * Grano(p.x, 0, 130, 411));
  return 1 - std::abs(p.y - medio) / (ancho * (0.17f + 0.08f * Manchas(p.x, p.y, 45, 421)));
}

bool SueloPintado::HayAgua(Punto2 p) const { return Hondura(p) > 0.1f; }

Material SueloPintado::En(Punto2 p) const {
  const auto pieza =
      std::ranges::find_if(suelos, [p](const PiezaMapa* s) { return !EsAgua(s) && s->caja.Contiene(p); });
  return pieza == suelos.end() ? Material::Hierba : (*pieza)->clase->tapa;
}

Tono SueloPintado::Color(Punto2 p) const {
  Material m = En(p);
  if (EsBlando(m)) {
    const Punto2 cerca =
        p + Punto2{Manchas(p.x, p.y, 26, 321) - 0.5f, Manchas(p.x, p.y, 26, 331) - 0.5f} * 26;
    if (const Material otro = En(cerca); EsBlando(otro)) m = otro;
  }
  const Tono tierra = ::Color(m, {p.x, p.y, 0}, p.x, p.y);
  const float hondura = Hondura(p);
  return hondura > -0.5f ? Arroyo(tierra, p, hondura) : tierra;
}

// Small leaves in space, each of its own green, with dark gaps between them.
Tono ColorDeHojas(const Vector3& p) {
  constexpr float kHoja = 3.6f;
  const Vector3 c = p * (1 / kHoja);
  const int ix = static_cast<int>(std::floor(c.x)), iy = static_cast<int>(std::floor(c.y)),
            iz = static_cast<int>(std::floor(c.z));
  float primera = 9, segunda = 9, tono = 0;
  for (int n = 0; n < 27; ++n) {
    const int i = ix + n % 3 - 1, j = iy + n / 3 % 3 - 1, k = iz + n / 9 - 1;
    const Vector3 d = Vector3{static_cast<float>(i) + Azar(i, j + 57 * k, 281),
                              static_cast<float>(j) + Azar(i, j + 57 * k, 282),
                              static_cast<float>(k) + Azar(i, j + 57 * k, 283)} -
                      c;
    const float lejos = LongitudCuadrada(d);
    if (lejos < primera) {
      segunda = primera;
      primera = lejos;
      tono = Azar(i, j + 57 * k, 284);
    } else {
      segunda = std::min(segunda, lejos);
    }
  }
  const Tono verde = Mezcla({62, 90, 38}, {138, 158, 70},
                            tono * 0.7f + 0.5f * Manchas(p.x + p.z, p.y - p.z, 24, 291) - 0.05f);
  return verde * (std::sqrt(segunda) - std::sqrt(primera) < 0.12f ? 0.62f : 1.04f);
}

Tono ColorDePieza(const PiezaMapa& pieza, const Vector3& p, const Vector3& n) {
  const Limites& c = pieza.caja;
  const Punto2 desdeMedio = EnPlanta(p) - Punto2{c.minX + c.maxX, c.minY + c.maxY} * 0.5f;
  const float radio = (c.maxX - c.minX) / 2;
  const bool arriba = n.z > 0.3f, miraX = std::abs(n.x) > std::abs(n.y);
  if (arriba && pieza.clase->tapa == Material::Pozo) return Pozo(desdeMedio, radio);

  // Along the surface, and up or down it.
  const float u = pieza.redonda ? std::atan2(desdeMedio.y, desdeMedio.x) * radio : miraX ? p.y : p.x;
  const float v = arriba && pieza.caballete > 0 ? (pieza.altura + pieza.caballete - p.z) * 1.6f : p.z;
  Tono color = Color(arriba ? pieza.clase->tapa : pieza.clase->material, p, u, v);
  if (pieza.clase->material != Material::Madera) return color;

  // Hoops hold a barrel, and a frame of boards every side of a crate.
  if (pieza.redonda)
    return !arriba && std::abs(std::fmod(p.z + 2, pieza.altura * 0.4f) - 2) < 1.3f
               ? Tono{92, 92, 96} * (0.8f + 0.4f * Grano(u, p.z, 3, 341))
               : color;
  const float aLosLados = miraX || arriba ? std::min(p.y - c.minY, c.maxY - p.y) : 99;
  const float alFrente = !miraX || arriba ? std::min(p.x - c.minX, c.maxX - p.x) : 99;
  const float borde =
      std::min({aLosLados, alFrente, arriba ? 99 : p.z - pieza.base, arriba ? 99 : pieza.altura - p.z});
  return borde < 2.2f ? color * 1.14f : borde < 3 ? color * 0.6f : color;
}
