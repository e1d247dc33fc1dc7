// The pixels of a view over which something falls. What leaves them at one side comes in at the other.
#pragma once

#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/GEObjeto3D.h"

class CieloVista {
 public:
  // True when the size is another one than before.
  bool PonTamano(int anchoPixeles, int altoPixeles) {
    const bool nuevo = ancho != anchoPixeles || alto != altoPixeles;
    ancho = anchoPixeles;
    alto = altoPixeles;
    return nuevo;
  }

  // The view shows another part of the scene, along with what falls there.
  void PonVista(const DesplazamientoVista& v) {
    const Punto2 corre = (v.desde - antes) * v.escala;
    antes = v.desde;
    correX = mates::AEntero(corre.x);
    correY = mates::AEntero(corre.y);
  }

  void Arrastra(int& x, int& y) const {
    x = Modulo(int64_t{x} - correX, ancho);
    y = Modulo(int64_t{y} - correY, alto);
  }
  PuntoEntero2 Dentro(int x, int y) const { return {Modulo(x, ancho), Modulo(y, alto)}; }

  int Area() const { return ancho * alto; }
  int Ancho() const { return ancho; }
  int Alto() const { return alto; }

 private:
  static int Modulo(int64_t v, int lado) {
    if (v >= 0 && v < lado) return static_cast<int>(v);
    const int resto = static_cast<int>(v % lado);
    return resto < 0 ? resto + lado : resto;
  }

  int ancho = 0, alto = 0;
  Punto2 antes;
  int correX = 0, correY = 0;
};
