#include "Mundo/Suelo/Sector.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/Matematica.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"

MarcaBusqueda NuevaMarcaBusqueda() {
  static MarcaBusqueda ultima = 0;
  return ++ultima;
}

// Walks the outline and notes which quadrants around the point it touches: all four, and the point is inside.
// Costs no division and no square root, since every finder asks it of every candidate. Of the points on the
// outline, those on level bottom edges and upright left edges are outside.
bool Sector::ContienePunto(Punto2 p) const {
  if (!limites.Contiene(p) || bordes.empty()) return false;
  const auto cuadrante = [](Punto2 v) { return (v.x >= 0 ? 0 : 1) + (v.y >= 0 ? 0 : 2); };
  Punto2 desde = *bordes.front().inicio - p;
  int q = cuadrante(desde);
  int tocados = 1 << q;
  for (const BordeSector& borde : bordes) {
    const Punto2 hasta = *borde.fin - p;
    if (hasta.x == 0 && hasta.y == 0) return true;
    const int r = cuadrante(hasta);
    tocados |= 1 << r;
    if ((q ^ r) == 3) {
      // The edge passed through one of the two quadrants between.
      constexpr int kHorario[] = {2, 0, 3, 1}, kAntihorario[] = {1, 3, 0, 2};
      tocados |= 1 << (ProductoCruz(desde, hasta) < 0 ? kHorario : kAntihorario)[q];
    }
    if (tocados == 15) return true;
    desde = hasta;
    q = r;
  }
  return false;
}

void Sector::AcercaPuntoAlCentro(Punto2& p) const {
  const Punto2 hacia = EnPlanta(centro) - p;
  const float cuadrado = LongitudCuadrada(hacia);
  p = p + mates::Unitario(hacia) * (cuadrado >= 0.2f ? 0.2f : cuadrado / 2);
}

void Sector::SetSuelo(float nuevaA, float nuevaB, float nuevaC) {
  a = nuevaA;
  b = nuevaB;
  c = nuevaC;
  for (BordeSector& borde : bordes) {
    borde.alturaInicio = GetAltura(*borde.inicio);
    borde.alturaFin = GetAltura(*borde.fin);
    borde.escalon = BordeSector::kSinPaso;
    if (BordeSector* otro = borde.gemelo)
      borde.escalon = otro->escalon = std::max(std::abs(borde.alturaInicio - otro->alturaFin),
                                               std::abs(borde.alturaFin - otro->alturaInicio));
  }
}

// Where a line crosses an edge. Rounding may put that a hair beyond the edge's ends.
static std::optional<double> CruceConBorde(const BordeSector& borde, Punto2 p, Punto2 direccion) {
  const double giro = ProductoCruz(borde.direccion, direccion);
  if (giro == 0) return std::nullopt;
  const double u = ProductoCruz(p - *borde.inicio, direccion) / giro;
  if (!(u > -0.01 && u < 1.01)) return std::nullopt;
  return -ProductoCruz(borde.direccion, p - *borde.inicio) / giro;
}

// The same for a ray that comes from the inner side (desde = 1) or the outer (-1); negative when it doesn't
// cross. Rounding may put its start a hair beyond the edge.
static double CruceDesde(double desde, const BordeSector& borde, Punto2 p, Punto2 direccion) {
  const auto lado = [&](Punto2 q) { return desde * ProductoCruz(borde.direccion, q - *borde.inicio); };
  if (const double aqui = lado(p); aqui <= 0) {
    // The next edge of the same straight side has the point on its line, too, but beyond its end.
    const double u = ProductoEscalar(p - *borde.inicio, borde.direccion) / LongitudCuadrada(borde.direccion);
    return aqui > -0.001 && u > -0.01 && u < 1.01 && lado(p - direccion * 0.02f) > 0 ? 0 : -1;
  }
  return CruceConBorde(borde, p, direccion).value_or(-1);
}

static Sector::Salida PrimerCruce(double desde, std::span<BordeSector> bordes, Punto2 p, Punto2 direccion) {
  if (bordes.empty()) return {};
  double lado = ProductoCruz(direccion, *bordes.front().inicio - p);
  bool izquierda = lado >= 0;
  for (BordeSector& borde : bordes) {
    bool cambia = true;
    // A corner exactly on the ray says nothing about sides: from there on every edge is tried.
    if (lado != 0) {
      lado = ProductoCruz(direccion, *borde.fin - p);
      cambia = (lado >= 0) != izquierda;
    }
    if (!cambia) continue;
    if (const double t = CruceDesde(desde, borde, p, direccion); t >= 0)
      return {static_cast<float>(t), &borde};
    izquierda = !izquierda;
  }
  return {};
}

Sector::Salida Sector::SalidaRayo(Punto2 p, Punto2 direccion) const {
  return PrimerCruce(1, bordes, p, direccion);
}

Sector::Salida Sector::EntradaRayo(Punto2 p, Punto2 direccion) const {
  return PrimerCruce(-1, bordes, p, direccion);
}

// A corner on the line counts as to its left, so that one edge leads in and one out, or none.
std::optional<Sector::Cruces> Sector::CrucesRecta(Punto2 p, Punto2 direccion) const {
  if (bordes.empty()) return std::nullopt;
  Cruces cruces;
  bool izquierda = ProductoCruz(direccion, *bordes.front().inicio - p) >= 0;
  for (BordeSector& borde : bordes) {
    if ((ProductoCruz(direccion, *borde.fin - p) >= 0) == izquierda) continue;
    if (const auto t = CruceConBorde(borde, p, direccion))
      (izquierda ? cruces.entrada : cruces.salida) = Salida{static_cast<float>(*t), &borde};
    izquierda = !izquierda;
  }
  return cruces.entrada.borde && cruces.salida.borde ? std::optional(cruces) : std::nullopt;
}

const ObstaculoSector* Sector::GetObstaculoEnPunto(Punto2 p) const {
  if (!Es(kHayObstaculos)) return nullptr;
  for (const ObstaculoSector& obstaculo : obstaculos)
    if (const FormaSimple* forma = obstaculo.GetVolumen();
        forma && obstaculo.GetIndiceEscenario() == escenario->indice &&
        PuntoDentroDeForma(p, *forma, obstaculo.GetColocacion()))
      return &obstaculo;
  return nullptr;
}

bool FiltroSueloFirme(const Sector& sector) {
  return sector.Es(Sector::kTransitable) && sector.suelo != TipoSuelo::Agua && !sector.Es(Sector::kAlambrada);
}

bool FiltroAgua(const Sector& sector) {
  return sector.Es(Sector::kTransitable) && sector.suelo == TipoSuelo::Agua;
}

Punto2 Sector::GetVectorCorriente() const {
  const Angulo direccion = static_cast<Angulo>(corriente) << 26;
  const int fuerza = corriente >> 6;
  return {static_cast<float>(fuerza * mates::CosenoDe(direccion)),
          static_cast<float>(fuerza * mates::SenoDe(direccion))};
}

void Sector::SetCorriente(int fuerza, Angulo direccion) {
  corriente = static_cast<uint8_t>(std::clamp(fuerza, 0, 3) << 6 | direccion >> 26);
}

ParticionSector* Sector::ParticionEnPunto(Punto2 p) {
  const auto contiene = [p](const ParticionSector& particion) {
    return std::ranges::all_of(particion.segmentos, [p](const ParticionSector::Segmento& s) {
      return ProductoCruz(s.hasta - s.desde, p - s.desde) > 0;
    });
  };
  const auto cual = std::ranges::find_if(particiones, contiene);
  return cual == particiones.end() ? nullptr : &*cual;
}

ParticionSector* Sector::GetParticion(int32_t clave) {
  const auto cual = std::ranges::find(particiones, clave, &ParticionSector::clave);
  return cual == particiones.end() ? nullptr : &*cual;
}

std::vector<Punto2> Sector::Vertices() const {
  std::vector<Punto2> vertices;
  vertices.reserve(bordes.size());
  for (const BordeSector& borde : bordes) vertices.push_back(*borde.inicio);
  return vertices;
}

BordeSector* Sector::GetBorde(int32_t i) const {
  const auto indice = static_cast<size_t>(i);
  return indice < bordes.size() ? &bordes[indice] : nullptr;
}

BordeSector* Sector::BordeHacia(const Sector& otro) const {
  const auto cual = std::ranges::find(bordes, &otro, &BordeSector::vecino);
  return cual == bordes.end() ? nullptr : &*cual;
}

BordeSector* Sector::BordeContiguo(const BordeSector& borde, const Punto2* vertice) const {
  const size_t n = bordes.size(), i = static_cast<size_t>(borde.Numero());
  return &bordes[(vertice == borde.fin ? i + 1 : i + n - 1) % n];
}

std::optional<uint32_t> OpcionSectorPorNombre(std::string_view clave) {
  static constexpr std::pair<std::string_view, uint32_t> kClaves[] = {
      {"TRANSITABLE", Sector::kTransitable},
      {"OCLUSOR", Sector::kOclusor},
      {"NOVISTAS", Sector::kNoDibuVista},
      {"SOLOAGACHADO", Sector::kSoloAgachado},
      {"OCLUSOREXPLOS", Sector::kOclusorExplosiones},
  };
  for (const auto& [nombre, opcion] : kClaves)
    if (IgualSinCaja(nombre, clave)) return opcion;
  return std::nullopt;
}
