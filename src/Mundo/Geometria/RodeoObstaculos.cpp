#include "Mundo/Geometria/RodeoObstaculos.h"

#include <algorithm>

#include "Base/utils/Matematica.h"
#include "Base/utils/Poligono.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/Sector.h"

namespace {

Punto2 SinSalir(const Sector& sector, Punto2 desde, Punto2 hasta) {
  const float u = sector.SalidaRayo(desde, hasta - desde).t - 0.08f;
  return u > 1 ? hasta : desde + (hasta - desde) * std::max(u, 0.0f);
}

}  // namespace

std::optional<Vector3> RodeaPorLado(const Sector& sector, const Vector3& posicion, float distancia, Punto2 q,
                                    Punto2 direccion, Punto2 objetivo) {
  const Punto2 p = EnPlanta(posicion);
  const auto lados = geometria::PuntosLaterales(p, distancia, q, direccion);
  if (!lados) return std::nullopt;
  const Punto2 uno = SinSalir(sector, p, (*lados)[0]), otro = SinSalir(sector, p, (*lados)[1]);
  const float sitioUno = LongitudCuadrada(uno - p), sitioOtro = LongitudCuadrada(otro - p);
  const float bastante = distancia * distancia / 4;
  const bool porObjetivo = LongitudCuadrada(p - q) <= bastante || std::min(sitioUno, sitioOtro) >= bastante;
  const bool elOtro = porObjetivo ? LongitudCuadrada(otro - objetivo) < LongitudCuadrada(uno - objetivo)
                                  : sitioOtro > sitioUno;
  const Punto2 elegido = elOtro ? otro : uno;
  return Vector3{elegido.x, elegido.y, posicion.z};
}

std::optional<Esquina> EsquinaDeObstaculo(const Sector& sector, const FormaPoligono& forma,
                                          const Colocacion& donde, Punto2 p, Punto2 rumbo, size_t entra,
                                          size_t sale) {
  const std::span<const Punto2> contorno = forma.EnMundo(donde);
  const size_t n = contorno.size();
  if (entra >= n || sale >= n) return std::nullopt;
  // The vertices behind one of the two, up to the other.
  const Punto2 centro = poligono::Centroide(contorno);
  const auto dentro = [&](size_t desde, size_t hasta) {
    for (size_t i = desde; i != hasta;) {
      i = (i + 1) % n;
      if (!sector.ContienePunto(contorno[i] + mates::Unitario(contorno[i] - centro) * 0.01f)) return false;
    }
    return true;
  };
  const bool porDelante = dentro(entra, sale), porDetras = dentro(sale, entra);
  if (!porDelante && !porDetras) return std::nullopt;
  const bool adelante =
      porDelante && !(porDetras && ProductoCruz(rumbo, poligono::Centroide(contorno) - p) > 0);
  return Esquina{EsquinaDeObstaculoIndice(sector, forma, donde, entra, adelante), adelante};
}

Vector3 EsquinaDeObstaculoIndice(const Sector& sector, const FormaPoligono& forma, const Colocacion& donde,
                                 size_t vertice, bool adelante) {
  const std::span<const Punto2> contorno = forma.EnMundo(donde);
  if (contorno.empty()) return donde.posicion;
  const Punto2 esquina = contorno[(vertice + adelante) % contorno.size()];
  Punto2 paso = mates::Unitario(esquina - poligono::Centroide(contorno));
  if (!sector.ContienePunto(esquina + paso)) paso = paso * (sector.SalidaRayo(esquina, paso).t / 2);
  if (const ObstaculoSector* otro = sector.GetObstaculoEnPunto(esquina + paso)) {
    const CrucesForma cruces = SegmentoCruzaForma(esquina, paso, *otro->GetVolumen(), otro->GetColocacion());
    if (cruces.cuantos == 1) paso = paso * (cruces.t[0] / 2);
    if (cruces.cuantos == 2) paso = paso * (std::min(cruces.t[0], cruces.t[1]) / 2);
  }
  return sector.EnSuelo(esquina + paso);
}
