#include "CamarasMapa.h"

#include <algorithm>

#include "EscritorCAM.h"
#include "Paleta.h"

namespace {

// Which of the map's pieces stand up, and so may hide somebody.
std::vector<size_t> Levantadas(const Mapa& mapa) {
  std::vector<size_t> indices;
  for (size_t i = 0; i < mapa.piezas.size(); ++i)
    if (mapa.piezas[i].altura > 0) indices.push_back(i);
  return indices;
}

EscritorCAM::Objeto Objeto(const PiezaMapa& p) {
  const Limites& c = p.caja;
  const Punto2 centro{(c.minX + c.maxX) / 2, (c.minY + c.maxY) / 2};
  EscritorCAM::Objeto o{.posicion = {centro.x, centro.y, 0}, .puntos = {}, .altura = p.altura + p.caballete};
  if (p.redonda) {
    o.radio = std::max((c.maxX - c.minX) / 2, p.copa);
    o.altura += p.copa;
    return o;
  }
  for (const Punto2 q : {Punto2{c.minX, c.minY}, {c.maxX, c.minY}, {c.maxX, c.maxY}, {c.minX, c.maxY}})
    o.puntos.push_back(q - centro);
  return o;
}

// The pixels in which each piece is seen. Those that touch the open ground are its edge.
std::vector<EscritorCAM::Pieza> Piezas(const ImagenMapa& imagen, const std::vector<size_t>& levantadas) {
  struct Caja {
    int x0 = INT_MAX, y0 = INT_MAX, x1 = 0, y1 = 0;
  };
  const auto en = [&](int x, int y) {
    x = std::clamp(x, 0, imagen.ancho - 1);
    y = std::clamp(y, 0, imagen.alto - 1);
    return size_t{
        imagen.piezas[static_cast<size_t>(y) * static_cast<size_t>(imagen.ancho) + static_cast<size_t>(x)]};
  };
  std::vector<Caja> cajas(size_t{ImagenMapa::kSuelo} + 1);
  for (int y = 0; y < imagen.alto; ++y)
    for (int x = 0; x < imagen.ancho; ++x) {
      Caja& c = cajas[en(x, y)];
      c = {std::min(c.x0, x), std::min(c.y0, y), std::max(c.x1, x + 1), std::max(c.y1, y + 1)};
    }

  std::vector<EscritorCAM::Pieza> piezas;
  for (size_t objeto = 0; objeto < levantadas.size(); ++objeto) {
    const size_t cual = levantadas[objeto];
    const Caja& c = cajas[cual];
    if (c.x0 >= c.x1) continue;
    MascaraEnBytes m{c.x1 - c.x0, c.y1 - c.y0, {}};
    for (int y = c.y0; y < c.y1; ++y)
      for (int x = c.x0; x < c.x1; ++x) {
        const bool borde = en(x - 1, y) == ImagenMapa::kSuelo || en(x + 1, y) == ImagenMapa::kSuelo ||
                           en(x, y - 1) == ImagenMapa::kSuelo || en(x, y + 1) == ImagenMapa::kSuelo;
        m.valores.push_back(en(x, y) != cual ? 0 : borde ? 1 : 2);
      }
    piezas.push_back({objeto, c.x0, c.y0, std::move(m)});
  }
  return piezas;
}

}  // namespace

std::string CamarasDeMapa(const Mapa& mapa, const std::vector<ImagenMapa>& imagenes) {
  std::vector<Tono> tonos;  // of all: they share their colours
  for (const ImagenMapa& imagen : imagenes)
    tonos.insert(tonos.end(), imagen.tonos.begin(), imagen.tonos.end());
  const ImagenConPaleta reducida = ReduceColores(tonos, imagenes.front().ancho);
  EscritorCAM escritor(0, reducida.colores);
  const std::vector<size_t> levantadas = Levantadas(mapa);
  for (const size_t i : levantadas) escritor.objetos.push_back(Objeto(mapa.piezas[i]));
  auto indices = reducida.indices.begin();
  for (size_t i = 0; i < imagenes.size(); ++i) {
    const ImagenMapa& imagen = imagenes[i];
    const auto fin = indices + static_cast<std::ptrdiff_t>(imagen.tonos.size());
    escritor.camaras.push_back({.origen = imagen.origen,
                                .giro = mapa.camaras[i].giro,
                                .inclinacion = mapa.camaras[i].inclinacion,
                                .ancho = imagen.ancho,
                                .alto = imagen.alto,
                                .indices = {indices, fin},
                                .agua = {},
                                .piezas = Piezas(imagen, levantadas)});
    indices = fin;
  }
  escritor.camaras.push_back(escritor.camaras.front());
  return escritor.Bytes();
}
