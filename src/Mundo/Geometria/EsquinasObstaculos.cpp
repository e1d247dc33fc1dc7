#include "Mundo/Geometria/EsquinasObstaculos.h"

#include <algorithm>
#include <limits>

#include "Base/utils/Distancia.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/Poligono.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/Sector.h"

namespace {

constexpr float kSinAlcanzar = std::numeric_limits<float>::infinity();
constexpr size_t kSinAnterior = std::numeric_limits<size_t>::max();

struct RedEsquinas {
  struct Nodo {
    Punto2 punto;
    float andado = kSinAlcanzar, total = kSinAlcanzar;  // up to it, and at least to the end
    size_t anterior = kSinAnterior;
    bool cerrado = false;
  };

  bool Estorba(const ObstaculoSector& o) const { return o.GetVolumen() && o.GetBicho() != &quien; }

  bool Libre(Punto2 a, Punto2 b) const {
    return std::ranges::none_of(sector.obstaculos, [&](const ObstaculoSector& o) {
      return Estorba(o) && SegmentoCruzaForma(a, b - a, *o.GetVolumen(), o.GetColocacion()).cuantos > 0;
    });
  }

  void Reune() {
    constexpr float kHolgura = 1;
    for (const ObstaculoSector& obstaculo : sector.obstaculos) {
      if (!Estorba(obstaculo)) continue;
      for (const Punto2 p : ContornoHolgado(obstaculo, kHolgura)) {
        const ObstaculoSector* otro = sector.GetObstaculoEnPunto(p);
        if (sector.ContienePunto(p) && (!otro || !Estorba(*otro))) nodos.push_back({p});
      }
    }
  }

  // The first two nodes are the end and the start.
  bool Enlaza() {
    while (true) {
      const auto mejor = std::ranges::min_element(
          nodos, {}, [](const Nodo& nodo) { return nodo.cerrado ? kSinAlcanzar : nodo.total; });
      if (mejor->cerrado || mejor->total == kSinAlcanzar) return false;
      if (mejor == nodos.begin()) return true;
      mejor->cerrado = true;
      for (Nodo& nodo : nodos) {
        const float andado = mejor->andado + Distancia(mejor->punto, nodo.punto);
        if (nodo.cerrado || andado >= nodo.andado || !Libre(mejor->punto, nodo.punto)) continue;
        nodo.andado = andado;
        nodo.total = andado + Distancia(nodo.punto, nodos[0].punto);
        nodo.anterior = static_cast<size_t>(mejor - nodos.begin());
      }
    }
  }

  const Sector& sector;
  const Bicho& quien;
  std::vector<Nodo> nodos;
};

}  // namespace

std::vector<Punto2> ContornoHolgado(const ObstaculoSector& obstaculo, float holgura) {
  constexpr int kLados = 8;
  const FormaSimple* forma = obstaculo.GetVolumen();
  if (!forma) return {};
  const Colocacion donde = obstaculo.GetColocacion();
  std::vector<Punto2> contorno;
  if (forma->Tipo() == TipoForma::Poligono) {
    const auto vertices = static_cast<const FormaPoligono*>(forma)->EnMundo(donde);
    contorno.assign(vertices.begin(), vertices.end());
  } else {
    const float radio =
        forma->RadioEnvolvente() / static_cast<float>(mates::CosenoDe(mates::DeGrados(180.0 / kLados)));
    for (int i = 0; i < kLados; ++i)
      contorno.push_back(EnPlanta(donde.posicion) +
                         geometria::Direccion(mates::DeGrados(360.0 / kLados * i)) * radio);
  }
  const Punto2 centro = poligono::Centroide(contorno);
  for (Punto2& p : contorno) p = p + mates::Unitario(p - centro) * holgura;
  return contorno;
}

std::optional<PuntoDeRodeo> RodeoMasCorto(const Sector& sector, Punto2 desde, Punto2 hasta,
                                          const Bicho& quien) {
  RedEsquinas esquinas{sector, quien, {{hasta}, {desde, 0, 0}}};
  if (esquinas.Libre(desde, hasta)) return PuntoDeRodeo{hasta};
  esquinas.Reune();
  if (!esquinas.Enlaza()) return {};
  const auto& nodos = esquinas.nodos;
  size_t i = 0, luego = 0;
  for (; nodos[i].anterior != 1; i = nodos[i].anterior) luego = i;
  const Punto2 punto = nodos[i].punto;
  return PuntoDeRodeo{punto, ProductoCruz(punto - desde, nodos[luego].punto - punto) < 0};
}
