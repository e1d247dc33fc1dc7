#include "Mundo/Caminos/BusquedaRuta.h"

#include <algorithm>
#include <bit>
#include <utility>

#include "Mundo/Bicho/DatosEscala.h"
#include "Mundo/Bicho/DatosPuertaSector.h"
#include "Mundo/Bicho/DatosValla.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Caminos/Medidas.h"
#include "Mundo/Caminos/Pasajes.h"
#include "Mundo/Caminos/Transitabilidad.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Mundo.h"

using namespace caminos;

namespace {

constexpr int32_t kNinguno = -1;
constexpr int32_t kCerrado = -2;       // in place of the node of a sector that is done with as a whole
constexpr int32_t kSectorEntero = -1;  // in place of a partition

constexpr float kPortalAncho = 125;  // the middles of wider ones say little of how far apart they are
constexpr float kPesoEscalon3D = 5, kPesoDesnivel = 2.5f, kPesoMeterseEnAgua = 10, kCosteValla = 299;
constexpr float kPiezaMinimaCuadrada = 0.09f;
constexpr size_t kNodosHabituales = 4096;  // the lists have room for so many from the start

struct alignas(64) Nodo {  // one cache line
  PasoTrayecto paso;       // its salida and pieza are still those of the parent, by which it was entered
  int32_t particion = kSectorEntero;
  int32_t padre = kNinguno;
  Punto2 entrada = {};  // the middle of that edge, or the place of arrival
  float ancho = 0;
  float g = 0, f = 0;
  uint32_t turno = 0;                // of its entry in the open list; 0 once it is expanded
  int32_t otroDelSector = kNinguno;  // from Sector::nodo on, one for each partition reached
};

// The open list, a heap of f and turn: the lowest f first, and of equals the newest. A node that gets better
// is entered again, and its old entry goes stale. What comes out leaves a gap at the top for the next to go
// in, since most of what a search finds is about as good as where it has just been.
class Abiertos {
 public:
  void Vacia() {
    monton.clear();
    monton.reserve(kNodosHabituales);
    hueco = false;
  }
  bool EstaVacia() const { return monton.size() == size_t{hueco}; }

  void Mete(float f, uint32_t turno) {
    // As bits, floats that aren't negative keep their order.
    const uint64_t nuevo = uint64_t{~std::bit_cast<uint32_t>(f)} << 32 | turno;
    if (hueco) return LlenaHueco(nuevo);
    monton.push_back(nuevo);
    std::ranges::push_heap(monton);
  }

  uint32_t Saca() {
    if (hueco) {
      const uint64_t ultimo = monton.back();
      monton.pop_back();
      LlenaHueco(ultimo);
    }
    hueco = true;
    return static_cast<uint32_t>(monton.front());
  }

 private:
  void LlenaHueco(uint64_t nuevo) {
    hueco = false;
    uint64_t* const m = monton.data();
    const size_t n = monton.size();
    size_t i = 0, hijo = 1;
    for (; hijo + 1 < n; hijo = 2 * i + 1) {
      hijo += m[hijo] < m[hijo + 1];  // no jump, which the processor would guess wrong half of the time
      if (m[hijo] < nuevo) break;
      m[i] = m[hijo];
      i = hijo;
    }
    if (hijo + 1 == n && nuevo < m[hijo]) {  // an only child
      m[i] = m[hijo];
      i = hijo;
    }
    m[i] = nuevo;
  }

  std::vector<uint64_t> monton;
  bool hueco = false;
};

// Searches don't overlap, so they all share these.
std::vector<Nodo> nodos;
std::vector<int32_t> nodoPorTurno;
Abiertos abiertos;

Nodo& GetNodo(int32_t i) { return nodos[static_cast<size_t>(i)]; }

bool EsPuertaCerrada(const Sector& s) { return s.Es(Sector::kPuertaInterior) && !s.Es(Sector::kTransitable); }

bool MismaParticion(int32_t a, int32_t b) { return a == b || a == kSectorEntero || b == kSectorEntero; }

int32_t ParticionTrasObstaculos(const Portal& portal) {
  Sector& vecino = *portal.borde->vecino;
  if (const BordeSector* gemelo = portal.borde->gemelo; gemelo && !gemelo->tramos.empty()) {
    const auto lejania = [&portal](const TramoBorde& t) {
      return LongitudCuadrada((t.inicio.punto + t.fin.punto) * 0.5f - portal.Medio());
    };
    return std::ranges::min_element(gemelo->tramos, {}, lejania)->particion;
  }
  if (const auto puerta = PasajeDePuerta(*portal.borde->sector, &vecino))
    return ClaveParticion(puerta->entrada);
  Punto2 dentro = portal.Medio();
  vecino.AcercaPuntoAlCentro(dentro);
  return ClaveParticion({vecino.EnSuelo(dentro), &vecino});
}

// Of the neighbour, behind the middle of the portal.
int32_t ParticionTras(const Portal& portal) {
  const Sector& vecino = *portal.borde->vecino;
  return vecino.Es(Sector::kHayObstaculos) && !EsPuertaCerrada(vecino) ? ParticionTrasObstaculos(portal)
                                                                       : kSectorEntero;
}

bool HayObstaculo(const PosicionMundo& lugar) {
  return lugar.sector->GetObstaculoEnPunto(EnPlanta(lugar.punto)) != nullptr;
}

class Busqueda {
 public:
  Busqueda(const Bicho& b, const PeticionRuta& peticion)
      : bicho(b),
        p(peticion),
        autotransfers(mundo->Caminos().autotransfers),
        anfibio(GetFilaMovilidad(p.movilidad)->Es(FilaMovilidad::kAnfibio)),
        fueraMapa(AdmiteFueraMapa(p)),
        particionMeta(ClaveParticion(p.fin)),
        requisitos(p.requisitos) {
    AnadeRequisitosPorMovilidad(p.movilidad, requisitos);
  }

  bool Busca(Trayecto& trayecto) {
    Empieza();
    while (SacaSiguiente() && (p.limiteCoste < 0 || mayorCoste <= p.limiteCoste)) {
      if (const auto fin = Meta()) {
        Escribe(*fin, trayecto);
        return true;
      }
      Expande();
    }
    return false;
  }

  std::optional<PosicionMundo> LoMasCercano() {
    std::optional<PosicionMundo> mejor;
    float d2 = 0;
    Empieza();
    while (SacaSiguiente()) {
      Expande();
      Sector& sector = *actual.paso.sector;
      if (!actual.paso.EsSuelo() || !sector.Es(Sector::kTransitable) ||
          sector.escenario != p.fin.sector->escenario)
        continue;
      const auto lugar = HaciaLaMeta(sector);
      if (!lugar) continue;
      const float suya = LongitudCuadrada(lugar->punto - p.fin.punto);
      if (mejor && suya >= d2) continue;
      mejor = lugar;
      d2 = suya;
    }
    return mejor;
  }

 private:
  // Where there is room for him: off all edges, if the sector is wide enough, else as far as its middle is.
  static Vector3 DentroDe(const Sector& sector, Punto2 punto) {
    constexpr float kDentro = 12;
    constexpr int kVueltas = 10;  // in a corner each edge pushes it against the other, but less each time
    if (sector.ContienePunto(punto)) return sector.EnSuelo(punto);
    const BordeSector& cercano = *std::ranges::min_element(sector.bordes, {}, [punto](const BordeSector& b) {
      return LongitudCuadrada(b.PuntoMasCercano(punto) - punto);
    });
    Punto2 orilla = cercano.PuntoMasCercano(punto), dentro = orilla;
    const auto lejania = [](const BordeSector& borde, Punto2 p) {
      return static_cast<float>(ProductoEscalar(borde.Normal(), p - *borde.inicio));
    };
    for (int i = 0; i < kVueltas; ++i)
      for (const BordeSector& borde : sector.bordes) {
        const float debida = std::min(kDentro, lejania(borde, EnPlanta(sector.centro)));
        dentro = dentro + borde.Normal() * std::max(debida - lejania(borde, dentro), 0.0f);
      }
    sector.AcercaPuntoAlCentro(orilla);
    return sector.EnSuelo(sector.ContienePunto(dentro) ? dentro : orilla);  // which it isn't in a splinter
  }

  // As near to the goal as one gets in this piece of the sector: all the way, or up to what stands between.
  std::optional<PosicionMundo> HaciaLaMeta(Sector& sector) const {
    constexpr int kMitades = 6;
    const auto lugar = [&](Punto2 punto) { return PosicionMundo{sector.EnSuelo(punto), &sector}; };
    const auto llega = [&](Punto2 punto) {
      return !HayObstaculo(lugar(punto)) &&
             (actual.particion == kSectorEntero || ClaveParticion(lugar(punto)) == actual.particion);
    };
    Punto2 hasta = EnPlanta(DentroDe(sector, EnPlanta(p.fin.punto))), desde = actual.entrada;
    if (llega(hasta)) return lugar(hasta);
    sector.AcercaPuntoAlCentro(desde);
    if (!llega(desde)) return std::nullopt;
    for (int i = 0; i < kMitades; ++i) {
      const Punto2 medio = (desde + hasta) * 0.5f;
      (llega(medio) ? desde : hasta) = medio;
    }
    return lugar(desde);
  }

  void Empieza() {
    nodos.clear();
    nodos.reserve(kNodosHabituales);
    nodoPorTurno.reserve(kNodosHabituales);
    nodoPorTurno.assign(1, kNinguno);  // no turn is 0
    abiertos.Vacia();
    Cierra({.paso = {.sector = p.inicio.sector},
            .particion = ClaveParticion(p.inicio),
            .entrada = EnPlanta(p.inicio.punto)});
  }

  void Expande() {
    if (actual.paso.EsSuelo() || actual.paso.tipo == TipoPaso::PuertaInterior)
      ExpandeSector();
    else if (actual.paso.EsDesnivel())
      SaleDeDesnivel();
    else
      SaleDePasaje();
  }

  bool Usa(uint32_t alguno) const { return (p.flags & alguno) != 0; }
  bool AbrePuertas() const {
    return Usa(FL_USA_PUERTAS_INTERIORES | FL_USA_PUERTAS_INTERIORES_ABIERTAS_A_TODOS);
  }
  bool SeAbre(const DatosPuertaSector& puerta) const {
    return Usa(FL_USA_PUERTAS_INTERIORES) ? !puerta.electrificada || bicho.GetBando() == Bando::Aliado
                                          : AbrePuertas() && !puerta.bloqueada && !puerta.forzable &&
                                                !puerta.candada && !puerta.retenida && !puerta.electrificada;
  }

  // --- The lists. A sector, or a partition, is closed from when its node is made. ---

  void Abre(int32_t i) {
    Nodo& nodo = GetNodo(i);
    nodo.turno = static_cast<uint32_t>(nodoPorTurno.size());
    nodoPorTurno.push_back(i);
    mayorCoste = std::max(mayorCoste, nodo.g);
    abiertos.Mete(nodo.f, nodo.turno);
  }

  void Anade(const Nodo& nodo) {
    nodos.push_back(nodo);
    Abre(static_cast<int32_t>(nodos.size()) - 1);
  }

  void Cierra(const Nodo& nodo) {
    Sector& sector = *nodo.paso.sector;
    const int32_t otro = sector.Visita(marca) ? kNinguno : sector.nodo;
    sector.nodo = static_cast<int32_t>(nodos.size());
    for (const BordeSector& borde : sector.bordes) __builtin_prefetch(&borde);  // its turn will come
    Anade(nodo);
    nodos.back().otroDelSector = otro;
  }

  int32_t NodoDe(const Sector& sector, int32_t particion) const {
    int32_t i = sector.marca == marca ? sector.nodo : kNinguno;
    while (i >= 0 && !MismaParticion(GetNodo(i).particion, particion)) i = GetNodo(i).otroDelSector;
    return i;
  }

  bool Libre(const Sector& sector, int32_t particion) const {
    return !sector.Es(Sector::kEvitado) && NodoDe(sector, particion) == kNinguno;
  }

  // Walls, and where the search has been. One jump for both: the processor guesses many of them wrong.
  bool Descartado(const Sector& s) const {
    const bool muro = !s.Es(Sector::kTransitable | Sector::kPuertaInterior), suya = s.marca == marca,
               cerrado = s.nodo == kCerrado;
    return muro | (suya & cerrado);
  }

  bool SacaSiguiente() {
    while (!abiertos.EstaVacia()) {
      const uint32_t turno = abiertos.Saca();
      const int32_t i = nodoPorTurno[turno];
      if (Nodo& nodo = GetNodo(i); nodo.turno == turno) {
        nodo.turno = 0;
        actual = nodo;
        indiceActual = i;
        Sector& sector = *nodo.paso.sector;
        if (sector.nodo == i && nodo.particion == kSectorEntero) sector.nodo = kCerrado;
        return true;
      }
    }
    return false;
  }

  // --- The goal ---

  std::optional<PosicionMundo> Meta() const {
    Sector* sector = actual.paso.sector;
    if (!actual.paso.EsSuelo()) return std::nullopt;
    if (sector->Es(Sector::kAutotransferPeatones) && autotransfers.LlevanAlMismoSitio(*sector, *p.fin.sector))
      return PosicionMundo{sector->centro, sector};
    if (sector == p.fin.sector && MismaParticion(actual.particion, particionMeta)) return p.fin;
    return std::nullopt;
  }

  void Escribe(const PosicionMundo& fin, Trayecto& trayecto) const {
    int32_t salida = kNinguno, pieza = kNinguno;
    for (int32_t i = indiceActual; i != kNinguno; i = GetNodo(i).padre) {
      PasoTrayecto& paso = trayecto.pasos.emplace_back(GetNodo(i).paso);
      std::swap(paso.salida, salida);
      std::swap(paso.pieza, pieza);
    }
    std::ranges::reverse(trayecto.pasos);
    trayecto.inicio = p.inicio;
    trayecto.fin = fin;
    trayecto.coste = actual.g;
  }

  // --- From a sector ---

  void ExpandeSector() {
    Sector& sector = *actual.paso.sector;
    if (sector.Es(Sector::kAutotransferPeatones)) return TomaAutotransfer(sector);
    const bool conObstaculos = sector.Es(Sector::kHayObstaculos);
    for (const BordeSector& borde : sector.bordes) {
      if (Usa(FL_USA_ESCALAS) && borde.escala) EntraEnEscala(borde);
      if (!borde.vecino) continue;
      if (Usa(FL_USA_ENCARAMARSE) && SePuedeSubir(borde)) EntraEnDesnivel(TipoPaso::Encaramarse, borde);
      if (SePuedeBajar(borde)) EntraEnDesnivel(TipoPaso::Bajada, borde);
      if (Descartado(*borde.vecino)) continue;
      if (conObstaculos)
        CruzaPorPiezas(borde);
      else
        Cruza(borde, kNinguno);
    }
    if (Usa(FL_USA_ESCALAS) && !conObstaculos)
      for (size_t i = 0, n = mundo->Geometria().bichosPorSector.Lista(sector).size(); i < n; ++i)
        EntraEnPasaje(TipoPaso::AccesoEscala, static_cast<int32_t>(i));
    if (Usa(FL_USA_TRANSFERS) && sector.transfer && PuertaFranca(*sector.transfer))
      EntraEnPasaje(TipoPaso::Transfer, kNinguno);
    for (size_t i = 0; i < sector.vallas.size(); ++i)
      if (VallaSaltable(sector.vallas[i])) EntraEnPasaje(TipoPaso::Valla, static_cast<int32_t>(i));
  }

  // The leaf of a closed door is an obstacle too, but one that gives way.
  void CruzaPorPiezas(const BordeSector& borde) {
    const bool desdePuerta = EsPuertaCerrada(*borde.sector), aPuerta = EsPuertaCerrada(*borde.vecino);
    for (int32_t i = 0; const TramoBorde& pieza : borde.tramos) {
      const bool entera = !pieza.inicio.obstaculo.EsValido() && !pieza.fin.obstaculo.EsValido();
      const bool cabe =
          entera || LongitudCuadrada(pieza.fin.punto - pieza.inicio.punto) >= kPiezaMinimaCuadrada;
      if (desdePuerta || (aPuerta && !entera) || (cabe && MismaParticion(pieza.particion, actual.particion)))
        Cruza(borde, entera ? kNinguno : i);
      ++i;
    }
    if (!borde.tramos.empty() || !AbrePuertas()) return;
    const auto puerta = aPuerta ? PasajeDePuerta(*borde.vecino, borde.sector) : std::nullopt;
    if (desdePuerta || (puerta && MismaParticion(ClaveParticion(puerta->entrada), actual.particion)))
      Cruza(borde, kNinguno);
  }

  // As what the neighbour is entered; none when it can't be.
  std::optional<TipoPaso> TipoDeCruce(const BordeSector& borde) const {
    const Sector& vecino = *borde.vecino;
    if (vecino.Es(Sector::kEvitado)) return std::nullopt;
    if (vecino.Es(Sector::kAutotransferPeatones) && Usa(FL_NO_USA_AUTOTRANSFERS)) return std::nullopt;
    const DatosPuertaSector* puerta =
        vecino.Es(Sector::kPuertaInterior) ? DatosPuertaInterior(vecino) : nullptr;
    if (!vecino.Es(Sector::kTransitable) && !(puerta && SeAbre(*puerta))) return std::nullopt;
    // The floor of a closed door is as high as the wall: steps into it and out of it mean nothing. But only
    // two of the sectors that touch it are its sides.
    if (actual.paso.tipo == TipoPaso::PuertaInterior && !PasajeDePuerta(*borde.sector, &vecino))
      return std::nullopt;
    if (puerta && !puerta->abierta)
      return PasajeDePuerta(vecino, borde.sector) ? std::optional(TipoPaso::PuertaInterior) : std::nullopt;
    if (!actual.paso.EsSuelo() ||
        PasoPorBordePermitido(p.movilidad, borde, requisitos, puerta != nullptr, fueraMapa) ||
        (anfibio && EsTransicionOrillaAgua(*borde.sector, vecino)))
      return TipoPaso::Sector;
    return std::nullopt;
  }

  void Cruza(const BordeSector& borde, int32_t pieza) {
    Sector& vecino = *borde.vecino;
    const Portal portal(borde, pieza);
    const int32_t particion = ParticionTras(portal), anterior = NodoDe(vecino, particion);
    if (anterior != kNinguno && (!GetNodo(anterior).turno || !GetNodo(anterior).paso.EsSuelo())) return;

    Nodo nodo{.paso = {.sector = &vecino, .pieza = pieza},
              .particion = particion,
              .padre = indiceActual,
              .entrada = portal.Medio(),
              .ancho = portal.Ancho()};
    nodo.g = actual.g + CosteDeCruce(borde, nodo);
    nodo.f = nodo.g + Estimacion(vecino, nodo.entrada);
    if (anterior != kNinguno && !(nodo.f < GetNodo(anterior).f)) return;
    const auto tipo = TipoDeCruce(borde);
    if (!tipo) return;
    nodo.paso.tipo = *tipo;
    nodo.paso.salida = borde.Numero();
    if (anterior == kNinguno) return Cierra(nodo);
    nodo.otroDelSector = GetNodo(anterior).otroDelSector;
    GetNodo(anterior) = nodo;
    Abre(anterior);
  }

  float CosteDeCruce(const BordeSector& borde, const Nodo& hasta) const {
    float coste = Distancia(actual.entrada, hasta.entrada);
    if (const float ancho = (actual.ancho + hasta.ancho) / 2; ancho > kPortalAncho)
      coste *= kPortalAncho / ancho;
    if (Usa(FL_USA_MODO_3D)) coste += borde.escalon * kPesoEscalon3D;
    const bool seMoja = borde.sector->suelo == TipoSuelo::Orilla && borde.vecino->suelo == TipoSuelo::Agua;
    return seMoja ? coste * kPesoMeterseEnAgua : coste;
  }

  // What is left from the edge by which a sector is entered.
  float Estimacion(const Sector& sector, Punto2 entrada) const {
    const Punto2 meta = EnPlanta(p.fin.punto), centro = EnPlanta(sector.centro);
    return &sector == p.fin.sector ? Distancia(entrada, meta)
                                   : Distancia(entrada, centro) + Distancia(centro, meta);
  }

  // --- Coming out somewhere ---

  void LlegaA(TipoPaso tipo, const PosicionMundo& lugar, float coste) {
    const int32_t particion = ClaveParticion(lugar);
    if (!Libre(*lugar.sector, particion)) return;
    const float g = actual.g + coste;
    Cierra({.paso = {.tipo = tipo, .sector = lugar.sector},
            .particion = particion,
            .padre = indiceActual,
            .entrada = EnPlanta(lugar.punto),
            .g = g,
            .f = g + Distancia(lugar.sector->centro, p.fin.punto)});
  }

  void TomaAutotransfer(const Sector& sector) {
    if (const Autotransfer* a = autotransfers.BuscaPorClave(&sector))
      LlegaA(TipoPaso::Autotransfer, a->destino, 0);
  }

  // --- Ledges ---

  bool SePuedeSubir(const BordeSector& borde) const {
    return (borde.opciones & BordeSector::kEncaramable) && SeTieneEnPie(*borde.vecino) &&
           SectorValidoParaMovilidad(p.movilidad, borde.vecino, &p.requisitos, false, fueraMapa);
  }

  // Nobody hops over a ledge and lies down at once.
  bool SeTieneEnPie(const Sector& sector) const {
    return !sector.Es(Sector::kAlambrada) &&
           (!sector.Es(Sector::kSoloAgachado) || bicho.estadoFisico == EstadoFisico::Agachado);
  }

  bool SePuedeBajar(const BordeSector& borde) const {
    if (!Usa(FL_USA_SALTO_DE_ACANTILADOS | FL_USA_SALTO_DE_ACANTILADOS_A_AGUA)) return false;
    const bool baja = borde.opciones & BordeSector::kBajada;
    const bool hayCaida =
        borde.vecino->suelo == TipoSuelo::Agua
            ? Usa(FL_USA_SALTO_DE_ACANTILADOS_A_AGUA) && (baja || borde.escalon <= 0.1f)
            : Usa(FL_USA_SALTO_DE_ACANTILADOS) && baja && borde.escalon >= kAcantiladoMinimo;
    constexpr uint32_t kVedados = Sector::kEvitado | Sector::kPuertaInterior;
    return hayCaida && !borde.sector->EsMojado() && !(borde.opciones & BordeSector::kNoSaltable) &&
           !borde.sector->Es(kVedados) && !borde.vecino->Es(kVedados) &&
           SectorValidoParaMovilidad(p.movilidad, borde.vecino, &p.requisitos, false, fueraMapa);
  }

  // The first piece of the edge that can be reached from here, -1 for all of it; none when there isn't any.
  std::optional<int32_t> PiezaAlcanzable(const BordeSector& borde) const {
    if (!borde.sector->Es(Sector::kHayObstaculos)) return kNinguno;
    for (size_t i = 0; i < borde.tramos.size(); ++i)
      if (MismaParticion(borde.tramos[i].particion, actual.particion)) return static_cast<int32_t>(i);
    return std::nullopt;
  }

  void EntraEnDesnivel(TipoPaso tipo, const BordeSector& borde) {
    const auto pieza = PiezaAlcanzable(borde);
    if (!pieza || !Libre(*borde.vecino, ParticionTras({borde, *pieza}))) return;
    const Punto2 medio = Portal(borde, kNinguno).Medio();
    const float recargo = borde.escalon * kPesoDesnivel;
    const float g = actual.g + Distancia(EnPlanta(borde.sector->centro), medio) + recargo;
    Anade({.paso = {tipo, borde.Numero(), borde.sector, borde.Numero(), *pieza},
           .padre = indiceActual,
           .entrada = medio,
           .g = g,
           .f = g + Distancia(p.fin.sector->EnSuelo(medio), p.fin.sector->centro) + recargo});
  }

  void SaleDeDesnivel() {
    const BordeSector& borde = *actual.paso.sector->GetBorde(actual.paso.objeto);
    const Portal portal(borde, actual.paso.pieza);
    Sector& vecino = *borde.vecino;
    const int32_t particion = ParticionTras(portal);
    if (!Libre(vecino, particion)) return;
    const float g =
        actual.g + Distancia(actual.entrada, EnPlanta(vecino.centro)) + borde.escalon * kPesoDesnivel;
    Cierra({.paso = {.sector = &vecino, .salida = actual.paso.objeto, .pieza = actual.paso.pieza},
            .particion = particion,
            .padre = indiceActual,
            .entrada = portal.Medio(),
            .ancho = portal.Ancho(),
            .g = g,
            .f = g + Estimacion(vecino, portal.Medio())});
  }

  // --- Ladders, transfers and fences ---

  void EntraEnEscala(const BordeSector& borde) {
    const DatosEscala* escala = borde.escala->Datos<DatosEscala>();
    if (escala && escala->usable && PiezaAlcanzable(borde)) EntraEnPasaje(TipoPaso::Escala, borde.Numero());
  }

  bool PuertaFranca(const Bicho& transfer) const {
    const DatosPuerta* puerta = transfer.Datos<DatosPuerta>();
    if (!puerta || puerta->inutilizada || puerta->buscadorNoEncuentra) return false;
    if (p.movilidad == Movilidad::AliadoSiguienteObjetivo) return true;
    const auto* otra = puerta->puertaAsociada ? puerta->puertaAsociada->Datos<DatosPuerta>() : nullptr;
    if (puerta->Trabada() || (p.puertasEstrictas && otra && otra->Trabada())) return false;
    if (p.puertasEstrictas && puerta->cerradaConLlave) return false;
    return (!puerta->soloAgachado || bicho.estadoFisico == EstadoFisico::Agachado) &&
           (!puerta->soloCanijos || (bicho.estado & Bicho::kCanijo));
  }

  bool VallaSaltable(const PasoValla& paso) const {
    const DatosValla* valla = paso.valla ? paso.valla->Datos<DatosValla>() : nullptr;
    const Sector* llegada = paso.llegada.sector;
    return valla && (Usa(FL_USA_VALLAS) || (Usa(FL_USA_VALLAS_ESPECIALES) && valla->especial)) &&
           SectorValidoParaMovilidad(p.movilidad, llegada, &p.requisitos, false, fueraMapa) &&
           !llegada->Es(Sector::kAlambrada | Sector::kSoloAgachado);
  }

  const Vector3& CentroOMeta(const Sector& s) const { return &s == p.fin.sector ? p.fin.punto : s.centro; }

  // Between one end of a passage and the sector on that side.
  float CosteDeLado(TipoPaso tipo, const Pasaje& pasaje, const Vector3& extremo, const Sector& sector) const {
    if (pasaje.escala) return Distancia(sector.centro, extremo) + pasaje.escala->altura / 2;
    if (tipo == TipoPaso::Valla) return DistanciaEnPlanta(CentroOMeta(sector), extremo) + kCosteValla;
    return DistanciaEnPlanta(sector.centro, extremo);
  }

  float Estimacion(TipoPaso tipo, const Pasaje& pasaje) const {
    const Vector3 &salida = pasaje.salida.punto, &centro = p.fin.sector->centro;
    if (tipo != TipoPaso::Valla)
      return Distancia(salida, centro) + (pasaje.escala ? pasaje.escala->altura / 2 : 0);
    return Distancia(pasaje.entrada.punto, salida) +
           Distancia(salida, pasaje.salida.sector == p.fin.sector ? p.fin.punto : centro);
  }

  void EntraEnPasaje(TipoPaso tipo, int32_t objeto) {
    const PasoTrayecto paso{tipo, objeto, actual.paso.sector};
    const auto pasaje = PasajeDePaso(paso);
    if (pasaje && !MismaParticion(ClaveParticion(pasaje->entrada), actual.particion)) return;
    if (!pasaje || !Libre(*pasaje->salida.sector, ClaveParticion(pasaje->salida))) return;
    if ((tipo == TipoPaso::Escala || tipo == TipoPaso::Valla) && HayObstaculo(pasaje->salida)) return;
    const float g = actual.g + CosteDeLado(tipo, *pasaje, pasaje->entrada.punto, *paso.sector);
    Anade({.paso = paso, .padre = indiceActual, .g = g, .f = g + Estimacion(tipo, *pasaje)});
  }

  void SaleDePasaje() {
    const Pasaje pasaje = *PasajeDePaso(actual.paso);
    LlegaA(TipoPaso::Sector, pasaje.salida,
           CosteDeLado(actual.paso.tipo, pasaje, pasaje.salida.punto, *pasaje.salida.sector));
  }

  const Bicho& bicho;
  const PeticionRuta& p;
  const Autotransfers& autotransfers;
  const bool anfibio, fueraMapa;
  const int32_t particionMeta;
  RequisitosSector requisitos;  // the class's too
  const MarcaBusqueda marca = NuevaMarcaBusqueda();

  Nodo actual;  // a copy, since the nodes move as they grow
  int32_t indiceActual = kNinguno;
  float mayorCoste = 0;
};

}  // namespace

bool BuscaRuta(const Bicho& bicho, const PeticionRuta& peticion, Trayecto& trayecto) {
  return Busqueda(bicho, peticion).Busca(trayecto);
}

std::optional<PosicionMundo> BuscaLoMasCercano(const Bicho& bicho, const PeticionRuta& peticion) {
  return Busqueda(bicho, peticion).LoMasCercano();
}

int32_t ClaveParticion(const PosicionMundo& lugar) {
  const ParticionSector* particion = lugar.sector->ParticionEnPunto(EnPlanta(lugar.punto));
  return particion ? particion->clave : kSectorEntero;
}

bool AdmiteFueraMapa(const PeticionRuta& p) {
  return (p.flags & FL_USA_SECTORES_FUERA_MAPA) || p.inicio.sector->Es(Sector::kFueraMapa);
}
