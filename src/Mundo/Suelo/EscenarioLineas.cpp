// Lines through the air: of sight, of things thrown, of blasts.
#include <cmath>

#include "Medios/EngineGrafico/ProyeccionVista.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/HuellaForma.h"
#include "Mundo/Suelo/RecorridoSegmento.h"
#include "Mundo/Suelo/RejillaSectores.h"

namespace {

// --- One sector at a time, wherever it lies along the line ---

struct Golpe {
  float t = 1;
  BordeSector* borde = nullptr;  // the side it hits,
  Sector* suelo = nullptr;       // or the floor
  bool Hay() const { return borde || suelo; }
};

struct Linea {
  Vector3 a, d;
  uint32_t oclusores;  // options of the sectors that nothing passes over
  bool deVista;        // the end of the ground stops it, and a roof ends an occluder

  Vector3 En(float t) const { return a + d * t; }
  bool SaleDelMundo(const Sector& sector, float t) const;
  bool Ocluye(const Sector& sector, const Vector3& p) const;
  bool ChocaEnBorde(const BordeSector& borde, float t) const;
  Golpe Corta(Sector& sector, const Sector::Cruces& cruces) const;
};

// The lowest floor above p isn't below that height.
bool SinTechoHasta(const Escenario& escenario, const Vector3& p, float altura) {
  const Sector* techo = escenario.GetSectorSobrePunto(p);
  return !techo || techo->GetAltura(EnPlanta(p)) >= altura;
}

bool Linea::SaleDelMundo(const Sector& sector, float t) const {
  const Vector3 p = En(t);
  return sector.GetAltura(EnPlanta(p)) <= p.z && !sector.escenario->GetSectorBajoPunto(En(t * 1.01f));
}

bool Linea::Ocluye(const Sector& sector, const Vector3& p) const {
  const float suelo = sector.GetAltura(EnPlanta(p));
  if (!sector.Es(oclusores) || suelo > p.z) return false;
  if (!deVista || !sector.Es(Sector::kOclusor) || !sector.Es(Sector::kCubierto)) return true;
  Punto2 dentro = EnPlanta(p);
  sector.AcercaPuntoAlCentro(dentro);
  return SinTechoHasta(*sector.escenario, {dentro.x, dentro.y, suelo + 0.1f}, p.z);
}

bool Linea::ChocaEnBorde(const BordeSector& borde, float t) const {
  const Vector3 p = En(t);
  if (Ocluye(*borde.sector, p)) return true;
  if (!borde.gemelo) return false;
  const float uno = borde.sector->GetAltura(EnPlanta(p)), otro = borde.gemelo->sector->GetAltura(EnPlanta(p));
  return std::min(uno, otro) < p.z && p.z < std::max(uno, otro);
}

Golpe Linea::Corta(Sector& sector, const Sector::Cruces& cruces) const {
  const auto [entrada, salida] = cruces;
  float entra = entrada.t, sale = salida.t;
  if (deVista) {
    // A hair inside, so that the points asked about belong to the sector.
    const float medio = (entrada.t + salida.t) / 2;
    entra = salida.t <= entrada.t * 1.000001f ? medio : entrada.t * 1.000001f;
    sale = salida.t * 0.9999999f <= entrada.t ? medio : salida.t * 0.9999999f;
  }
  const auto enSegmento = [](float t) { return t >= 0 && t <= 1; };
  Golpe golpe;
  if (enSegmento(entra) && ChocaEnBorde(*entrada.borde, entra))
    golpe = {entra, entrada.borde};
  else if (enSegmento(sale) && ((deVista && !salida.borde->vecino && SaleDelMundo(sector, sale)) ||
                                ChocaEnBorde(*salida.borde, sale)))
    golpe = {sale, salida.borde};

  const float za = a.z - sector.GetAltura(EnPlanta(a)), zb = a.z + d.z - sector.GetAltura(EnPlanta(a + d));
  if ((za <= 0 || zb <= 0) && (za >= 0 || zb >= 0)) {
    // Not a number for a line that lies in the floor, which it doesn't pass through.
    const float t = std::abs(za) / (std::abs(za) + std::abs(zb));
    if (t < golpe.t && t >= entra && t <= sale) golpe = {t, nullptr, &sector};
  }
  return golpe.t < 1 ? golpe : Golpe();
}

// None when the line doesn't come over the scenario at all.
std::optional<Golpe> Mira(const RejillaSectores& rejilla, const Vector3& a, const Vector3& b,
                          bool elPrimero) {
  const Punto2 desde = EnPlanta(a), hasta = EnPlanta(b);
  bool dentro = rejilla.GetCuadricula().GetLimites().Contiene(desde);
  if (!dentro) rejilla.GetCuadricula().CadaCeldaEnSegmento(desde, hasta, [&](Celda) { dentro = true; });
  if (!dentro) return std::nullopt;

  const Linea linea{a, b - a, Sector::kOclusor | Sector::kFueraMapa, true};
  Golpe mejor;
  rejilla.CadaSectorEnSegmento(desde, hasta, [&](Sector& sector) {
    if (mejor.Hay() && !elPrimero) return;
    if (const auto cruces = sector.CrucesRecta(desde, hasta - desde))
      if (const Golpe golpe = linea.Corta(sector, *cruces); golpe.t < mejor.t) mejor = golpe;
  });
  return mejor;
}

// --- From sector to sector ---

float Subida(float dz) { return std::abs(dz) < 0.0001f ? 0 : dz; }

float AlturaPeldano(const RecorridoSegmento& r) {
  return std::max(r.Anterior()->GetAltura(r.PuntoActual()), r.Actual()->GetAltura(r.PuntoActual()));
}

// The step just crossed rises above a line that rises so much on the whole way.
bool PeldanoCorta(const RecorridoSegmento& r, float subida) {
  if (r.T() == 0) return r.Actual()->GetAltura(r.PuntoActual()) > r.Anterior()->GetAltura(r.PuntoActual());
  return (AlturaPeldano(r) - r.Inicio().z) / r.T() > subida;
}

PasoRecto LlegaLinea(const RecorridoSegmento& r, const Vector3& b) {
  return {.libre = true, .sector = r.Actual(), .parada = b};
}

PasoRecto AntesDelCruce(const RecorridoSegmento& r) {
  return {.sector = r.Anterior(), .parada = r.PuntoAntesDeCruce(), .borde = r.Borde()};
}

PasoRecto EnElSuelo(const RecorridoSegmento& r, Sector& sector) {
  const auto corte = InterseccionRectaPlanoSector(r.Inicio(), r.Direccion(), sector);
  return {.sector = &sector, .parada = corte ? corte->punto : r.Inicio()};
}

RecorridoSegmento Vuela(const Vector3& a, const Vector3& b, Sector* sector, bool soloTransitable) {
  RecorridoSegmento r;
  r.Inicia3D(a, b, sector);
  while (r.Avanza())
    if ((soloTransitable && !r.Actual()->Es(Sector::kTransitable)) || PeldanoCorta(r, Subida(b.z - a.z)))
      r.Detiene();
  return r;
}

}  // namespace

bool Escenario::SegmentoLibre(const Vector3& a, const Vector3& b) const {
  const auto golpe = Mira(*rejillaSectores, a, b, false);
  return golpe && !golpe->Hay();
}

PasoRecto Escenario::PrimerImpactoSegmento(const Vector3& a, const Vector3& b) const {
  const auto golpe = Mira(*rejillaSectores, a, b, true);
  if (!golpe) return {.parada = a};
  if (!golpe->Hay()) return {.libre = true, .parada = b};
  const Vector3 p = a + (b - a) * golpe->t;
  return {.sector = golpe->suelo,
          .parada = golpe->suelo ? golpe->suelo->EnSuelo(EnPlanta(p)) : p,
          .borde = golpe->borde};
}

PasoRecto Escenario::TrayectoLibreSobreSuelo(const Vector3& a, const Vector3& b, Sector* sector) {
  if (!sector) return {.parada = a};
  const RecorridoSegmento r = Vuela(a, b, sector, false);
  if (r.Detenido())
    return r.Anterior()->GetAltura(r.PuntoActual()) > r.PuntoActual3D().z ? EnElSuelo(r, *r.Anterior())
                                                                          : AntesDelCruce(r);
  return r.Actual()->GetAltura(EnPlanta(b)) > b.z && a != b ? EnElSuelo(r, *r.Actual()) : LlegaLinea(r, b);
}

PasoRecto Escenario::TrayectoLibreTransitable(const Vector3& a, const Vector3& b, Sector* sector) {
  const RecorridoSegmento r = Vuela(a, b, sector, true);
  return r.Detenido() ? AntesDelCruce(r) : LlegaLinea(r, b);
}

PasoRecto Escenario::TrayectoSobrePeldanos(const Vector3& a, const Vector3& b, Sector* sector,
                                           bool* bloqueado) {
  RecorridoSegmento r;
  r.Inicia3D(a, b, sector);
  float subidaNecesaria = -10000;
  PasoRecto peor;
  while (r.Avanza()) {
    if (r.T() == 0) {
      if (PeldanoCorta(r, 0)) r.Detiene();
    } else if (const float subida = (AlturaPeldano(r) - a.z) / r.T(); subida > subidaNecesaria) {
      subidaNecesaria = subida;
      peor = {.sector = r.Anterior(), .parada = {r.PuntoActual().x, r.PuntoActual().y, AlturaPeldano(r)}};
    }
  }
  if (bloqueado) *bloqueado = r.Detenido();
  if (!peor.sector || b.z - a.z > subidaNecesaria) return r.Detenido() ? AntesDelCruce(r) : LlegaLinea(r, b);
  Punto2 p = EnPlanta(peor.parada);
  peor.sector->AcercaPuntoAlCentro(p);
  peor.parada = {p.x, p.y, std::max(peor.sector->GetAltura(p), peor.parada.z)};
  return peor;
}

PasoRecto Escenario::LineaHaciaCamara(const Vector3& p, Angulo giro, Angulo inclinacion, Sector* sector) {
  const ProyeccionVista vista(giro, inclinacion);
  const Vector3 cielo = vista.DesproyectaAltura(vista.Proyecta(p), alturaMaxima + 100);
  RecorridoSegmento r;
  if (!r.Inicia3D(p, cielo, sector)) return {.parada = p};
  bool cubierto = sector->Es(Sector::kCubierto);
  while (r.Avanza3D()) {
    if (PeldanoCorta(r, Subida(cielo.z - p.z))) r.Detiene();
    cubierto |= r.Actual()->Es(Sector::kCubierto);
  }
  if (r.Detenido()) {
    PasoRecto paso = AntesDelCruce(r);
    paso.libre = !r.Borde() || !r.Borde()->vecino;
    return paso;
  }
  if (cubierto)
    for (Sector& techo : SectoresDobles())
      if (const auto corte = InterseccionRectaSector(p, cielo - p, techo);
          &techo != sector && corte && corte->t > 0)
        return {.sector = &techo, .parada = corte->punto};
  return LlegaLinea(r, cielo);
}

PasoRecto Escenario::LineaExplosionLibre(const Vector3& a, const Vector3& b, Sector* sector) {
  RecorridoSegmento r;
  if (r.Inicia3D(a, b, sector) && sector->Es(Sector::kFueraMapa)) return {.sector = sector, .parada = a};
  bool cubierto = sector && sector->Es(Sector::kCubierto);
  while (r.Avanza()) {
    if (r.Actual()->Es(Sector::kOclusorExplosiones) || PeldanoCorta(r, b.z - a.z)) r.Detiene();
    cubierto |= r.Actual()->Es(Sector::kCubierto);
  }
  if (r.Detenido()) return AntesDelCruce(r);
  // The walk stays on the upper floor that it is on, also when the line dives through it.
  if (Sector& ultimo = *r.Actual(); ultimo.Es(Sector::kDoble) && ultimo.GetAltura(EnPlanta(b)) > b.z)
    return EnElSuelo(r, ultimo);
  PasoRecto paso = LlegaLinea(r, b);
  if (!cubierto) return paso;
  if (EnPlanta(a) == EnPlanta(b)) {  // straight up, past no edge
    Sector* const techo = GetSectorSobrePunto(a);
    return techo && techo->GetAltura(EnPlanta(a)) < b.z ? EnElSuelo(r, *techo) : paso;
  }

  const Linea linea{a, b - a, Sector::kOclusorExplosiones, false};
  float menor = 1;
  for (Sector& techo : SectoresDobles()) {
    const auto cruces = techo.CrucesRecta(EnPlanta(a), EnPlanta(linea.d));
    if (&techo == sector || !cruces) continue;
    if (const Golpe golpe = linea.Corta(techo, *cruces); golpe.t < menor) {
      menor = golpe.t;
      paso = {.sector = &techo, .parada = linea.En(menor)};
    }
  }
  return paso;
}
