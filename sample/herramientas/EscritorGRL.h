// Puts pictures and palettes together to a ".GRL" file.
#pragma once

#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>
#include <vector>

#include "LibreriaGrafica/GraficoRLE.h"
#include "LibreriaGrafica/Pixel565.h"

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
    Numero(datos, g.Datos().size());
    for (const uint32_t fila : g.TablaFilas()) Numero(datos, fila);
    datos.append(reinterpret_cast<const char*>(g.Datos().data()), g.Datos().size());
  }

  std::string Bytes() const {
    std::string todo(8, '\0');
    Numero(todo, numGraficos);
    Numero(todo, numPaletas);
    todo.append(8, '\0');
    return todo + graficos + paletas + datos;
  }

 private:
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
