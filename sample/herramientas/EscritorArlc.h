// Puts a background and its animated elements together to an ".ARLC" file.
#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "Base/utils/Tipos.h"
#include "EscritorBytes.h"

class EscritorArlc {
 public:
  using Pixeles = std::vector<uint16_t>;  // a whole picture

  EscritorArlc(int w, int h, Pixeles p) : ancho(w), alto(h), fondo(std::move(p)) {}

  // Each frame is the whole picture as it looks then; the file keeps what is not as in the background. The
  // last one stays for so many more.
  void AnadeElemento(std::string_view nombre, const std::vector<Pixeles>& cuadros, int espera) {
    ++cuantos;
    const Rect r = Cambiado(cuadros);
    elementos.Texto("rlcS", 4);
    elementos.Texto(nombre, 32);
    elementos.Entero(static_cast<int>(cuadros.size()) + espera);
    elementos.Reales(r.x, r.y);
    for (const Pixeles& cuadro : cuadros) AnadeSprite(cuadro, r);
    for (int i = 0; i < espera; ++i) AnadeSprite(cuadros.back(), r);
  }

  std::string Bytes() const {
    EscritorBytes todo;
    todo.Texto("rlcA", 4);
    for (const int v : {ancho, alto, cuantos}) todo.Entero(v);
    for (const uint16_t p : fondo) todo.Pon(p);
    return todo.bytes + elementos.bytes;
  }

 private:
  size_t Sitio(int x, int y) const { return static_cast<size_t>(y) * ancho + x; }

  Rect Cambiado(const std::vector<Pixeles>& cuadros) const {
    int x0 = ancho, y0 = alto, x1 = 0, y1 = 0;
    for (const Pixeles& cuadro : cuadros)
      for (int y = 0; y < alto; ++y)
        for (int x = 0; x < ancho; ++x) {
          if (cuadro[Sitio(x, y)] == fondo[Sitio(x, y)]) continue;
          x0 = std::min(x0, x);
          x1 = std::max(x1, x + 1);
          y0 = std::min(y0, y);
          y1 = std::max(y1, y + 1);
        }
    return x1 > 0 ? Rect{x0, y0, x1 - x0, y1 - y0} : Rect();
  }

  // Rows of runs, by turns of pixels that stay as they are and of new ones.
  void AnadeSprite(const Pixeles& cuadro, const Rect& r) {
    EscritorBytes tabla, datos;
    for (int y = r.y; y < r.y + r.alto; ++y) {
      tabla.Entero(datos.bytes.size());
      bool nuevo = false;
      for (int x = r.x, fin; x < r.x + r.ancho; x = fin, nuevo = !nuevo) {
        const auto cambia = [&](int i) { return cuadro[Sitio(i, y)] != fondo[Sitio(i, y)]; };
        for (fin = x; fin < r.x + r.ancho && fin - x < 255 && cambia(fin) == nuevo;) ++fin;
        datos.Pon(static_cast<uint8_t>(fin - x));
        for (int i = x; nuevo && i < fin; ++i) datos.Pon(cuadro[Sitio(i, y)]);
      }
    }
    elementos.Texto("rlc ", 4);
    for (const size_t v : {static_cast<size_t>(r.ancho), static_cast<size_t>(r.alto), size_t{0},
                           tabla.bytes.size() + datos.bytes.size()})
      elementos.Entero(v);
    elementos.bytes += tabla.bytes + datos.bytes;
  }

  int ancho, alto, cuantos = 0;
  Pixeles fondo;
  EscritorBytes elementos;
};
