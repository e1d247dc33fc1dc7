// Puts textured faces together to the mesh of a 3D scenario, with named groups or without.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "Base/utils/Tipos.h"
#include "EscritorBytes.h"
#include "Medios/LibreriaGrafica/Pixel565.h"

// Gives each corner of each face a point of its own, so points are not shared and a face names
// consecutive ones. One walk over the groups fills points, faces and group table side by side,
// because the counts and all the points stand before the faces in the result. The materials come
// last.
class EscritorIBM {
 public:
  struct Esquina {
    Vector3 punto;
    float u = 0, v = 0;  // 0 to 1 across the texture
  };
  struct Cara {
    std::vector<Esquina> esquinas;  // counter-clockwise as seen
    uint32_t material = 0;
  };
  struct Grupo {
    std::string nombre;
    std::vector<Cara> caras;
  };
  struct Material {
    int ancho = 0, alto = 0;  // powers of two up to 256
    std::array<Rgb, 256> colores{};
    // Written without a length of its own, so it must hold ancho * alto values.
    std::vector<uint8_t> texeles;
  };
  std::vector<Grupo> grupos;
  std::vector<Material> materiales;

  std::string Bytes(bool conGrupos = true) const {
    EscritorBytes puntos, caras, tabla;
    uint32_t numPuntos = 0, numCaras = 0;
    // The short fields limit the grouped form to 255 corners a face, 256 materials and 65536
    // points.
    const auto numero = [&](auto corto, auto largo) {
      if (conGrupos)
        caras.Pon(corto);
      else
        caras.Pon(largo);
    };
    for (const Grupo& g : grupos) {
      tabla.Texto(g.nombre, 32);
      tabla.Reales(0, 0, 0);
      // Read before the group's faces are counted: groups of 3 and 5 faces give 0, 3 and then 3,
      // 5.
      tabla.Entero(numCaras);
      tabla.Entero(g.caras.size());
      for (const Cara& c : g.caras) {
        ++numCaras;
        numero(static_cast<uint8_t>(c.esquinas.size()), static_cast<uint32_t>(c.esquinas.size()));
        numero(static_cast<uint8_t>(c.material), c.material);
        // Going backwards turns the corners clockwise.
        for (size_t i = c.esquinas.size(); i-- > 0; ++numPuntos) {
          const Esquina& e = c.esquinas[i];
          puntos.Reales(e.punto.x, e.punto.y, e.punto.z);
          numero(static_cast<uint16_t>(numPuntos), numPuntos);
          numero(static_cast<int16_t>(e.u * 4096), e.u);
          numero(static_cast<int16_t>(e.v * 4096), e.v);
        }
      }
    }

    EscritorBytes e;
    e.Texto(conGrupos ? "1IBM" : "NIBM", 4);
    e.Entero(numPuntos);
    e.Entero(numCaras);
    e.bytes += puntos.bytes + caras.bytes;
    if (conGrupos) {
      e.Entero(grupos.size());
      e.bytes += tabla.bytes;
    }
    e.Entero(materiales.size());
    for (const Material& m : materiales) {
      e.Entero(0);
      e.Entero(m.ancho);
      e.Entero(m.alto);
      for (const Rgb c : m.colores)
        for (const uint8_t canal : {c.r, c.g, c.b}) e.Pon(canal);
      e.bytes.append(m.texeles.begin(), m.texeles.end());
    }
    return e.bytes;
  }
};
