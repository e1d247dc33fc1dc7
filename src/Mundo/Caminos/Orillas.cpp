#include "Mundo/Caminos/Orillas.h"

#include <algorithm>
#include <cfloat>

#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Caminos/Medidas.h"
#include "Mundo/Caminos/Pasajes.h"
#include "Mundo/Caminos/Planificador.h"
#include "Mundo/Caminos/Transitabilidad.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/RecorridoSegmento.h"

using namespace caminos;

namespace {

// The point, which lies beyond the edge, if its sector passes the filter. Else the neighbour is too narrow
// for it, and the answer is half-way through that.
PosicionMundo TrasBorde(const BordeSector& borde, Punto2 punto, const FiltroSector& filtro) {
  Sector& vecino = *borde.vecino;
  if (Sector* sector = vecino.escenario->GetSectorDesdeSector(vecino, punto); sector && filtro(*sector))
    return {sector->EnSuelo(punto), sector};
  const auto cruces = vecino.CrucesRecta(punto, borde.Normal());
  if (!cruces) return {vecino.centro, &vecino};
  return {vecino.EnSuelo(punto + borde.Normal() * ((cruces->entrada.t + cruces->salida.t) / 2)), &vecino};
}

// Off the side of a jetty or a bridge.
std::optional<PuestoOrilla> SaltoDesdeLoAlto(const PasoRecto& paso) {
  constexpr float kAlcanceSalto = 30.2f;
  const BordeSector* borde = paso.borde;
  if (!borde || borde->vecino || !borde->sector->Es(Sector::kDoble)) return std::nullopt;
  const Punto2 afuera = borde->Normal() * -1, caida = EnPlanta(paso.parada) + afuera * kAlcanceSalto;
  const Sector* abajo = borde->sector->escenario->GetSectorBajoPunto({caida.x, caida.y, paso.parada.z});
  if (!abajo || abajo->suelo != TipoSuelo::Agua) return std::nullopt;
  return PuestoOrilla{{paso.parada, borde->sector}, geometria::Rumbo(afuera)};
}

std::optional<PuestoOrilla> AnteBorde(const BordeSector* borde) {
  if (!borde) return std::nullopt;
  const Punto2 punto = Portal(*borde, -1).Medio() + borde->Normal();
  return PuestoOrilla{{borde->sector->EnSuelo(punto), borde->sector}, geometria::Rumbo(borde->Normal() * -1)};
}

}  // namespace

AnilloSectores::AnilloSectores(Sector& centro, FiltroSector f)
    : filtro(std::move(f)), marca(NuevaMarcaBusqueda()), anillo{&centro} {
  centro.marcaB = marca;
}

bool AnilloSectores::Avanza() {
  anterior.swap(anillo);
  anillo.clear();
  for (const Sector* sector : anterior)
    for (const BordeSector& borde : sector->bordes)
      if (borde.vecino && std::exchange(borde.vecino->marcaB, marca) != marca &&
          (!filtro || filtro(*borde.vecino)))
        anillo.push_back(borde.vecino);
  return !anillo.empty();
}

bool EsSectorPisableSinAlambrada(const Sector& s) {
  return s.Es(Sector::kTransitable) && !s.Es(Sector::kFueraMapa | Sector::kAlambrada);
}

bool EsSectorTierraPisable(const Sector& s) { return s.Es(Sector::kTransitable) && !s.EsAgua(); }

bool EsAguaJuntoATierra(const Sector& s) {
  return s.suelo == TipoSuelo::Agua && std::ranges::any_of(s.bordes, [](const BordeSector& borde) {
           return borde.vecino && EsSectorTierraPisable(*borde.vecino);
         });
}

BordeSector* BordeMasCercanoFiltrado(const PosicionMundo& lugar, const FiltroSector& filtro) {
  if (!lugar.sector) return nullptr;
  const Punto2 p = EnPlanta(lugar.punto);
  BordeSector* mejor = nullptr;
  float menor = FLT_MAX;
  for (BordeSector& borde : lugar.sector->bordes) {
    const float distancia = LongitudCuadrada(borde.PuntoMasCercano(p) - p);
    if (distancia >= menor || !borde.vecino || !filtro(*borde.vecino)) continue;
    menor = distancia;
    mejor = &borde;
  }
  return mejor;
}

Punto2 ProyectaEnBorde(Punto2 p, const BordeSector& borde) {
  constexpr float kDesdeElExtremo = 2;
  const geometria::Cercano cercano = geometria::MasCercanoDeRecta(*borde.inicio, *borde.fin, p);
  if (cercano.t < 0) return Hacia(*borde.inicio, *borde.fin, kDesdeElExtremo);
  return cercano.t > 1 ? Hacia(*borde.fin, *borde.inicio, kDesdeElExtremo) : cercano.punto;
}

std::optional<PosicionMundo> PuntoTrasBordeMasCercano(const PosicionMundo& lugar,
                                                      const FiltroSector& filtro) {
  constexpr float kPaso = 12;
  const BordeSector* borde = BordeMasCercanoFiltrado(lugar, filtro);
  if (!borde) return std::nullopt;
  return TrasBorde(*borde, ProyectaEnBorde(EnPlanta(lugar.punto), *borde) - borde->Normal() * kPaso, filtro);
}

std::optional<PosicionMundo> PuntoPisableCercano(const PosicionMundo& lugar) {
  if (lugar.sector && EsSectorPisableSinAlambrada(*lugar.sector)) return lugar;
  return PuntoTrasBordeMasCercano(lugar, EsSectorPisableSinAlambrada);
}

std::optional<PosicionMundo> PasoRectoHastaPisable(const PosicionMundo& desde, const Vector3& hasta,
                                                   const FiltroSector& pisable) {
  RecorridoSegmento r;
  if (!r.Inicia3D(desde.punto, hasta, desde.sector)) return std::nullopt;
  while (r.Avanza()) continue;
  if (!pisable(*r.Actual())) return std::nullopt;
  return PosicionMundo{r.Actual()->EnSuelo(EnPlanta(r.PuntoFinal(hasta))), r.Actual()};
}

BordeSector* BuscaOrillaEnRecta(const PosicionMundo& desde, const Vector3& hasta) {
  RecorridoSegmento r;
  if (!r.Inicia3D(desde.punto, hasta, desde.sector)) return nullptr;
  while (r.Actual()->EsAgua() && r.Avanza())
    if (EsSectorOrillaPisable(*r.Actual())) return r.Borde();
  return nullptr;
}

bool RectaSaleDelAgua(const PosicionMundo& desde, const Vector3& hasta) {
  RecorridoSegmento r;
  r.Inicia3D(desde.punto, hasta, desde.sector);
  while (r.Avanza())
    if (!r.Actual()->EsAgua()) return true;
  return false;
}

BordeSector* BuscaOrillaDesdeAgua(const PosicionMundo& lugar) {
  if (!lugar.sector) return nullptr;
  AnilloSectores anillo(*lugar.sector);
  do {
    for (Sector* sector : anillo.Sectores())
      if (sector->EsAgua())
        if (BordeSector* borde = BordeMasCercanoFiltrado({lugar.punto, sector}, EsSectorOrillaPisable))
          return borde;
  } while (anillo.Avanza());
  return nullptr;
}

std::optional<PuestoOrilla> PuntoSalidaAgua(const PosicionMundo& enAgua) {
  constexpr float kCarrerilla = 50, kEnLaOrilla = 1.01f;
  const BordeSector* borde =
      enAgua.sector && enAgua.sector->EsAgua() ? BuscaOrillaDesdeAgua(enAgua) : nullptr;
  if (!borde) return std::nullopt;
  const Punto2 agua = EnPlanta(enAgua.punto);
  Punto2 punto = ProyectaEnBorde(agua, *borde);
  if (const float lejania = Distancia(punto, agua); lejania < kCarrerilla)
    punto = Hacia(punto, agua, lejania - kCarrerilla);
  const PosicionMundo lugar = TrasBorde(*borde, punto - borde->Normal() * kEnLaOrilla, EsSectorOrillaPisable);
  const Vector3& mira = RectaSaleDelAgua(lugar, enAgua.punto) ? borde->vecino->centro : enAgua.punto;
  return PuestoOrilla{lugar, geometria::Rumbo(EnPlanta(mira - lugar.punto))};
}

std::optional<PuestoOrilla> PuntoZambullida(Bicho& bicho, const PosicionMundo& enAgua) {
  Sector* sector = bicho.GetSector();
  if (!sector || !EsSectorTierraPisable(*sector) || !enAgua.sector ||
      enAgua.sector->suelo != TipoSuelo::Agua || enAgua.sector->escenario != sector->escenario)
    return std::nullopt;
  const PasoRecto paso = Escenario::PasoRectoPosibleFiltro(bicho.GetPosicion(), enAgua.punto, sector,
                                                           {BordeSector::kSinPaso, BordeSector::kSinPaso},
                                                           EsSectorTierraPisable);
  if (const auto salto = SaltoDesdeLoAlto(paso)) return salto;

  Trayecto trayecto;
  if (!PlanificaRutaBicho(bicho, bicho.GetLugar(), enAgua, trayecto)) return std::nullopt;
  if (trayecto.directo) return AnteBorde(paso.borde);
  const auto enTierra =
      std::ranges::adjacent_find(trayecto.pasos, [](const auto&, const PasoTrayecto& siguiente) {
        return siguiente.EsSuelo() && siguiente.sector->suelo == TipoSuelo::Agua;
      });
  if (enTierra == trayecto.pasos.end()) return std::nullopt;
  if (enTierra->tipo != TipoPaso::Valla) return AnteBorde(enTierra->sector->BordeHacia(*enTierra[1].sector));
  const Pasaje valla = *PasajeDePaso(*enTierra);
  return PuestoOrilla{valla.entrada, geometria::Rumbo(EnPlanta(valla.salida.punto - valla.entrada.punto))};
}
