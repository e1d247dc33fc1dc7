// Where placed shapes touch each other, and lines, circles and points touch them.
#include <algorithm>
#include <limits>

#include "Base/utils/Distancia.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/Poligono.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Geometria.h"

using geometria::CorteCirculo;

namespace {

const FormaPoligono& Poligono(const FormaSimple& forma) { return static_cast<const FormaPoligono&>(forma); }

bool EnRadio(Punto2 p, const Colocacion& donde, float radio) {
  return LongitudCuadrada(p - EnPlanta(donde.posicion)) <= radio * radio;
}

// What lies to the right of all edges of a placed outline.
struct Tramo {
  double entra = -std::numeric_limits<double>::infinity(), sale = std::numeric_limits<double>::infinity();
};
Tramo RectaEnPoligono(Punto2 p, Punto2 direccion, std::span<const Punto2> contorno) {
  Tramo tramo;
  if (contorno.empty()) return {0, 0};
  Punto2 a = contorno.back();
  for (const Punto2 b : contorno) {
    const double dentro = -ProductoCruz(b - a, p - a), hacia = -ProductoCruz(b - a, direccion);
    if (hacia > 0)
      tramo.entra = std::max(tramo.entra, -dentro / hacia);
    else if (hacia < 0)
      tramo.sale = std::min(tramo.sale, -dentro / hacia);
    else if (dentro <= 0)
      return {0, 0};
    a = b;
  }
  return tramo;
}

float Hueco(float z1, float alto1, float z2, float alto2) {
  return std::max({0.0f, z2 - (z1 + alto1), z1 - (z2 + alto2)});
}

struct Orilla {
  Punto2 punto, desde, hasta;
  float distancia = std::numeric_limits<float>::max();
  bool enExtremo = false;
};
// The point of an outline that is nearest to p, and its edge.
Orilla OrillaMasCercana(std::span<const Punto2> contorno, Punto2 p) {
  Orilla orilla;
  for (size_t i = 0; i < contorno.size(); ++i) {
    const Punto2 a = contorno[i], b = contorno[(i + 1) % contorno.size()];
    const geometria::Cercano c = geometria::MasCercanoDeSegmento(a, b, p);
    if (c.distancia < orilla.distancia) orilla = {c.punto, a, b, c.distancia, c.punto == a || c.punto == b};
  }
  return orilla;
}

}  // namespace

bool ChocanFormas(const FormaSimple& a, const Colocacion& dondeA, const FormaSimple& b,
                  const Colocacion& dondeB) {
  const Vector3 &pa = dondeA.posicion, &pb = dondeB.posicion;
  if (pa.z > pb.z + b.altura || pb.z > pa.z + a.altura) return false;
  const Punto2 centroA = EnPlanta(pa), centroB = EnPlanta(pb);
  if (a.Tipo() == TipoForma::Cilindro) return CirculoTocaForma(centroA, a.RadioEnvolvente(), b, dondeB);
  if (b.Tipo() == TipoForma::Cilindro) return CirculoTocaForma(centroB, b.RadioEnvolvente(), a, dondeA);
  if (a.Tipo() == TipoForma::Punto) return PuntoDentroDeForma(centroA, b, dondeB);
  if (b.Tipo() == TipoForma::Punto) return PuntoDentroDeForma(centroB, a, dondeA);
  if (a.Tipo() != TipoForma::Poligono || b.Tipo() != TipoForma::Poligono ||
      !EnRadio(centroA, dondeB, a.RadioEnvolvente() + b.RadioEnvolvente()))
    return false;
  std::span<const Punto2> contornoA = Poligono(a).EnMundo(dondeA);
  std::vector<Punto2> copia;
  if (&a == &b) contornoA = copia = {contornoA.begin(), contornoA.end()};  // it keeps only one place
  return poligono::Solapan(contornoA, Poligono(b).EnMundo(dondeB));
}

bool PuntoDentroDeForma(Punto2 p, const FormaSimple& forma, const Colocacion& donde) {
  constexpr float kRadioPunto = 4;
  switch (forma.Tipo()) {
    case TipoForma::Cilindro: return EnRadio(p, donde, forma.RadioEnvolvente());
    case TipoForma::Poligono:
      return EnRadio(p, donde, forma.RadioEnvolvente()) &&
             poligono::Contiene(Poligono(forma).EnMundo(donde), p);
    case TipoForma::Punto: return EnRadio(p, donde, kRadioPunto);
    case TipoForma::Ninguna: break;
  }
  return false;
}

bool CirculoTocaForma(Punto2 centro, float radio, const FormaSimple& forma, const Colocacion& donde) {
  if (forma.Tipo() == TipoForma::Ninguna || !EnRadio(centro, donde, radio + forma.RadioEnvolvente()))
    return false;
  return forma.Tipo() != TipoForma::Poligono ||
         geometria::CirculoTocaPoligono(centro, radio, Poligono(forma).EnMundo(donde));
}

bool LineaCortaForma(const Vector3& p, const Vector3& q, const FormaSimple& forma, const Colocacion& donde) {
  const Punto2 direccion = EnPlanta(q - p);
  Tramo tramo{0, 0};
  if (forma.Tipo() == TipoForma::Cilindro) {
    const auto cuerda =
        geometria::SegmentoCirculo(EnPlanta(donde.posicion), forma.RadioEnvolvente(), EnPlanta(p), direccion);
    if (cuerda.corte == CorteCirculo::Ninguno) return false;
    tramo = direccion == Punto2() ? Tramo() : Tramo{cuerda.entra, cuerda.sale};
  } else if (forma.Tipo() == TipoForma::Poligono) {
    tramo = RectaEnPoligono(EnPlanta(p), direccion, Poligono(forma).EnMundo(donde));
  }
  if (!(tramo.entra < tramo.sale)) return false;
  const double desde = std::max(tramo.entra, 0.0), hasta = std::min(tramo.sale, 1.0);
  if (desde > hasta) return false;
  const double subida = static_cast<double>(q.z) - p.z;
  const auto [baja, alta] = std::minmax({p.z + desde * subida, p.z + hasta * subida});
  return alta >= donde.posicion.z && baja <= donde.posicion.z + forma.altura;
}

CrucesForma SegmentoCruzaForma(Punto2 inicio, Punto2 direccion, const FormaSimple& forma,
                               const Colocacion& donde) {
  CrucesForma cruces;
  if (forma.Tipo() == TipoForma::Cilindro) {
    const auto cuerda =
        geometria::SegmentoCirculo(EnPlanta(donde.posicion), forma.RadioEnvolvente(), inicio, direccion);
    cruces.cuantos = static_cast<int>(cuerda.corte);
    cruces.t = {cuerda.entra, cuerda.sale};
  }
  if (forma.Tipo() != TipoForma::Poligono) return cruces;
  const std::span<const Punto2> contorno = Poligono(forma).EnMundo(donde);
  // Each corner lies on one side for both of its sides, so that a way through it can't slip between them. One
  // on the way counts as beyond it, seen from the middle: whoever walks along a side touches it.
  const double centro = ProductoCruz(direccion, poligono::Centroide(contorno) - inicio);
  const auto delCentro = [&](Punto2 p) {
    const double lado = ProductoCruz(direccion, p - inicio);
    return centro < 0 ? lado < 0 : lado > 0;
  };
  for (size_t i = 0; i < contorno.size() && cruces.cuantos < 2; ++i) {
    const size_t anterior = i ? i - 1 : contorno.size() - 1;
    if (delCentro(contorno[anterior]) == delCentro(contorno[i])) continue;
    const auto corte = geometria::CortaRectas(inicio, inicio + direccion, contorno[anterior], contorno[i]);
    if (!corte || corte->t < 0 || corte->t >= 1) continue;
    const auto k = static_cast<size_t>(cruces.cuantos++);
    cruces.t[k] = corte->t;
    cruces.borde[k] = static_cast<int>(anterior);
    cruces.u[k] = std::clamp(corte->s, 0.0f, 1.0f);
  }
  return cruces;
}

float DistanciaCuadradaDesdeCilindro(const FormaCilindro& cilindro, const Vector3& posicion,
                                     const FormaSimple& otra, const Colocacion& dondeOtra) {
  const Punto2 centro = EnPlanta(posicion);
  float distancia = Distancia(EnPlanta(dondeOtra.posicion), centro);
  if (otra.Tipo() == TipoForma::Cilindro) distancia -= otra.RadioEnvolvente();
  if (otra.Tipo() == TipoForma::Poligono) {
    const std::span<const Punto2> contorno = Poligono(otra).EnMundo(dondeOtra);
    distancia = poligono::Contiene(contorno, centro) ? 0 : OrillaMasCercana(contorno, centro).distancia;
  }
  const float lado = std::max(0.0f, distancia - cilindro.radio);
  const float alto = Hueco(posicion.z, cilindro.altura, dondeOtra.posicion.z, otra.altura);
  return lado * lado + alto * alto;
}

Punto2 VectorEmpujeForma(Punto2 punto, float radio, const FormaSimple& forma, const Colocacion& donde,
                         float margen) {
  if (!PuntoDentroDeForma(punto, forma, donde)) return {};
  if (forma.Tipo() == TipoForma::Cilindro) {
    const Punto2 desde = punto - EnPlanta(donde.posicion);
    const Punto2 hacia = desde == Punto2() ? Punto2{1, 0} : mates::Unitario(desde);
    return hacia * (forma.RadioEnvolvente() + radio + margen) - desde;
  }
  if (forma.Tipo() != TipoForma::Poligono) return {};
  const Orilla orilla = OrillaMasCercana(Poligono(forma).EnMundo(donde), punto);
  const Punto2 borde = orilla.hasta - orilla.desde;
  return orilla.punto + mates::Unitario({-borde.y, borde.x}) * (radio + margen) - punto;
}

Contacto PuntoContactoForma(const FormaSimple& forma, Punto2 cercaDe, float margen) {
  if (forma.Tipo() == TipoForma::Cilindro) return PuntoContactoFormaEnDireccion(forma, cercaDe, margen);
  if (forma.Tipo() != TipoForma::Poligono || Poligono(forma).Vertices().empty()) return {};
  const Orilla orilla = OrillaMasCercana(Poligono(forma).Vertices(), cercaDe);
  const Punto2 borde = orilla.hasta - orilla.desde;
  const Punto2 hacia = orilla.enExtremo ? orilla.punto - cercaDe : Punto2{borde.y, -borde.x};
  return {orilla.punto - mates::Unitario(hacia) * margen, geometria::Rumbo(hacia)};
}

Contacto PuntoContactoFormaEnDireccion(const FormaSimple& forma, Punto2 direccion, float margen) {
  const Punto2 hacia = mates::Unitario(direccion);
  Punto2 orilla;
  if (forma.Tipo() == TipoForma::Cilindro) {
    orilla = hacia * forma.RadioEnvolvente();
  } else if (forma.Tipo() == TipoForma::Poligono) {
    const Tramo tramo = RectaEnPoligono({}, hacia, Poligono(forma).Vertices());
    if (tramo.entra < tramo.sale && tramo.sale > 0) orilla = hacia * static_cast<float>(tramo.sale);
  } else {
    return {};
  }
  return {orilla + hacia * margen, geometria::Rumbo(direccion) + mates::kMediaVuelta};
}
