// The square cells in which a scenario keeps what lies where.
#pragma once

#include <algorithm>
#include <cstddef>

#include "Base/utils/Matematica.h"
#include "Base/utils/Tipos.h"

// A box on the ground, its outline included.
struct Limites {
  float minX = 0, minY = 0, maxX = 0, maxY = 0;

  bool Contiene(Punto2 p) const { return p.x >= minX && p.x <= maxX && p.y >= minY && p.y <= maxY; }
  Punto2 Acota(Punto2 p) const { return {std::clamp(p.x, minX, maxX), std::clamp(p.y, minY, maxY)}; }
  static Limites Alrededor(Punto2 p, float radio) {
    return {p.x - radio, p.y - radio, p.x + radio, p.y + radio};
  }
};

struct Celda {
  int columna = 0, fila = 0;
  bool operator==(const Celda&) const = default;
};

class Cuadricula {
 public:
  static constexpr int kLado = 64;

  Cuadricula() = default;
  explicit Cuadricula(const Limites& l)
      : limites(l), columnas(Cuantas(l.minX, l.maxX)), filas(Cuantas(l.minY, l.maxY)) {}

  const Limites& GetLimites() const { return limites; }
  int Columnas() const { return columnas; }
  int Filas() const { return filas; }
  size_t NumCeldas() const { return static_cast<size_t>(columnas) * static_cast<size_t>(filas); }

  Celda GetCelda(Punto2 p) const { return {Tramo(p.x - limites.minX), Tramo(p.y - limites.minY)}; }
  Celda GetCeldaAcotada(Punto2 p) const { return GetCelda(limites.Acota(p)); }
  bool Tiene(Celda c) const {
    return c.columna >= 0 && c.columna < columnas && c.fila >= 0 && c.fila < filas;
  }
  size_t Indice(Celda c) const {
    return static_cast<size_t>(c.fila) * static_cast<size_t>(columnas) + static_cast<size_t>(c.columna);
  }
  Limites CajaDe(Celda c) const {
    const float x = limites.minX + static_cast<float>(c.columna * kLado),
                y = limites.minY + static_cast<float>(c.fila * kLado);
    return {x, y, x + kLado, y + kLado};
  }

  // Calls f for every cell that the box touches, row by row.
  template <class F>
  void CadaCelda(const Limites& caja, F f) const {
    const Celda desde = GetCelda({caja.minX, caja.minY}), hasta = GetCelda({caja.maxX, caja.maxY});
    for (int fila = std::max(desde.fila, 0); fila <= std::min(hasta.fila, filas - 1); ++fila)
      for (int columna = std::max(desde.columna, 0); columna <= std::min(hasta.columna, columnas - 1);
           ++columna)
        f(Celda{columna, fila});
  }

  // Calls f for every cell that the way from a to b crosses, in their order.
  template <class F>
  void CadaCeldaEnSegmento(Punto2 a, Punto2 b, F f) const {
    const Punto2 d = b - a;
    float entra = 0, sale = 1;
    if (!Recorta(a.x, d.x, limites.minX, limites.maxX, entra, sale) ||
        !Recorta(a.y, d.y, limites.minY, limites.maxY, entra, sale))
      return;
    Celda celda = GetCeldaAcotada(a + d * entra);
    const Celda ultima = GetCeldaAcotada(a + d * sale);
    // By the cells, not by the way: rounding can put its last point on the near side of a border.
    const int porX = ultima.columna > celda.columna ? 1 : -1, porY = ultima.fila > celda.fila ? 1 : -1;
    f(celda);
    while (!(celda == ultima)) {
      // How far along the way the next column and the next row begin.
      const Limites caja = CajaDe(celda);
      const float hastaX = ((porX > 0 ? caja.maxX : caja.minX) - a.x) / d.x,
                  hastaY = ((porY > 0 ? caja.maxY : caja.minY) - a.y) / d.y;
      if (celda.fila == ultima.fila || (celda.columna != ultima.columna && hastaX <= hastaY))
        celda.columna += porX;
      else
        celda.fila += porY;
      f(celda);
    }
  }

 private:
  // Shortens the stretch of the way that lies between the two bounds; false when none does.
  static bool Recorta(float a, float d, float menor, float mayor, float& entra, float& sale) {
    if (d == 0) return a >= menor && a <= mayor;
    const float uno = (menor - a) / d, otro = (mayor - a) / d;
    entra = std::max(entra, std::min(uno, otro));
    sale = std::min(sale, std::max(uno, otro));
    return entra <= sale;
  }

  // Sector files hold grids of this size, so it must come out the same to the last bit.
  static int Cuantas(double menor, double mayor) { return static_cast<int>(mayor + 1 - menor) / kLado + 1; }
  static int Tramo(float x) { return mates::Suelo(x / kLado); }

  Limites limites;
  int columnas = 0, filas = 0;
};
