// How far a climber gets on a facade, and what of it lies under the pointer.
#include <algorithm>

#include "Medios/EngineGrafico/ProyeccionVista.h"
#include "Mundo/Bicho/NombresAnimacion.h"
#include "Mundo/Geometria/DatosFachada.h"
#include "Mundo/Geometria/MedidasSalto.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

// He gets over a fence in one of two ways, each from its own height.
bool SeEncarama(const Bicho& bicho) {
  return bicho.TieneAnimacion(ANIM_FACHADA_ENCARAMARSE_A_VALLA) ||
         !bicho.TieneAnimacion(ANIM_SAL_MURO_POR_VALLA);
}

float CuantoPorDebajo(const Bicho& bicho, const ElementoFachada& elemento) {
  if (elemento.tipo == ElementoFachada::kCanalon) return bicho.forma ? bicho.forma->altura : 0;
  if (elemento.tipo != ElementoFachada::kValla) return medidas::kBajoLaSalida;
  return SeEncarama(bicho) ? medidas::kBajoLaValla : 66.44f;
}

// In front of the wall, and as far back from its corner.
Vector3 AntesDeLaEsquina(const DatosFachada& fachada, const Vector3& esquina, float sentido) {
  const Punto2 frente = fachada.Frente();
  return esquina + (Vector3{frente.x, frente.y, 0} + mates::VectorUnitario(fachada.VectorBase()) * sentido) *
                       FachadaMap::kSeparacion;
}

// The line of sight through a point of the screen, from above.
struct Mirada {
  Mirada(Punto2 pantalla, const ProyeccionVista& vista)
      : desde(vista.DesproyectaAltura(pantalla, 100)),
        hacia(vista.DesproyectaAltura(pantalla, -100) - desde) {}
  Vector3 desde, hacia;
};

}  // namespace

Vector3 DatosFachada::EvitaTramosBloqueados(const Vector3& p, bool delante) const {
  Punto2 q = mapa.CoordenadasEnFachada(p);
  const bool movido = mapa.AjustaAIntervalo(q);
  return delante ? mapa.PuntoDelante(q) : movido ? mapa.PuntoEnPared(q) : p;
}

std::optional<Vector3> DatosFachada::RodeaObstaculos(const Vector3& p, const Vector3& q) const {
  const auto paso = mapa.RodeaRectangulos(mapa.CoordenadasEnFachada(p), mapa.CoordenadasEnFachada(q));
  return paso ? std::optional(mapa.PuntoDelante(*paso)) : std::nullopt;
}

Vector3 DatosFachada::SubeAlBorde(const Bicho& bicho) const {
  const Punto2 p = mapa.CoordenadasEnFachada(bicho.GetPosicion());
  return mapa.PuntoDelante(mapa.ProyectaVertical(p, true).value_or(FachadaMap::Tope{p}).punto);
}

DatosFachada::Lateral DatosFachada::AvanzaLateral(const Vector3& p, Lado hacia) const {
  const FachadaMap::Tope tope = mapa.DeslizaHorizontal(mapa.CoordenadasEnFachada(p), hacia == kDerecha);
  const Vector3 esquina = mapa.PuntoEnPared(tope.punto);
  const auto c = std::ranges::find_if(conexiones[hacia], [&](const ConexionFachada& k) {
    return k.vecina && (esquina.z - k.abajo.z) * (esquina.z - k.arriba.z) <= 0;
  });
  if (!tope.enLado || c == conexiones[hacia].end()) return {mapa.PuntoDelante(tope.punto)};
  if (c->convexa ? c->esquina <= mates::DeGrados(45) : c->esquina >= mates::DeGrados(150))
    return {mapa.PuntoDelante(tope.punto), c->vecina};
  const float sentido = hacia == kDerecha ? 1 : -1;
  const Vector3 antes = AntesDeLaEsquina(*this, esquina, -sentido);
  return {antes, c->vecina, true, AntesDeLaEsquina(*c->vecina, esquina, sentido),
          ProductoEscalar(EnPlanta(antes - p), EnPlanta(VectorBase())) * sentido < 0};
}

std::optional<DatosFachada::Destino> DatosFachada::AvanzaVertical(const Bicho& bicho, const Vector3& p,
                                                                  bool arriba) const {
  const auto tope = mapa.DeslizaVertical(mapa.CoordenadasEnFachada(p), arriba);
  if (!tope) return std::nullopt;
  Destino destino{mapa.PuntoDelante(tope->punto), PrimerElemento(tope->arista), tope->enContorno};
  if (destino.elemento) destino.punto.z -= CuantoPorDebajo(bicho, *destino.elemento);
  return destino;
}

// A corner belongs to two edges, and only one of them may lead somewhere.
const ElementoFachada* DatosFachada::ElementoEnEsquina(const Vector3& p) const {
  constexpr float kCerca = 0.5f;
  const std::span<const Vector3> cima = Puntos().subspan(2);
  for (size_t i = 0; i < cima.size(); ++i) {
    const Punto2 falta = mapa.CoordenadasEnFachada(cima[i]) - mapa.CoordenadasEnFachada(p);
    if (LongitudCuadrada(falta) > kCerca * kCerca) continue;
    for (const int arista : {static_cast<int>(i), static_cast<int>(i) - 1})
      if (const ElementoFachada* elemento = PrimerElemento(arista)) return elemento;
  }
  return nullptr;
}

DatosFachada::Destino DatosFachada::AjustaPunto(const Bicho& bicho, const Vector3& p, bool baja) const {
  auto [punto, arista] = mapa.CorrigePunto(p, baja);
  const ElementoFachada* elemento = PrimerElemento(arista);
  if (!elemento && arista >= 0) elemento = ElementoEnEsquina(punto);
  if (!elemento) return {punto};
  if (elemento->valla && SeEncarama(bicho)) punto.z = elemento->valla->GetPosicion().z;
  punto.z -= CuantoPorDebajo(bicho, *elemento);
  return {mapa.CorrigePunto(punto, baja).punto, elemento};
}

std::optional<DatosFachada::Destino> DatosFachada::ElementoEnRecta(Punto2 p, Punto2 direccion,
                                                                   SinElemento alternativa) const {
  const std::span<const Vector3> cima = Puntos().subspan(2);
  std::optional<Vector3> cruce;
  for (size_t i = 0; i + 1 < cima.size() && !cruce; ++i) {
    const auto corte = geometria::CortaRecta(EnPlanta(cima[i]), EnPlanta(cima[i + 1]), p, direccion);
    if (!corte) continue;
    cruce = cima[i] + (cima[i + 1] - cima[i]) * corte->t;
    if (const ElementoFachada* elemento = ElementoEnArista(static_cast<int>(i)))
      return Destino{*cruce, elemento};
  }
  if (!cruce || alternativa == SinElemento::Nada) return std::nullopt;
  std::optional<Destino> mejor;
  for (size_t i = 0; i + 1 < cima.size(); ++i)
    if (const ElementoFachada* elemento = ElementoEnArista(static_cast<int>(i)))
      for (const Vector3& punta :
           elemento->tipo == ElementoFachada::kSalida && alternativa == SinElemento::PuntaDeSalida
               ? cima.subspan(i + 1, 1)
               : cima.subspan(i, 2))
        if (!mejor || LongitudCuadrada(punta - *cruce) < LongitudCuadrada(mejor->punto - *cruce))
          mejor = {punta, elemento};
  return mejor;
}

std::optional<DatosFachada::Visto> DatosFachada::PuntoBajoCursor(Punto2 pantalla,
                                                                 const ProyeccionVista& vista) const {
  const auto [desde, hacia] = Mirada(pantalla, vista);
  const auto corte = geometria::CortaRectas(EnPlanta(puntos[0]), EnPlanta(puntos[1]), EnPlanta(desde),
                                            EnPlanta(desde + hacia));
  if (!corte) return std::nullopt;
  return Visto{corte->t < 0 ? puntos[0] : corte->t > 1 ? puntos[1] : desde + hacia * corte->s, corte->t};
}

std::optional<DatosFachada::Destino> DatosFachada::ElementoBajoCursor(Punto2 pantalla,
                                                                      const ProyeccionVista& vista,
                                                                      bool elMasCercano) const {
  const auto [desde, hacia] = Mirada(pantalla, vista);
  return ElementoEnRecta(EnPlanta(desde), EnPlanta(hacia),
                         elMasCercano ? SinElemento::PuntaDeSalida : SinElemento::Nada);
}

std::optional<Vector3> DatosFachada::PuntoSobreBordeBajoCursor(Punto2 pantalla,
                                                               const ProyeccionVista& vista) const {
  const auto visto = PuntoBajoCursor(pantalla, vista);
  if (!visto || visto->t < 0 || visto->t > 1 || !mapa.PuntoSobreBorde(visto->punto)) return std::nullopt;
  return visto->punto;
}
