// Where creatures stand on the two sides of an edge, and the ladders and hooks on it.
#include <cmath>

#include "Base/utils/Distancia.h"
#include "Base/utils/Matematica.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Geometria/MedidasSalto.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

int32_t BordeSector::Numero() const { return static_cast<int32_t>(this - sector->bordes.data()); }

Punto2 BordeSector::PuntoMasCercano(Punto2 p) const {
  return geometria::MasCercanoDeSegmento(*inicio, *fin, p).punto;
}

Punto2 BordeSector::Normal() const { return mates::Unitario({-direccion.y, direccion.x}); }

Punto2 BordeSector::PuntoInterior(Punto2 p, float distancia) const {
  const Punto2 hacia = Normal() * distancia, q = p + hacia;
  return sector->ContienePunto(q) ? q : p + hacia * (sector->SalidaRayo(p, hacia).t / 2);
}

// The point so far from p along a unit vector, or one just inside the sector when that lies beyond it.
static Punto2 SinSalir(const Sector& sector, Punto2 p, Punto2 hacia, float distancia) {
  const Punto2 q = p + hacia * distancia;
  if (sector.ContienePunto(q)) return q;
  const float t = sector.SalidaRayo(p, hacia).t;
  return p + hacia * (t > 0.2f ? t - 0.2f : t / 2);
}

static BordeSector::Cruce PuntosCruce(const BordeSector& borde, Punto2 p, float antes, float despues) {
  const Punto2 n = borde.Normal();
  const Vector3 crudo = borde.sector->EnSuelo(p + n * antes);
  const Punto2 cerca = SinSalir(*borde.sector, p, n, antes);
  return {.cerca = {cerca.x, cerca.y, crudo.z},
          .crudo = crudo,
          .lejos = borde.vecino->EnSuelo(SinSalir(*borde.vecino, p, n * -1, despues))};
}

BordeSector::Cruce BordeSector::PuntosSalto(Punto2 p) const { return PuntosCruce(*this, p, 12, 18.2f); }

BordeSector::Cruce BordeSector::PuntosEscalon(Punto2 p) const {
  return opciones & kBajada ? PuntosCruce(*this, p, 5, 19.7757f) : PuntosCruce(*this, p, 12, 10);
}

// How far one gets from a point of an edge towards another in the sector, or as near to that as the sector
// reaches.
static Vector3 HastaDondeSeLlega(Sector& sector, Punto2 desde, Punto2 hacia, const FiltroSector& filtro) {
  Punto2 meta = desde + hacia;
  if (!sector.ContienePunto(meta)) {
    meta = desde + hacia * sector.SalidaRayo(desde, hacia).t;
    sector.AcercaPuntoAlCentro(meta);
  }
  sector.AcercaPuntoAlCentro(desde);
  return Escenario::PasoRectoPosibleEsquivando(sector.EnSuelo(desde), sector.EnSuelo(meta), &sector, {},
                                               filtro, nullptr)
      .parada;
}

BordeSector::Cruce BordeSector::PuntosSaltoAgua(Punto2 p) const {
  constexpr float kCarrerilla = 25, kSalto = 50;
  const Punto2 n = Normal();
  const Vector3 cerca = HastaDondeSeLlega(*sector, p, n * kCarrerilla, FiltroSueloFirme);
  const Punto2 lejos = EnPlanta(cerca) - n * kSalto;
  if (vecino->ContienePunto(lejos)) return {cerca, cerca, vecino->EnSuelo(lejos)};
  return {cerca, cerca, HastaDondeSeLlega(*vecino, p, n * -kSalto, FiltroAgua)};
}

static bool PuedeUsarse(const Sector& sector) {
  return sector.Es(Sector::kTransitable) && !sector.Es(Sector::kAlambrada | Sector::kSoloCanijos);
}

// Whoever climbs down over an edge needs ground a little further out than its other side reaches.
static bool HaySueloEnfrente(const BordeSector& gemelo, Punto2 p, float masAlla) {
  const Punto2 interior = gemelo.PuntoInterior(p, 200), tramo = interior - p;
  const float largo = Longitud(tramo);
  const Punto2 q = interior + tramo * (1.02f + (largo > 0 ? masAlla / largo : 0));
  const Sector* suelo =
      gemelo.sector->escenario->GetSectorBajoPunto({q.x, q.y, gemelo.sector->GetAltura(interior)});
  return suelo && suelo->Es(Sector::kTransitable);
}

bool BordeSector::PuedeDesplegarEscala(Punto2 p, bool conSuelo) const {
  return gemelo && (gemelo->opciones & kEscalaDesplegable) && !(gemelo->opciones & kConEscala) &&
         PuedeUsarse(*sector) && (!conSuelo || HaySueloEnfrente(*gemelo, p, medidas::kCarrerilla));
}

bool BordeSector::PuedeColgarGancho(Punto2 p, bool conSuelo) const {
  constexpr float kCuerda = 314;
  return gemelo && std::abs(sector->GetAltura(p) - gemelo->sector->GetAltura(p)) <= kCuerda &&
         PuedeColgarGanchoSinAltura(p, conSuelo);
}

bool BordeSector::PuedeColgarGanchoSinAltura(Punto2 p, bool conSuelo) const {
  return gemelo && (gemelo->opciones & kGanchoColgable) && !(gemelo->opciones & kGanchoUsable) &&
         PuedeUsarse(*sector) && (!conSuelo || HaySueloEnfrente(*gemelo, p, 0));
}

bool BordeSector::PonGancho() {
  if (opciones & kGanchoUsable) return false;
  opciones |= kGanchoUsable;
  return true;
}

bool BordeSector::QuitaGancho() {
  if (!(opciones & kGanchoUsable)) return false;
  opciones &= ~kGanchoUsable;
  return true;
}

bool BordeSector::PonEscala(Bicho& cual, BordeSector& otro) {
  if ((opciones | otro.opciones) & kConEscala) return false;
  for (BordeSector* borde : {this, &otro}) {
    borde->opciones |= kConEscala;
    borde->escala = &cual;
  }
  return true;
}

void BordeSector::QuitaEscala(BordeSector& otro) {
  for (BordeSector* borde : {this, &otro}) {
    borde->opciones &= ~kConEscala;
    borde->escala = nullptr;
  }
}

bool BordeSector::TieneEscalaDesplegada() const {
  return gemelo && (gemelo->opciones & kEscalaDesplegable) && (gemelo->opciones & kConEscala);
}
