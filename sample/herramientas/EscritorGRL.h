// Puts pictures and palettes together to a ".GRL" file.
#pragma once

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>
#include <vector>

#include "Medios/LibreriaGrafica/GraficoRLE.h"
#include "Medios/LibreriaGrafica/Pixel565.h"

class EscritorGRL {
 public:
  static constexpr uint32_t kSinPaleta = 0x10;

  void AnadePaleta(std::string_view nombre, const std::vector<Rgb>& colores) {
    ++numPaletas;
    Nombre(paletas, nombre);
    for (const size_t v : {datos.size(), size_t{0}, colores.size()}) Numero(paletas, v);
    for (const Rgb c : colores)
      datos.insert(datos.end(), {static_cast<char>(c.r), static_cast<char>(c.g), static_cast<char>(c.b)});
  }

  void AnadeGrafico(std::string_view nombre, const GraficoRLE& g, size_t paleta, uint32_t marcas = 0) {
    ++numGraficos;
    Nombre(graficos, nombre);
    for (const size_t v : {datos.size(), size_t{0}, paleta, size_t{2 | marcas}}) Numero(graficos, v);
    for (const int v : {g.Ancho(), g.Alto(), g.puntoX, g.puntoY}) Numero(graficos, static_cast<size_t>(v));
    datos += Imagen(g);
  }

  // A picture's run-length rows: their size, where each begins, and the rows. Colour fonts hold the same.
  static std::string Imagen(const GraficoRLE& g) {
    std::string filas, tramos, imagen;
    for (int y = 0; y < g.Alto(); ++y) {
      Numero(filas, tramos.size());
      tramos += Comprime(g, y);
    }
    Numero(imagen, tramos.size());
    return imagen + filas + tramos;
  }

  std::string Bytes() const {
    std::string todo(8, '\0');
    Numero(todo, numGraficos);
    Numero(todo, numPaletas);
    todo.append(8, '\0');
    return todo + graficos + paletas + datos;
  }

 private:
  // Count bytes whose classes take turns: transparent, edge, full, edge. Long runs go on at their next turn.
  static std::string Comprime(const GraficoRLE& g, int fila) {
    std::string salida;
    int turno = 0;
    const auto tramo = [&](int clase, int n, const uint8_t* pixeles) {
      while (n > 0) {
        const int ahora = (clase == 1 ? turno % 2 : turno) == clase ? std::min(n, 255) : 0;
        salida.push_back(static_cast<char>(ahora));
        if (clase != 0) salida.append(reinterpret_cast<const char*>(pixeles), static_cast<size_t>(ahora));
        pixeles += clase != 0 ? ahora : 0;
        n -= ahora;
        turno = (turno + 1) % 4;
      }
    };
    int x = 0;
    for (const TramoFila& t : g.Fila(fila)) {
      tramo(0, static_cast<int>(t.desde) - x, nullptr);
      x = t.fin;
      tramo(t.esBorde ? 1 : 2, x - static_cast<int>(t.desde), g.Pixeles(t));
    }
    tramo(0, g.Ancho() - x, nullptr);
    return salida;
  }

  static void Nombre(std::string& s, std::string_view nombre) {
    nombre = nombre.substr(0, 32);
    s.append(nombre).append(32 - nombre.size(), '\0');
  }
  static void Numero(std::string& s, size_t v) {
    for (int i = 0; i < 4; ++i) s.push_back(static_cast<char>(v >> (8 * i)));
  }

  size_t numGraficos = 0, numPaletas = 0;
  std::string graficos, paletas, datos;  // the records of each, and what they point at
};
