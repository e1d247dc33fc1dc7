// Puts stretches of water together to an ".H2O" file. Each lies on the ground as a net of triangles.
#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <span>
#include <string>
#include <vector>

#include "Base/utils/Tipos.h"
#include "EscritorBytes.h"
#include "Medios/EngineGrafico/ProyeccionVista.h"
#include "Medios/LibreriaGrafica/FilasPoligono.h"
#include "Medios/LibreriaGrafica/Pixel565.h"

class EscritorH2O {
 public:
  struct Malla {
    std::string nombre;  // 8 characters
    uint32_t paleta = 0;
    Punto2 desde, hasta;  // two corners on the ground
    float lado = 32;      // of the squares in the net
    float texeles = 2;    // for each unit of length
  };
  struct Paleta {
    std::vector<uint8_t> texeles;  // 256 x 256, repeated in both directions
    std::array<uint16_t, 256> colores{};
  };
  std::vector<Paleta> paletas;

  // The water that a camera sees in its picture.
  void AnadeCamara(const ProyeccionVista& vista, const Rect& imagen, const std::vector<Malla>& mallas) {
    EscritorBytes e;
    e.Entero(mallas.size());
    for (const Malla& m : mallas) e.bytes += Bytes(m, vista, imagen);
    camaras.push_back(e.bytes);
  }

  std::string Bytes() const {
    EscritorBytes e;
    e.Entero(camaras.size());
    e.Entero(paletas.size());
    size_t donde = 8 + 4 * camaras.size() + paletas.size() * (65536 + 1024);
    for (const std::string& c : camaras) {
      e.Entero(donde);
      donde += c.size();
    }
    for (const Paleta& p : paletas) e.bytes.append(p.texeles.begin(), p.texeles.end());
    for (const Paleta& p : paletas)
      for (const uint16_t color : p.colores) e.Entero(color);
    for (const std::string& c : camaras) e.bytes += c;
    return e.bytes;
  }

 private:
  struct Vertice {
    float x, y, u, v;  // in the picture and in the texture
  };
  struct Tramo {
    int fila, desde, fin;
    uint32_t cara;
  };

  static std::string Bytes(const Malla& m, const ProyeccionVista& vista, const Rect& imagen) {
    const int columnas = static_cast<int>(std::ceil((m.hasta.x - m.desde.x) / m.lado)),
              filas = static_cast<int>(std::ceil((m.hasta.y - m.desde.y) / m.lado));
    std::vector<Vertice> vertices;
    for (int j = 0; j <= filas; ++j)
      for (int i = 0; i <= columnas; ++i) {
        const Vector3 p{std::min(m.desde.x + static_cast<float>(i) * m.lado, m.hasta.x),
                        std::min(m.desde.y + static_cast<float>(j) * m.lado, m.hasta.y), 0};
        const Punto2 s = vista.Proyecta(p);
        vertices.push_back({s.x, s.y, p.x * m.texeles, p.y * m.texeles});
      }

    EscritorBytes caras;
    std::vector<Tramo> tramos;
    uint32_t numCaras = 0;
    for (int j = 0; j < filas; ++j)
      for (int i = 0; i < columnas; ++i) {
        const uint32_t a = static_cast<uint32_t>(j * (columnas + 1) + i), b = a + 1,
                       c = a + static_cast<uint32_t>(columnas) + 1, d = c + 1;
        for (const auto& t : {std::array{a, b, c}, std::array{b, d, c}}) {
          Cara(caras, vertices, t);
          Cubre(tramos, vertices, t, imagen, numCaras++);
        }
      }
    std::ranges::stable_sort(tramos, {}, [](const Tramo& t) { return std::pair(t.fila, t.desde); });
    const int primera = tramos.empty() ? 0 : tramos.front().fila,
              numFilas = tramos.empty() ? 0 : tramos.back().fila - primera + 1;

    EscritorBytes e;
    e.Texto(m.nombre, 8);
    for (const size_t n : {vertices.size(), size_t{numCaras}, tramos.size(), size_t{0}}) e.Entero(n);
    for (const int n : {numFilas, primera, static_cast<int>(m.paleta)}) e.Entero(n);
    for (const Vertice& v : vertices) {
      e.Reales(v.x, v.y, v.u, v.v, 12, 9, 0, 0);
      e.Ceros(8);
    }
    e.bytes += caras.bytes;
    for (int y = primera; y < primera + numFilas; ++y) {
      e.Entero(0);
      e.Entero(std::ranges::count(tramos, y, &Tramo::fila));
    }
    for (const Tramo& t : tramos) {
      e.Pon(static_cast<uint16_t>(t.cara));
      e.Pon(static_cast<int16_t>(t.desde));
      e.Pon(static_cast<int16_t>(t.fin));
    }
    return e.bytes;
  }

  // The top corner, the one where the left side goes to, and the third.
  static void Cara(EscritorBytes& e, const std::vector<Vertice>& vertices, std::array<uint32_t, 3> t) {
    std::ranges::sort(t, {}, [&](uint32_t i) { return std::pair(vertices[i].y, vertices[i].x); });
    const auto lado = [&](uint32_t a, uint32_t b) {
      return Punto2{vertices[b].x - vertices[a].x, vertices[b].y - vertices[a].y};
    };
    const Punto2 largo = lado(t[0], t[2]), corto = lado(t[0], t[1]);
    const bool doblada =
        corto.y > 0 && corto.x * largo.y < largo.x * corto.y;  // the middle one lies to the left
    const uint32_t b = doblada ? t[1] : t[2], c = doblada ? t[2] : t[1];
    const Punto2 ab = lado(t[0], b), ac = lado(t[0], c);
    for (const uint32_t i : {t[0], c, b}) e.Entero(i * 40);
    e.Ceros(32);
    e.Reales(ab.x, ab.y, ac.x, ac.y, 0, lado(b, c).y, 0);
    e.Pon(static_cast<uint32_t>(doblada));
  }

  static void Cubre(std::vector<Tramo>& tramos, const std::vector<Vertice>& vertices,
                    const std::array<uint32_t, 3>& t, const Rect& imagen, uint32_t cara) {
    std::array<Punto2, 3> p;
    for (size_t i = 0; i < 3; ++i) p[i] = {vertices[t[i]].x, vertices[t[i]].y};
    const auto anade = [&](int y, int x0, int x1) {
      x0 = std::max(x0, imagen.x);
      x1 = std::min(x1, imagen.x + imagen.ancho);
      if (x0 < x1) tramos.push_back({y, x0, x1, cara});
    };
    // One of the two goes round the right way.
    RecorreFilas(std::span<const Punto2>(p), imagen, anade);
    std::swap(p[0], p[1]);
    RecorreFilas(std::span<const Punto2>(p), imagen, anade);
  }

  std::vector<std::string> camaras;
};
