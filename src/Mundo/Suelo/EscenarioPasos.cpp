// Straight walks over the ground: whether one gets there, and where and by what one is stopped.
#include <cmath>

#include "Base/utils/Matematica.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/RecorridoSegmento.h"

namespace {

bool Transitable(const Sector& sector) { return sector.Es(Sector::kTransitable); }

PasoRecto Llega(const RecorridoSegmento& r, const Vector3& b) {
  return {.libre = true, .sector = r.Actual(), .parada = b, .cruce = b};
}

PasoRecto NoSale(const Vector3& a, Sector* sector) { return {.sector = sector, .parada = a, .cruce = a}; }

PasoRecto Tropieza(const RecorridoSegmento& r) {
  if (!r.Actual()) return NoSale(r.Inicio(), nullptr);
  return {.sector = r.Anterior(),
          .parada = r.PuntoAnterior(),
          .cruce = r.Actual()->EnSuelo(r.PuntoActual()),
          .borde = r.Borde()};
}

// Into the next sector, if it may be entered; if not, the walk is stopped.
template <class Filtro>
bool Entra(RecorridoSegmento& r, const Escalones& escalones, const Filtro& filtro) {
  if (!r.Avanza()) return false;
  if (!filtro(*r.Actual()) || !escalones.Permiten(*r.Borde())) r.Detiene();
  return !r.Detenido();
}

template <class Filtro>
PasoRecto Anda(const Vector3& a, const Vector3& b, Sector* sector, const Escalones& escalones,
               const Filtro& filtro) {
  RecorridoSegmento r;
  r.Inicia3D(a, b, sector);
  while (Entra(r, escalones, filtro)) continue;
  return r.Detenido() ? Tropieza(r) : Llega(r, b);
}

}  // namespace

PasoRecto Escenario::PasoRectoPosible(const Vector3& a, const Vector3& b, Sector* sector,
                                      const Escalones& escalones) {
  return Anda(a, b, sector, escalones, Transitable);
}

PasoRecto Escenario::PasoRectoPosibleDentroMapa(const Vector3& a, const Vector3& b, Sector* sector,
                                                const Escalones& escalones) {
  return Anda(a, b, sector, escalones,
              [](const Sector& s) { return Transitable(s) && !s.Es(Sector::kFueraMapa); });
}

PasoRecto Escenario::PasoRectoPosibleFiltro(const Vector3& a, const Vector3& b, Sector* sector,
                                            const Escalones& escalones, const FiltroSector& filtro) {
  return Anda(a, b, sector, escalones, filtro);
}

PasoRecto Escenario::AndaEntreObstaculos(const Vector3& a, const Vector3& b, Sector* sector,
                                         const Escalones& escalones, const FiltroSector& filtro,
                                         const Cautelas& cautelas) {
  RecorridoSegmento r;
  if (!r.Inicia3D(a, b, sector)) return Tropieza(r);
  do {
    const RecorridoSegmento::Choque choque = r.ObstaculoEnTramo(cautelas.ignorado);
    if (!choque.obstaculo.EsValido()) continue;
    const Punto2 tramo = EnPlanta(b - a) * choque.t, atras = mates::Unitario(EnPlanta(a - b));
    const Punto2 punto = EnPlanta(a) + tramo;
    const bool quieto = cautelas.quietoSiCerca && LongitudCuadrada(tramo) <= 1;
    return {.sector = r.Actual(),
            .parada = r.Actual()->EnSuelo(quieto ? EnPlanta(a) : punto + atras * 0.2f),
            .cruce = r.Actual()->EnSuelo(punto + atras),
            .obstaculo = choque.obstaculo};
  } while (Entra(r, escalones, filtro));
  if (r.Detenido()) return Tropieza(r);

  // The way may have led under or over its goal.
  constexpr float kOtroPiso = 3;
  const bool mira = !cautelas.alturaSoloEnDobles || r.Actual()->Es(Sector::kDoble);
  if (mira && std::abs(r.Actual()->GetAltura(EnPlanta(b)) - b.z) > kOtroPiso) return NoSale(a, sector);
  return Llega(r, b);
}

PasoRecto Escenario::PasoRectoPosibleEsquivando(const Vector3& a, const Vector3& b, Sector* sector,
                                                const Escalones& escalones, const FiltroSector& filtro,
                                                Bicho* propio) {
  return PasoRectoPosibleIgnorando(a, b, sector, escalones, filtro, ObstaculoSector(propio));
}

PasoRecto Escenario::PasoRectoPosibleIgnorando(const Vector3& a, const Vector3& b, Sector* sector,
                                               const Escalones& escalones, const FiltroSector& filtro,
                                               ObstaculoSector ignorado) {
  return AndaEntreObstaculos(a, b, sector, escalones, filtro, {.ignorado = ignorado, .quietoSiCerca = true});
}

PasoRecto Escenario::LlegaAlBorde(const Vector3& a, const Vector3& b, Sector* sector,
                                  const Escalones& escalones, const BordeSector& buscado) {
  RecorridoSegmento r;
  r.Inicia3D(a, b, sector);
  while (Entra(r, escalones, Transitable))
    if (r.Borde() == &buscado) {
      PasoRecto paso = Llega(r, r.PuntoFinal(b));
      paso.borde = r.Borde();
      return paso;
    }
  return r.Detenido() ? Tropieza(r) : Llega(r, b);
}

PasoRecto Escenario::PrimerBordeBloqueante(Punto2 a, Punto2 b, Sector* sector, const Escalones& escalones) {
  RecorridoSegmento r;
  r.Inicia2D(a, b, sector);
  PasoRecto paso;
  while (r.Avanza())
    if (!paso.borde && (!Transitable(*r.Actual()) || !escalones.Permiten(*r.Borde()))) paso.borde = r.Borde();
  paso.libre = !r.Detenido();
  if (paso.libre) paso.sector = r.Actual();
  return paso;
}

Sector::Salida Escenario::PrimerBordeCruzado(Punto2 a, Punto2 b, Sector* sector) {
  RecorridoSegmento r;
  r.Inicia2D(a, b, sector);
  while (r.Avanza())
    if (Transitable(*r.Actual())) return {r.T(), r.Borde()};
  return {1, nullptr};
}

bool Escenario::RectaSinSubidas(const Vector3& a, const Vector3& b, Sector* sector, float tolerancia) {
  RecorridoSegmento r;
  r.Inicia3D(a, b, sector);
  while (r.Avanza()) {
    const Vector3 q = r.PuntoPasado();
    const float antes = r.Anterior()->GetAltura(EnPlanta(q)), ahora = r.Actual()->GetAltura(EnPlanta(q));
    if (ahora > antes && q.z < ahora && std::abs(ahora - a.z) > tolerancia) return false;
  }
  return !r.Detenido();
}

bool Escenario::RecorridoHastaSector(const Vector3& a, const Vector3& b, Sector* sector,
                                     const Sector* destino, PosicionMundo* bajada) {
  RecorridoSegmento r;
  r.Inicia3D(a, b, sector);
  if (bajada) *bajada = {};
  while (r.Avanza3D()) {
    const BordeSector* gemelo = r.Borde()->gemelo;
    if (r.Actual()->Es(Sector::kHastaTecho) || (gemelo && gemelo->gemelo != r.Borde())) return false;
    if (bajada) *bajada = r.Bajada();
  }
  return !r.Detenido() && r.Actual() == destino;
}
