#include "Cosas/Railes/RutaRail.h"

#include <algorithm>
#include <cfloat>

#include "Base/utils/Distancia.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/SerializaPartes.h"

namespace {

Punto2 SalidaDeNodo(const AristaRail& arista, size_t extremo) {
  return mates::Unitario(arista.tangentes[extremo] * (extremo == 0 ? 1.0f : -1.0f));
}

// Best first. An edge is visited once for each way that the vehicle can face on it; the one that it stands on
// also again, since on a round what lies behind it there is reached from the other end.
class BuscadorRailes {
 public:
  BuscadorRailes(GrafoRailes& grafo, const AristaRail& destino, bool atras)
      : meta(destino),
        medioMeta(meta.PoseEnParametro(0.5f, true)),
        generacion(grafo.NuevaGeneracion()),
        marchaAtras(atras) {
    nodos.reserve(2 * grafo.Aristas().size());
    abiertos.reserve(nodos.capacity());
  }

  std::optional<RutaRail> Busca(const PosicionRail& desde, float fin) {
    Abre({.lugar = desde, .entrada = desde.adelante ? 0u : 1u});
    while (!abiertos.empty()) {
      const size_t i = abiertos.back();
      abiertos.pop_back();
      const PosicionRail& lugar = nodos[i].lugar;
      if (lugar.arista == &meta && (marchaAtras || (lugar.adelante ? fin >= lugar.t : fin <= lugar.t) ||
                                    (i == 0 && meta.MismoSitio(lugar.t, fin))))
        return Ruta(i, fin);
      for (const size_t extremo : {0u, 1u})
        if (marchaAtras || extremo != nodos[i].entrada) Sale(i, extremo);
    }
    return {};
  }

 private:
  struct Nodo {
    PosicionRail lugar = {};  // where it comes onto its edge
    size_t entrada = 0;       // the end that that is
    size_t padre = 0, salidaPadre = 0;
    float coste = 0, total = 0;
  };

  void Abre(const Nodo& nodo) {
    if (!nodos.empty()) nodo.lugar.arista->marcas[nodo.lugar.adelante] = generacion;
    const auto sitio = std::ranges::find_if(abiertos, [&](size_t i) { return nodos[i].total < nodo.total; });
    abiertos.insert(sitio, nodos.size());
    nodos.push_back(nodo);
  }

  void Sale(size_t i, size_t extremo) {
    constexpr double kCosenoMinimo = 0.94;
    const PosicionRail lugar = nodos[i].lugar;
    const AristaRail& arista = *lugar.arista;
    const NodoRail& cruce = *arista.nodos[extremo];
    const bool deFrente = lugar.adelante == (extremo == 1);
    const float tramo = i == 0 ? Distancia(EnPlanta(cruce.posicion), arista.curva.PuntoEnParametro(lugar.t))
                               : arista.longitud;
    const float coste = nodos[i].coste + (deFrente ? tramo : 2 * tramo);
    for (AristaRail* vecina : cruce.aristas) {
      if (vecina == &arista || !vecina->Enlazada() || !vecina->disponible) continue;
      const size_t entrada = vecina->nodos[0] == &cruce ? 0 : 1;
      const bool adelante = deFrente == (entrada == 0);
      if (vecina->marcas[adelante] != generacion &&
          -ProductoEscalar(SalidaDeNodo(arista, extremo), SalidaDeNodo(*vecina, entrada)) >= kCosenoMinimo)
        Abre({{vecina, static_cast<float>(entrada), adelante},
              entrada,
              i,
              extremo,
              coste,
              coste + Estima(*vecina)});
    }
  }

  float Estima(const AristaRail& arista) const {
    const auto medio = arista.PoseEnParametro(0.5f, true);
    return medio && medioMeta ? Distancia(medioMeta->lugar.punto, medio->lugar.punto) : FLT_MAX;
  }

  RutaRail Ruta(size_t i, float fin) const {
    RutaRail ruta{{{nodos[i].lugar.arista, false}}, fin};
    for (; i != 0; i = nodos[i].padre)
      ruta.tramos.push_back({nodos[nodos[i].padre].lugar.arista, nodos[i].salidaPadre == 1});
    std::ranges::reverse(ruta.tramos);
    return ruta;
  }

  const AristaRail& meta;
  const std::optional<AristaRail::Pose> medioMeta;
  const uint64_t generacion;
  const bool marchaAtras;
  std::vector<Nodo> nodos;
  std::vector<size_t> abiertos;  // the most promising last
};

}  // namespace

std::optional<RutaRail> BuscaRutaRailes(GrafoRailes& grafo, const PosicionRail& desde, AristaRail& meta,
                                        float parametroMeta, bool marchaAtras) {
  if (!desde.arista || !desde.arista->Enlazada() || !meta.Enlazada()) return {};
  return BuscadorRailes(grafo, meta, marchaAtras).Busca(desde, parametroMeta);
}

bool RutaRail::HayAristaLibre() const {
  return !tramos.empty() && tramos[0].arista->maniobras && std::ranges::any_of(tramos, [&](const Tramo& t) {
    return t.arista->grupo != tramos[0].arista->grupo;
  });
}

void RutaRail::Serializa(FlujoMemoria& flujo) {
  SerializaCada(flujo, tramos, [&flujo](Tramo& tramo) {
    SerializaRef(flujo, tramo.arista);
    flujo.Campo(tramo.salePorNodo1);
    if (!tramo.arista) flujo.Falla("a route along no rail");
  });
  flujo.Campo(fin);
}
