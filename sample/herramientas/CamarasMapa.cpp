#include "CamarasMapa.h"

#include <algorithm>
#include <climits>
#include <optional>
#include <set>

#include "Base/utils/Matematica.h"
#include "EscritorCAM.h"
#include "EscritorFDES.h"
#include "Medios/EngineGrafico/ProyeccionVista.h"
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

// The part of a camera's picture in which a group and its shadow lie.
Rect Alrededor(const Mapa& mapa, const std::string& grupo, const ProyeccionVista& vista) {
  std::optional<Rect> todo;
  for (const PiezaMapa& p : mapa.piezas) {
    if (p.grupo != grupo) continue;
    const float alto = p.altura + p.caballete + p.copa;
    const int radio = mates::Techo(p.caja.maxX - p.caja.minX + p.caja.maxY - p.caja.minY + alto);
    const PuntoEntero2 medio = vista.ProyectaEntero({p.caja.minX, p.caja.minY, 0});
    const Rect r{medio.x - radio, medio.y - radio, 2 * radio, 2 * radio};
    todo = todo ? Union(*todo, r) : r;
  }
  return *todo;
}

// What is different in a picture once a group is there.
GraficoRLE Parche(const ImagenMapa& sin, const ImagenMapa& con, const std::vector<uint8_t>& indices) {
  constexpr float kSeNota = 3;
  GraficoRLE g;
  g.Empieza(con.ancho);
  std::vector<ClaseTramo> clases;
  for (size_t i = 0; i < con.tonos.size(); ++i) {
    const bool cambia =
        con.piezas[i] != sin.piezas[i] || std::abs(con.tonos[i][1] - sin.tonos[i][1]) > kSeNota;
    clases.push_back(cambia ? ClaseTramo::Lleno : ClaseTramo::Transparente);
  }
  for (size_t i = 0; i < clases.size(); i += static_cast<size_t>(con.ancho))
    g.AnadeFila(&indices[i], &clases[i]);
  return g;
}

// In each camera a group is a sprite, and pieces of scenery that are off as long as it is.
void AnadeElemento(const Mapa& mapa, const PintorMapa& sinGrupo, const std::string& grupo,
                   std::vector<EscritorCAM::Camara>& camaras, EscritorFDES& escritor) {
  const PintorMapa conGrupo(mapa, sinGrupo.GetLuz(), grupo);
  const std::vector<size_t> levantadas = Levantadas(mapa);
  EscritorFDES::Elemento elemento{grupo, std::vector<EscritorFDES::Cambios>(camaras.size())};
  for (size_t i = 0; i < mapa.camaras.size(); ++i) {
    EscritorCAM::Camara& camara = camaras[i];
    const ProyeccionVista vista(mates::DeGrados(camara.giro), mates::DeGrados(camara.inclinacion),
                                {camara.origen.x, camara.origen.y, 0});
    const Rect r = Alrededor(mapa, grupo, vista);
    const ImagenMapa con = conGrupo.PintaParte(mapa.camaras[i], r);
    const ImagenConPaleta reducida = ReduceColores(con.tonos, con.ancho);
    const auto numero = static_cast<uint32_t>(escritor.sprites.size());
    const std::string nombre = grupo + std::to_string(i);
    escritor.graficos.AnadePaleta(nombre, reducida.colores);
    escritor.graficos.AnadeGrafico(
        nombre, Parche(sinGrupo.PintaParte(mapa.camaras[i], r), con, reducida.indices), numero);
    // A little inside its first pixel, where rounding can't move it to the one before.
    const Punto2 esquina{static_cast<float>(r.x) + 0.01f, static_cast<float>(r.y) + 0.01f};
    escritor.sprites.push_back({numero, vista.DesproyectaAltura(esquina, 0)});
    elemento.camaras[i].poneSprites = {numero};

    for (EscritorCAM::Pieza& pieza : Piezas(con, levantadas)) {
      if (mapa.piezas[levantadas[pieza.objeto]].grupo != grupo) continue;
      for (EscritorFDES::Lista* lista :
           {&elemento.camaras[i].ponePiezas, &escritor.alPrincipio[i].quitaPiezas})
        lista->push_back(static_cast<uint32_t>(camara.piezas.size()));
      camara.piezas.push_back({pieza.objeto, pieza.x + r.x, pieza.y + r.y, std::move(pieza.mascara)});
    }
  }
  escritor.elementos.push_back(std::move(elemento));
}

}  // namespace

CamarasMapa CamarasDeMapa(const Mapa& mapa, const PintorMapa& pintor,
                          const std::vector<ImagenMapa>& imagenes) {
  std::vector<Tono> tonos;  // of all: they share their colours
  for (const ImagenMapa& imagen : imagenes)
    tonos.insert(tonos.end(), imagen.tonos.begin(), imagen.tonos.end());
  const ImagenConPaleta reducida = ReduceColores(tonos, imagenes.front().ancho);
  EscritorCAM enteras(0, reducida.colores);
  const std::vector<size_t> levantadas = Levantadas(mapa);
  for (const size_t i : levantadas) enteras.objetos.push_back(Objeto(mapa.piezas[i]));
  auto indices = reducida.indices.begin();
  for (size_t i = 0; i < imagenes.size(); ++i) {
    const ImagenMapa& imagen = imagenes[i];
    const auto fin = indices + static_cast<std::ptrdiff_t>(imagen.tonos.size());
    enteras.camaras.push_back({.origen = imagen.origen,
                               .giro = mapa.camaras[i].giro,
                               .inclinacion = mapa.camaras[i].inclinacion,
                               .ancho = imagen.ancho,
                               .alto = imagen.alto,
                               .indices = {indices, fin},
                               .agua = imagen.agua,
                               .piezas = Piezas(imagen, levantadas)});
    indices = fin;
  }
  enteras.camaras.push_back(enteras.camaras.front());

  EscritorFDES elementos;
  elementos.alPrincipio.resize(enteras.camaras.size());
  std::set<std::string> grupos;
  for (const PiezaMapa& p : mapa.piezas)
    if (!p.grupo.empty() && grupos.insert(p.grupo).second)
      AnadeElemento(mapa, pintor, p.grupo, enteras.camaras, elementos);

  EscritorCAM sinImagenes(2);
  sinImagenes.objetos = enteras.objetos;
  sinImagenes.camaras = enteras.camaras;
  return {enteras.Bytes(), sinImagenes.Bytes(), elementos.Bytes()};
}
