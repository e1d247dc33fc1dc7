#include "Mundo/Caminos/Embudo.h"

#include <algorithm>
#include <optional>

#include "Mundo/Caminos/Transitabilidad.h"
#include "Mundo/Geometria/SectorAngular.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Geometria.h"

using namespace caminos;

namespace {

// --- Clearance ---

// The circle touches the end of the ground, or a sector that the class can't use.
bool CirculoBloqueado(Movilidad movilidad, Sector& sector, Punto2 centro, float radio) {
  static std::vector<const Sector*> tocados;
  const MarcaBusqueda marca = NuevaMarcaBusqueda();
  sector.Visita(marca);
  tocados.assign(1, &sector);
  for (size_t i = 0; i < tocados.size(); ++i)
    for (const BordeSector& borde : tocados[i]->bordes) {
      if (LongitudCuadrada(borde.PuntoMasCercano(centro) - centro) > radio * radio) continue;
      if (!SectorValidoParaMovilidad(movilidad, borde.vecino)) return true;
      if (borde.vecino->Visita(marca)) tocados.push_back(borde.vecino);
    }
  return false;
}

Punto2 AjustaPuntoEnBorde(const Portal& portal, Punto2 p, const TrazadoCamino& trazado) {
  constexpr float kPelo = 0.01f;
  p = geometria::MasCercanoDeSegmento(portal.inicio, portal.fin, p).punto;
  const float holgura = trazado.holgura;
  const float alInicio = Distancia(p, portal.inicio), alFin = Distancia(p, portal.fin);
  if (alInicio < holgura || alFin < holgura) {
    const bool bloqueado = CirculoBloqueado(trazado.movilidad, *portal.borde->sector, p, holgura);
    const auto aparta = [&](TramoBorde::Extremo TramoBorde::*extremo) {
      return bloqueado || (portal.pieza && (portal.pieza->*extremo).obstaculo.EsValido());
    };
    const float margen = std::min(holgura, portal.Ancho() / 2);
    if (alInicio < holgura && aparta(&TramoBorde::inicio)) return Hacia(portal.inicio, portal.fin, margen);
    if (alFin < holgura && aparta(&TramoBorde::fin)) return Hacia(portal.fin, portal.inicio, margen);
  }
  // On a vertex itself nobody could tell which edge is crossed.
  if (alInicio > kPelo && alFin > kPelo) return p;
  const Punto2 paso =
      (portal.pieza ? mates::Unitario(portal.fin - portal.inicio) : portal.fin - portal.inicio) * kPelo;
  return alInicio >= alFin ? p - paso : p + paso;
}

// --- Obstacles at the ends of a portal ---

// Where the obstacle reaches furthest into the way, seen from ojo: to the left (lado 1) or to the right (-1)
// of the end of the portal that it bounds.
Punto2 EsquinaVistaDeObstaculo(const TramoBorde::Extremo& extremo, Punto2 ojo, float lado) {
  constexpr float kDemasiadoCerca = 0.5f;
  const FormaSimple* forma = extremo.obstaculo.GetVolumen();
  Punto2 esquina = extremo.punto;
  if (forma && forma->Tipo() == TipoForma::Cilindro) {
    const Punto2 alCentro = EnPlanta(extremo.obstaculo.GetPosicion()) - ojo;
    const float radio = forma->RadioEnvolvente(), cuadrado = LongitudCuadrada(alCentro);
    if (cuadrado <= radio * radio) return esquina;
    const float tangente = std::sqrt(cuadrado - radio * radio);
    const Punto2 aUnLado = Punto2{-alCentro.y, alCentro.x} * lado;
    esquina = ojo + (alCentro * tangente + aUnLado * radio) * (tangente / cuadrado);
  } else if (forma && forma->Tipo() == TipoForma::Poligono) {
    for (const Punto2 v :
         static_cast<const FormaPoligono*>(forma)->EnMundo(extremo.obstaculo.GetColocacion()))
      if (Distancia(ojo, v) >= kDemasiadoCerca && ProductoCruz(esquina - ojo, v - ojo) * lado > 0)
        esquina = v;
  }
  return esquina;
}

// The side of a polygon that crosses the portal's edge there, from its corner in this sector to that beyond.
struct Costado {
  Punto2 cerca, lejos;
};
std::optional<Costado> CostadoDe(const Portal& portal, const TramoBorde::Extremo& extremo) {
  if (extremo.vertice < 0) return std::nullopt;
  const bool vieneHaciaAqui =
      ProductoCruz(portal.borde->direccion, extremo.ladoHasta - extremo.ladoDesde) > 0;
  return vieneHaciaAqui ? Costado{extremo.ladoHasta, extremo.ladoDesde}
                        : Costado{extremo.ladoDesde, extremo.ladoHasta};
}

// The corner that one at ojo has to get around before that end of the portal comes into sight.
std::optional<Punto2> EsquinaQueTapa(const Portal& portal, const TramoBorde::Extremo& extremo, Punto2 ojo,
                                     float lado) {
  const auto costado = CostadoDe(portal, extremo);
  if (!costado || ProductoCruz(costado->lejos - costado->cerca, ojo - costado->cerca) * lado >= 0)
    return std::nullopt;
  return costado->cerca;
}

// What of a portal can be seen from somewhere.
struct Vista {
  SectorAngular cuna;
  bool trasEsquina = false;  // nothing: the wedge is what is seen from the corner in the way
};

Vista CunaDePortal(const Portal& portal, Punto2 ojo) {
  Vista vista;
  if (!portal.pieza) {
    vista.cuna.DefinePorPuntos(ojo, portal.fin, portal.inicio);
    return vista;
  }
  const TramoBorde::Extremo &derecho = portal.pieza->inicio, &izquierdo = portal.pieza->fin;
  if (const auto esquina = EsquinaQueTapa(portal, izquierdo, ojo, -1)) {
    vista.trasEsquina = true;
    vista.cuna.DefinePorPuntos(*esquina, portal.fin, EsquinaVistaDeObstaculo(derecho, *esquina, 1));
  } else if (const auto otra = EsquinaQueTapa(portal, derecho, ojo, 1)) {
    vista.trasEsquina = true;
    vista.cuna.DefinePorPuntos(*otra, EsquinaVistaDeObstaculo(izquierdo, *otra, -1), portal.inicio);
  } else {
    vista.cuna.DefinePorPuntos(ojo, EsquinaVistaDeObstaculo(izquierdo, ojo, -1),
                               EsquinaVistaDeObstaculo(derecho, ojo, 1));
  }
  return vista;
}

// --- The funnel ---

// From behind, edge-on or from on top of it, a portal says nothing about directions.
bool SeVeDeFrente(const Portal& portal, const SectorAngular& cuna) {
  return ProductoCruz(cuna.primera, cuna.segunda) > 0 &&
         ProductoCruz(portal.fin - portal.inicio, cuna.origen - portal.inicio) > 0;
}

// The bound of the funnel on whose side the point lies, for a point outside it.
Punto2 LadoDeGiro(const SectorAngular& embudo, Punto2 p) {
  const Punto2 eje = mates::Unitario(embudo.primera) + mates::Unitario(embudo.segunda);
  return ProductoCruz(eje, p - embudo.origen) > 0 ? embudo.segunda : embudo.primera;
}

// Narrows the funnel to what it shares with a later portal. Where that is nothing, it answers which way the
// string is pulled instead.
std::optional<Punto2> Estrecha(SectorAngular& embudo, const Portal& portal) {
  const auto [cuna, trasEsquina] = CunaDePortal(portal, embudo.origen);
  if (trasEsquina) return embudo.AjustaDireccion(cuna.origen);
  if (!SeVeDeFrente(portal, cuna)) {
    const bool dentro = embudo.ClasePunto(portal.Medio()) == SectorAngular::kDentro;
    return dentro ? portal.Medio() - embudo.origen : LadoDeGiro(embudo, portal.Medio());
  }
  if (ProductoCruz(embudo.segunda, cuna.primera) > 0 && ProductoCruz(embudo.primera, cuna.segunda) < 0)
    return LadoDeGiro(embudo, portal.Medio());
  if (ProductoCruz(embudo.segunda, cuna.primera) > 0) return embudo.segunda;
  if (ProductoCruz(embudo.primera, cuna.segunda) < 0) return embudo.primera;
  if (ProductoCruz(embudo.primera, cuna.primera) > 0) embudo.primera = cuna.primera;
  if (ProductoCruz(embudo.segunda, cuna.segunda) < 0) embudo.segunda = cuna.segunda;
  return std::nullopt;
}

Punto2 CorteConBorde(const Portal& portal, Punto2 desde, Punto2 direccion) {
  const auto corte = geometria::CortaRectas(portal.inicio, portal.fin, desde, desde + direccion);
  return corte ? corte->punto : portal.Medio();
}

class Alisador {
 public:
  Alisador(std::span<ElementoCamino> t, Punto2 s, const TrazadoCamino& tr)
      : tramo(t), salida(s), trazado(tr) {}

  // A funnel opens at the last point that is settled and is narrowed portal by portal. When it closes only
  // the next point is settled, for the clearance may move that and so change all the rest.
  void Alisa(Punto2 apice) {
    for (size_t k = 0; k + 1 < tramo.size(); apice = EnPlanta(tramo[k].punto)) k = Avanza(k, apice);
  }

 private:
  Portal PortalDePaso(size_t i) const {
    return {*tramo[i].paso.sector->GetBorde(tramo[i].paso.salida), tramo[i].paso.pieza};
  }

  // Settles the point of element k + 1, and answers that.
  size_t Pon(size_t k, Punto2 p) {
    ElementoCamino& siguiente = tramo[k + 1];
    siguiente.borde = tramo[k].paso.sector->GetBorde(tramo[k].paso.salida);
    siguiente.pieza = tramo[k].paso.pieza;
    siguiente.punto = PuntoDePaso(PortalDePaso(k), p, trazado);
    return k + 1;
  }

  size_t Apunta(size_t k, Punto2 desde, Punto2 direccion) {
    return Pon(k, CorteConBorde(PortalDePaso(k), desde, direccion));
  }

  // Answers the last element whose point it has settled.
  size_t Avanza(size_t k, Punto2 apice) {
    if (k > 0 && tramo[k].paso.EsDesnivel()) return Pon(k, apice);  // it is left by the edge that led to it
    const Portal primero = PortalDePaso(k);
    auto [embudo, trasEsquina] = CunaDePortal(primero, apice);
    if (!SeVeDeFrente(primero, embudo)) {
      const bool apretado = primero.pieza && !embudo.valido;
      return Pon(k, apretado ? primero.Medio() : embudo.origen);
    }
    for (size_t i = k + 1; i + 1 < tramo.size(); ++i)
      if (const auto giro = Estrecha(embudo, PortalDePaso(i))) return Apunta(k, embudo.origen, *giro);
    if (embudo.ClasePunto(salida) != SectorAngular::kDentro)
      return Apunta(k, embudo.origen, LadoDeGiro(embudo, salida));
    while (k + 1 < tramo.size()) k = Apunta(k, embudo.origen, salida - embudo.origen);
    return k;
  }

  std::span<ElementoCamino> tramo;
  Punto2 salida;
  const TrazadoCamino& trazado;
};

}  // namespace

void AlisaTramo(std::span<ElementoCamino> tramo, Punto2 entrada, Punto2 salida,
                const TrazadoCamino& trazado) {
  Alisador(tramo, salida, trazado).Alisa(entrada);
}

Vector3 PuntoDePaso(const Portal& portal, Punto2 p, const TrazadoCamino& trazado) {
  Vector3 punto = portal.borde->sector->EnSuelo(AjustaPuntoEnBorde(portal, p, trazado));
  if (trazado.en3D) punto.z = std::max(punto.z, portal.borde->vecino->GetAltura(EnPlanta(punto)));
  return punto;
}
