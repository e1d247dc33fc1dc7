#include "Mundo/Geometria/CreadorTramosPared.h"

#include <algorithm>
#include <limits>

#include "Base/utils/Poligono.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Geometria/EsquinasObstaculos.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

// An edge is always cut in the same one of its two directions, so that it and its twin agree to the last bit.
bool AlReves(const BordeSector& borde) {
  return std::pair(borde.fin->x, borde.fin->y) < std::pair(borde.inicio->x, borde.inicio->y);
}

// Those that stand together, without room to pass between them, cut the sector as one. The number of each
// one's group is the index of its first.
std::vector<size_t> Grupos(std::span<const ObstaculoSector> obstaculos) {
  constexpr float kSinPaso = 0.5f;
  std::vector<size_t> grupos;
  std::vector<std::vector<Punto2>> contornos;
  for (const ObstaculoSector& obstaculo : obstaculos) {
    const size_t suyo = grupos.size();
    const std::vector<Punto2> holgado = ContornoHolgado(obstaculo, kSinPaso);
    grupos.push_back(suyo);
    for (size_t i = 0; i < suyo; ++i)
      if (grupos[i] != grupos[suyo] && poligono::Solapan(holgado, contornos[i])) {
        const auto [queda, deja] = std::minmax(grupos[i], grupos[suyo]);
        std::ranges::replace(grupos, size_t{deja}, size_t{queda});
      }
    contornos.push_back(ContornoHolgado(obstaculo, 0));
  }
  return grupos;
}

// From where a group lets go of the outline to where it meets it again lies one piece of the sector.
void Numera(std::span<TramoBorde* const> anillo, std::span<const ObstaculoSector> obstaculos) {
  const std::vector<size_t> grupos = Grupos(obstaculos);
  const auto es = [&](const ObstaculoSector& obstaculo, size_t grupo) {
    const auto cual = std::ranges::find(obstaculos, obstaculo);
    return cual != obstaculos.end() && grupos[static_cast<size_t>(cual - obstaculos.begin())] == grupo;
  };
  int32_t clave = 0;
  for (size_t grupo = 0; grupo < grupos.size(); ++grupo)
    for (size_t i = 0; i < anillo.size(); ++i) {
      if (!es(anillo[i]->inicio.obstaculo, grupo)) continue;
      const int32_t antigua = anillo[i]->particion;
      ++clave;
      for (size_t j = 0; j < anillo.size(); ++j) {
        TramoBorde& tramo = *anillo[(i + j) % anillo.size()];
        if (tramo.particion == antigua) tramo.particion = clave;
        if (es(tramo.fin.obstaculo, grupo)) break;
      }
    }
}

// A piece is closed by the gaps between its stretches of the outline.
void Parte(Sector& sector) {
  std::vector<TramoBorde*> anillo;
  for (BordeSector& borde : sector.bordes)
    for (TramoBorde& tramo : borde.tramos) anillo.push_back(&tramo);
  Numera(anillo, sector.obstaculos);
  for (size_t i = 0; i < anillo.size(); ++i) {
    const int32_t clave = anillo[i]->particion;
    if (sector.GetParticion(clave)) continue;
    ParticionSector& particion = sector.particiones.emplace_back(clave);
    Punto2 desde = anillo[i]->fin.punto;
    for (size_t j = 1; j <= anillo.size(); ++j) {
      const TramoBorde& tramo = *anillo[(i + j) % anillo.size()];
      if (tramo.particion != clave) continue;
      if (tramo.inicio.punto != desde) particion.segmentos.push_back({desde, tramo.inicio.punto});
      desde = tramo.fin.punto;
    }
  }
}

// A sector that a polygon overlaps; its own point may lie outside it.
Sector* SectorBajo(std::span<const Punto2> contorno, Punto2 desde, Sector& base) {
  const auto llega = [&](Punto2 p) { return base.escenario->GetSectorAlFinalDeSegmento(desde, p, &base); };
  if (Sector* sector = llega(poligono::Centroide(contorno))) return sector;
  for (const Punto2 vertice : contorno)
    if (Sector* sector = llega(vertice)) return sector;
  return &base;
}

}  // namespace

// --- One obstacle ---

bool CreadorTramosPared::Huella::SigueIgual() const {
  return forma == obstaculo.GetVolumen() && (!forma || radio == forma->RadioEnvolvente()) &&
         base == obstaculo.GetSectorAlguno() && donde == obstaculo.GetColocacion();
}

void CreadorTramosPared::Huella::Toma() {
  *this = {obstaculo, obstaculo.GetVolumen(), obstaculo.GetColocacion(), obstaculo.GetSectorAlguno()};
  if (forma) radio = forma->RadioEnvolvente();
  if (!forma || !base) return;
  if (forma->Tipo() == TipoForma::Cilindro) sectores.push_back(base);
  if (forma->Tipo() == TipoForma::Poligono) {
    const auto vertices = static_cast<const FormaPoligono*>(forma)->EnMundo(donde);
    contorno.assign(vertices.begin(), vertices.end());
    if (!contorno.empty())
      sectores.push_back(SectorBajo(contorno, EnPlanta(obstaculo.GetPosicionActual()), *base));
  }
  for (size_t i = 0; i < sectores.size(); ++i)
    for (const BordeSector& borde : sectores[i]->bordes)
      if (borde.vecino && !std::ranges::count(sectores, borde.vecino) && Tapa(borde))
        sectores.push_back(borde.vecino);
}

std::optional<CreadorTramosPared::Huella::Tapado> CreadorTramosPared::Huella::Tapa(Punto2 a, Punto2 b) const {
  constexpr float kLejos = std::numeric_limits<float>::infinity();
  const Punto2 d = b - a;
  Tapado tapado{-kLejos, kLejos, {{}, obstaculo}, {{}, obstaculo}};
  if (contorno.empty()) {
    constexpr float kRoce = 0.2f;  // whoever crosses nearer to the rim ends inside
    const auto cuerda = geometria::SegmentoCirculo(EnPlanta(donde.posicion), radio + kRoce, a, d);
    tapado.desde = cuerda.entra;
    tapado.hasta = cuerda.sale;
  }
  // Inside is to the right of all sides. What lies along one of them is covered, too: nobody gets through.
  for (size_t i = 0; i < contorno.size(); ++i) {
    const Punto2 u = contorno[i], w = contorno[(i + 1) % contorno.size()];
    const double dentro = ProductoCruz(a - u, w - u), hacia = ProductoCruz(d, w - u);
    if (hacia == 0) {
      if (dentro < 0) return std::nullopt;
      continue;
    }
    const auto t = static_cast<float>(-dentro / hacia);
    if (hacia > 0 ? t <= tapado.desde : t >= tapado.hasta) continue;
    (hacia > 0 ? tapado.desde : tapado.hasta) = t;
    (hacia > 0 ? tapado.entrada : tapado.salida) = {{}, obstaculo, u, w, static_cast<int32_t>(i)};
  }
  if (!(std::max(tapado.desde, 0.0f) < std::min(tapado.hasta, 1.0f))) return std::nullopt;
  tapado.entrada.punto = a + d * tapado.desde;
  tapado.salida.punto = a + d * tapado.hasta;
  return tapado;
}

std::optional<CreadorTramosPared::Huella::Tapado> CreadorTramosPared::Huella::Tapa(
    const BordeSector& borde) const {
  return AlReves(borde) ? Tapa(*borde.fin, *borde.inicio) : Tapa(*borde.inicio, *borde.fin);
}

// --- The sectors ---

void CreadorTramosPared::CortaBorde(BordeSector& borde, std::span<const Huella* const> presentes) {
  std::vector<Huella::Tapado> tapados;
  for (const Huella* huella : presentes)
    if (const auto tapado = huella->Tapa(borde)) tapados.push_back(*tapado);
  std::ranges::stable_sort(tapados, {}, &Huella::Tapado::desde);

  const bool alReves = AlReves(borde);
  TramoBorde::Extremo libreDesde{alReves ? *borde.fin : *borde.inicio};
  float t = 0;
  for (const Huella::Tapado& tapado : tapados) {
    if (tapado.desde > t) borde.tramos.push_back({libreDesde, tapado.entrada});
    if (tapado.hasta <= t) continue;
    t = tapado.hasta;
    libreDesde = tapado.salida;
  }
  if (t < 1) borde.tramos.push_back({libreDesde, {alReves ? *borde.inicio : *borde.fin}});
  if (!alReves) return;
  std::ranges::reverse(borde.tramos);
  for (TramoBorde& tramo : borde.tramos) std::swap(tramo.inicio, tramo.fin);
}

void CreadorTramosPared::Ensucia(const Huella& huella) {
  for (Sector* sector : huella.sectores)
    if (!std::ranges::count(sucios, sector)) sucios.push_back(sector);
}

void CreadorTramosPared::Despeja(const Huella& huella) {
  Ensucia(huella);
  if (!huella.sectores.empty()) mundo->Caminos().cache.Vacia();  // there may be a way now
}

void CreadorTramosPared::Reconstruye() {
  std::vector<const Huella*> presentes;
  for (Sector* sector : sucios) {
    sector->opciones &= ~Sector::kHayObstaculos;
    sector->obstaculos.clear();
    sector->particiones.clear();
    for (BordeSector& borde : sector->bordes) borde.tramos.clear();

    presentes.clear();
    for (const Huella& huella : huellas)
      if (std::ranges::count(huella.sectores, sector)) presentes.push_back(&huella);
    if (presentes.empty()) continue;
    sector->opciones |= Sector::kHayObstaculos;
    for (const Huella* huella : presentes) sector->obstaculos.push_back(huella->obstaculo);
    for (BordeSector& borde : sector->bordes) CortaBorde(borde, presentes);
    Parte(*sector);
  }
  sucios.clear();
}

void CreadorTramosPared::Actualiza(std::span<const ObstaculoSector> obstaculos) {
  // Both lists have the same order, so what is passed over in the old one has gone, or comes again at the
  // end.
  auto sitio = huellas.begin();
  const auto quitaHasta = [&](auto fin) {
    std::for_each(sitio, fin, [this](const Huella& h) { Despeja(h); });
    sitio = huellas.erase(sitio, fin);
  };
  for (const ObstaculoSector& obstaculo : obstaculos) {
    const auto suya = std::ranges::find(sitio, huellas.end(), obstaculo, &Huella::obstaculo);
    const bool nuevo = suya == huellas.end();
    if (nuevo)
      sitio = huellas.insert(sitio, {obstaculo});
    else
      quitaHasta(suya);
    if (nuevo || !sitio->SigueIgual()) {
      Despeja(*sitio);
      sitio->Toma();
      Ensucia(*sitio);
    }
    ++sitio;
  }
  quitaHasta(huellas.end());
  Reconstruye();
}

void CreadorTramosPared::Olvida(ObstaculoSector obstaculo) {
  const auto suya = std::ranges::find(huellas, obstaculo, &Huella::obstaculo);
  if (suya == huellas.end()) return;
  Despeja(*suya);
  huellas.erase(suya);
  Reconstruye();
}

void CreadorTramosPared::Libera() { Actualiza({}); }
