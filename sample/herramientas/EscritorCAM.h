// Puts pictures, outlines of scenery and things that hide others together to a ".CAM" file of any version.
#pragma once

#include <string>
#include <vector>

#include "Base/utils/Tipos.h"
#include "EscritorMascara.h"
#include "Medios/LibreriaGrafica/Pixel565.h"

class EscritorCAM {
 public:
  struct Objeto {
    Vector3 posicion;
    std::vector<Punto2> puntos;  // relative to it; none for a cylinder
    float radio = 0, altura = 0;
  };
  struct Pieza {
    size_t objeto;
    int x, y;
    MascaraEnBytes mascara;
  };
  struct Camara {
    Punto2 origen;
    float giro = 0, inclinacion = 0;  // in degrees
    int ancho = 0, alto = 0;
    std::vector<uint8_t> indices;  // of the picture, where the file has one
    std::vector<uint8_t>
        agua;  // for each pixel: 0 none, 1 covers the picture, 2 lets it shine through; or empty
    std::vector<Pieza> piezas;
  };

  EscritorCAM(uint32_t v, std::vector<Rgb> colores = {}) : version(v), paleta(std::move(colores)) {
    paleta.resize(256);
  }

  std::vector<Objeto> objetos;
  std::vector<Camara> camaras;  // the last one shows no changes of the scenery

  std::string Bytes() const {
    // Old files begin with the last camera.
    std::vector<const Camara*> orden;
    for (size_t i = 0; i < camaras.size(); ++i)
      orden.push_back(&camaras[version <= 1 ? (i + camaras.size() - 1) % camaras.size() : i]);

    EscritorBytes e;
    e.Entero(version);
    if (version >= 1) e.Ceros(24);
    if (version >= 2) e.Pon(uint8_t{1});
    e.Entero(camaras.size());
    e.Entero(objetos.size());
    e.Ceros(16);
    const size_t aObjetos = e.Hueco(), aTablas = e.Hueco(), aImagenes = version == 0 ? e.Hueco() : 0,
                 aPiezas = e.Hueco();
    e.Entero(0);
    const size_t aDatosObjetos = e.Hueco();

    EscritorBytes tablas, imagenes, piezas, aguas;
    std::vector<std::pair<size_t, size_t>> huecosAgua;  // in the file, and where it is among the waters
    for (const Camara* c : orden) {
      e.Reales(c->origen.x, c->origen.y, c->giro, c->inclinacion);
      e.Entero(c->piezas.size());
      e.Entero(tablas.bytes.size());
      e.Entero(0);
      if (version == 0) {
        const std::string imagen = Imagen(*c);
        e.Entero(imagenes.bytes.size());
        e.Entero(imagen.size());
        imagenes.bytes += imagen;
      } else {
        huecosAgua.emplace_back(e.Hueco(), aguas.bytes.size());
        if (c->agua.empty()) huecosAgua.pop_back();
        aguas.bytes += Agua(*c);
      }
      std::string datos;
      for (const Pieza& p : c->piezas) {
        tablas.Entero(p.objeto);
        tablas.Entero(0);
        for (const int v : {p.x, p.y, p.mascara.ancho, p.mascara.alto}) tablas.Entero(v);
        const std::string filas = version <= 1 ? MascaraEnTramos(p.mascara) : MascaraDelta(p.mascara).bytes;
        tablas.Entero(datos.size());
        tablas.Entero(16 + filas.size());
        datos.append(16, '\0') += filas;
      }
      e.Entero(piezas.bytes.size());
      e.Entero(datos.size());
      piezas.bytes += datos;
      e.Ceros(8);
      if (version == 3) e.Entero(0);
    }

    const auto seccion = [&](size_t hueco, const std::string& bytes) {
      if (hueco) e.Llena(hueco, e.bytes.size());
      const size_t donde = e.bytes.size();
      e.bytes += bytes;
      return donde;
    };
    seccion(aTablas, tablas.bytes);
    seccion(aImagenes, imagenes.bytes);
    seccion(aPiezas, piezas.bytes);
    const size_t agua = seccion(0, aguas.bytes);
    for (const auto& [hueco, donde] : huecosAgua) e.Llena(hueco, agua + donde);

    EscritorBytes tablaObjetos, datosObjetos;
    for (const Objeto& o : objetos) {
      tablaObjetos.Entero(o.puntos.size());
      tablaObjetos.Reales(o.posicion.x, o.posicion.y, o.posicion.z);
      tablaObjetos.Entero(datosObjetos.bytes.size());
      tablaObjetos.Ceros(8);
      if (o.puntos.empty()) {
        datosObjetos.Reales(o.radio, o.altura);
        continue;
      }
      datosObjetos.Entero(0);
      datosObjetos.Reales(0, 0, 1, -o.altura);
      for (const Punto2 p : o.puntos) datosObjetos.Reales(p.x, p.y);
    }
    seccion(aObjetos, tablaObjetos.bytes);
    seccion(aDatosObjetos, datosObjetos.bytes);
    return e.bytes;
  }

 private:
  // The colours, where each row begins, and the rows: runs of a class, a length and, unless only water is
  // seen, the pixels.
  std::string Imagen(const Camara& c) const {
    EscritorBytes tabla, filas;
    for (int y = 0; y < c.alto; ++y) {
      tabla.Entero(filas.bytes.size());
      const size_t fila = static_cast<size_t>(y) * static_cast<size_t>(c.ancho);
      const auto agua = [&](int x) { return c.agua.empty() ? 0 : c.agua[fila + static_cast<size_t>(x)]; };
      for (int x = 0; x < c.ancho;) {
        const int desde = x, clase = agua(x);
        while (x < c.ancho && agua(x) == clase) ++x;
        filas.Pon(static_cast<uint8_t>(clase == 1 ? 130 : clase == 2 ? 2 : 1));
        filas.Pon(static_cast<uint16_t>(x - desde));
        if (clase != 1)
          filas.bytes.append(reinterpret_cast<const char*>(&c.indices[fila + static_cast<size_t>(desde)]),
                             static_cast<size_t>(x - desde));
      }
    }
    EscritorBytes e;
    for (const size_t v :
         {static_cast<size_t>(c.ancho), static_cast<size_t>(c.alto), size_t{0}, filas.bytes.size()})
      e.Entero(v);
    for (const Rgb color : paleta)
      for (const uint8_t canal : {color.r, color.g, color.b}) e.Pon(canal);
    return e.bytes + tabla.bytes + filas.bytes;
  }

  // The sizes of the rows, and the rows: runs of a class and a length.
  static std::string Agua(const Camara& c) {
    if (c.agua.empty()) return {};
    EscritorBytes e;
    std::string filas;
    e.Entero(c.ancho);
    e.Entero(c.alto);
    for (int y = 0; y < c.alto; ++y) {
      const size_t antes = filas.size();
      const uint8_t* const fila = &c.agua[static_cast<size_t>(y) * static_cast<size_t>(c.ancho)];
      for (int x = 0; x < c.ancho;) {
        const int desde = x;
        while (x < c.ancho && fila[x] == fila[desde] && x - desde < 255) ++x;
        filas += {static_cast<char>(fila[desde]), static_cast<char>(x - desde)};
      }
      e.Entero(filas.size() - antes);
    }
    return e.bytes + filas;
  }

  uint32_t version;
  std::vector<Rgb> paleta;
};
