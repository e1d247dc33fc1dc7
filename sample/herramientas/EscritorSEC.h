// Puts convex polygons together to a ".SEC" file, the ground of a scenario.
#pragma once

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstdint>
#include <limits>
#include <string>
#include <string_view>
#include <vector>

#include "Mundo/Suelo/Sector.h"

// Corners are given counter-clockwise (y up). Sectors that touch along a line become neighbours there: sides
// are split where a corner of another sector lies on them.
class EscritorSEC {
 public:
  struct Suelo {
    std::vector<Punto2> puntos;
    uint32_t opciones = Sector::kTransitable | Sector::kPlano;  // kDoble: lies over others
    float a = 0, b = 0, c = 0;                                  // floor z = a * x + b * y + c
    TipoSuelo suelo = TipoSuelo::Tierra;
    uint8_t terreno = 0;
    std::vector<size_t> zonas = {};
    uint32_t bordes = 0;  // options of all its sides
  };

  explicit EscritorSEC(std::string_view nombre, std::vector<std::string> z = {}) : zonas(std::move(z)) {
    Nombre(cabecera, nombre);
  }

  // Its number in the finished scenario is its place among those that lie over others, or among the rest.
  void Anade(Suelo suelo) {
    (suelo.opciones & Sector::kDoble ? dobles : normales).push_back(std::move(suelo));
  }

  std::string Bytes() const {
    std::vector<Suelo> suelos = normales;
    suelos.insert(suelos.end(), dobles.begin(), dobles.end());
    const std::vector<Punto2> puntos = Puntos(suelos);
    for (Suelo& s : suelos) Parte(s, puntos);

    std::string bordes, sectores;
    size_t numBordes = 0;
    for (const Suelo& s : suelos) {
      Numero(sectores, s.puntos.size());
      sectores += {static_cast<char>(s.suelo), static_cast<char>(s.terreno), 0, 0};
      Numero(sectores, s.opciones);
      for (const float f : {s.a, s.b, s.c, 0.0f, 0.0f}) Real(sectores, f);
      for (size_t palabra = 0; palabra < 4; ++palabra) {
        uint32_t bits = 0;
        for (const size_t zona : s.zonas)
          if (zona / 32 == palabra) bits |= 1u << zona % 32;
        Numero(sectores, bits);
      }
      const auto [minX, maxX] = std::ranges::minmax(s.puntos, {}, &Punto2::x);
      const auto [minY, maxY] = std::ranges::minmax(s.puntos, {}, &Punto2::y);
      for (const float f : {minX.x, minY.y, 0.0f, maxX.x, maxY.y, 0.0f}) Real(sectores, f);
      for (size_t i = 0; i < s.puntos.size(); ++i) {
        Numero(sectores, numBordes++);
        Numero(bordes, static_cast<size_t>(std::ranges::find(puntos, s.puntos[i]) - puntos.begin()));
        Numero(bordes, 0);
        Numero(bordes, 0);
        Numero(bordes, Vecino(suelos, s, i));
        Numero(bordes, s.bordes);
      }
    }

    std::string todo;
    for (const size_t n : {size_t{0}, size_t{1}, zonas.size()}) Numero(todo, n);
    for (const std::string& zona : zonas) Nombre(todo, zona);
    todo += cabecera;
    for (const size_t n : {puntos.size(), numBordes, suelos.size(), dobles.size()}) Numero(todo, n);
    for (const Punto2 p : puntos) {
      Real(todo, p.x);
      Real(todo, p.y);
    }
    return todo + bordes + sectores;
  }

 private:
  static void Numero(std::string& s, size_t v) {
    for (int i = 0; i < 4; ++i) s.push_back(static_cast<char>(v >> (8 * i)));
  }
  static void Real(std::string& s, float v) { Numero(s, std::bit_cast<uint32_t>(v)); }
  static void Nombre(std::string& s, std::string_view nombre) {
    nombre = nombre.substr(0, 31);
    s.append(nombre).append(32 - nombre.size(), '\0');
  }

  static std::vector<Punto2> Puntos(const std::vector<Suelo>& suelos) {
    std::vector<Punto2> puntos;
    for (const Suelo& s : suelos)
      for (const Punto2 p : s.puntos)
        if (std::ranges::find(puntos, p) == puntos.end()) puntos.push_back(p);
    return puntos;
  }

  static void Parte(Suelo& s, const std::vector<Punto2>& puntos) {
    std::vector<Punto2> partidos;
    for (size_t i = 0; i < s.puntos.size(); ++i) {
      const Punto2 a = s.puntos[i], lado = s.puntos[(i + 1) % s.puntos.size()] - a;
      std::vector<Punto2> enLado{a};
      for (const Punto2 p : puntos)
        if (const double t = ProductoEscalar(p - a, lado);
            ProductoCruz(lado, p - a) == 0 && t > 0 && t < ProductoEscalar(lado, lado))
          enLado.push_back(p);
      std::ranges::sort(enLado, {}, [&](Punto2 p) { return ProductoEscalar(p - a, lado); });
      partidos.insert(partidos.end(), enLado.begin(), enLado.end());
    }
    s.puntos = std::move(partidos);
  }

  static float Altura(const Suelo& s, Punto2 p) { return s.a * p.x + s.b * p.y + s.c; }

  // Across side i: of several sectors there, the one whose floor is nearest in height, if it finds the same
  // of this one; so a bridge doesn't join the road that passes below it.
  static size_t Vecino(const std::vector<Suelo>& suelos, const Suelo& s, size_t i) {
    const Punto2 a = s.puntos[i], b = s.puntos[(i + 1) % s.puntos.size()];
    const size_t vecino = MasCercanoEnAltura(suelos, Altura(s, a), b, a);
    return vecino != kNinguno && &suelos[MasCercanoEnAltura(suelos, Altura(suelos[vecino], a), a, b)] == &s
               ? vecino
               : kNinguno;
  }
  static size_t MasCercanoEnAltura(const std::vector<Suelo>& suelos, float altura, Punto2 a, Punto2 b) {
    size_t cual = kNinguno;
    float menor = std::numeric_limits<float>::max();
    for (size_t k = 0; k < suelos.size(); ++k) {
      const std::vector<Punto2>& puntos = suelos[k].puntos;
      for (size_t j = 0; j < puntos.size(); ++j) {
        const float desnivel = std::abs(Altura(suelos[k], a) - altura);
        if (puntos[j] != a || puntos[(j + 1) % puntos.size()] != b || desnivel >= menor) continue;
        menor = desnivel;
        cual = k;
      }
    }
    return cual;
  }

  static constexpr size_t kNinguno = std::numeric_limits<size_t>::max();
  std::vector<std::string> zonas;
  std::string cabecera;
  std::vector<Suelo> normales, dobles;
};
