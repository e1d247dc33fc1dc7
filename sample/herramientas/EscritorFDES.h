// Puts the changes of a scenario's pictures together to a description file: what is pasted over them, which
// pieces of scenery come and go.
#pragma once

#include <string>
#include <vector>

#include "Base/utils/Tipos.h"
#include "EscritorBytes.h"
#include "EscritorGRL.h"

class EscritorFDES {
 public:
  using Lista = std::vector<uint32_t>;
  struct Sprite {
    uint32_t grafico;
    Vector3 posicion;
  };
  // In one camera: sprites by their number, pieces by their place in the camera file.
  struct Cambios {
    Lista quitaSprites, poneSprites, quitaPiezas, ponePiezas;
  };
  struct Elemento {
    std::string nombre;
    std::vector<Cambios> camaras;
  };

  EscritorGRL graficos;
  std::vector<Sprite> sprites;
  std::vector<Cambios> alPrincipio;  // of each camera; only poneSprites and quitaPiezas count
  std::vector<Elemento> elementos;
  Lista activos;  // elements that are on from the start

  std::string Bytes() const {
    EscritorBytes e;
    e.Texto("FDES0100", 8);
    const size_t aSprites = e.Hueco(), aElementos = e.Hueco(), aListasSprites = e.Hueco(),
                 aActivos = e.Hueco(), aListasPiezas = e.Hueco();
    for (const size_t n : {alPrincipio.size(), sprites.size(), elementos.size()}) e.Entero(n);
    e.bytes += graficos.Bytes();

    const auto empieza = [&](size_t hueco) { e.Llena(hueco, e.bytes.size()); };
    const auto lista = [&](const Lista& l) {
      e.Entero(l.size());
      for (const uint32_t v : l) e.Entero(v);
    };
    empieza(aSprites);
    for (const Sprite& s : sprites) {
      e.Entero(s.grafico);
      e.Reales(s.posicion.x, s.posicion.y, s.posicion.z);
      e.Ceros(16);
    }
    empieza(aListasSprites);
    for (const Cambios& c : alPrincipio) lista(c.poneSprites);
    empieza(aElementos);
    for (const Elemento& x : elementos) {
      e.Texto(x.nombre, 32);
      for (const Cambios& c : x.camaras)
        for (const Lista* l : {&c.quitaSprites, &c.poneSprites, &c.quitaPiezas, &c.ponePiezas}) lista(*l);
    }
    empieza(aActivos);
    lista(activos);
    empieza(aListasPiezas);
    for (const Cambios& c : alPrincipio) lista(c.quitaPiezas);
    return e.bytes;
  }
};
