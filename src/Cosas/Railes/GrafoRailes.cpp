#include "Cosas/Railes/GrafoRailes.h"

#include <algorithm>
#include <cfloat>
#include <cmath>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/SerializaPartes.h"
#include "Cosas/Railes/RedRailes.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

// --- An edge ---

// The ground is followed from the first node, so a rail under a bridge stays under it.
std::optional<AristaRail::Pose> AristaRail::PoseEnParametro(float t, bool adelante) const {
  const Escenario* escenario = mundo->GetEscenario(nodos[0]->escenario);
  if (!escenario) return {};
  const Vector3& origen = nodos[0]->posicion;
  const Punto2 punto = curva.PuntoEnParametro(t);
  Sector* sector = escenario->GetSectorBajoPunto(origen);
  sector = sector ? escenario->GetSectorDestino(EnPlanta(origen), punto, sector)
                  : escenario->GetSectorEnPunto(punto);
  if (!sector) return {};
  return Pose{{sector->EnSuelo(punto), sector},
              geometria::Rumbo(curva.TangenteEnParametro(t) * (adelante ? 1.0f : -1.0f))};
}

bool AristaRail::MismoSitio(float t, float otro) const {
  constexpr float kCerca = 13;
  return LongitudCuadrada(curva.PuntoEnParametro(t) - curva.PuntoEnParametro(otro)) < kCerca * kCerca;
}

// Strides on until it has gone too far, then closes in by halves. u is the way gone, in this edge's
// parameter.
AristaRail::Avance AristaRail::Avanza(float t, bool creciente, float distancia, const AristaRail* siguiente,
                                      bool porNodo0) const {
  constexpr float kTolerancia = 0.01f, kLongitudMinima = 0.001f;
  constexpr int kIntentos = 64;
  if (!(distancia > 0)) return {t, false};
  const float propia = std::max(longitud, kLongitudMinima), resto = creciente ? 1 - t : t;
  const float escala = siguiente ? std::max(siguiente->longitud, kLongitudMinima) / propia : 0;
  const auto lugar = [&](float u) -> Avance {
    if (u < resto) return {std::clamp(creciente ? t + u : t - u, 0.0f, 1.0f), false};
    if (!siguiente) return {creciente ? 1.0f : 0.0f, false};
    const float dentro = std::min(1.0f, (u - resto) / escala);
    return {porNodo0 ? dentro : 1 - dentro, true};
  };
  const Punto2 desde = curva.PuntoEnParametro(t);
  const float tope = resto + escala;
  float corto = 0, u = std::min(tope, distancia / propia);
  std::optional<float> largo;
  for (int i = 0; i < kIntentos; ++i) {
    const Avance aqui = lugar(u);
    const Punto2 cuerda = (aqui.enSiguiente ? siguiente : this)->curva.PuntoEnParametro(aqui.t) - desde;
    const float exceso = LongitudCuadrada(cuerda) - distancia * distancia;
    if (std::abs(exceso) <= kTolerancia || (exceso < 0 && u >= tope)) break;
    if (exceso > 0)
      largo = u;
    else
      corto = u;
    u = largo ? (corto + *largo) / 2 : std::min(tope, 2 * u);
  }
  return lugar(u);
}

void SerializaRef(FlujoMemoria& flujo, AristaRail*& arista) {
  int32_t id = arista ? arista->id : -1, escenario = arista ? arista->nodos[0]->escenario : -1;
  flujo.Campos(id, escenario);
  if (flujo.Guarda()) return;
  arista = AristaDeEscenario(escenario, id);
  if (!arista && escenario != -1) flujo.Falla("a rail that the mission doesn't have");
}

void PosicionRail::Serializa(FlujoMemoria& flujo) {
  SerializaRef(flujo, arista);
  flujo.Campos(t, adelante);
  if (!(t >= 0 && t <= 1)) flujo.Falla("a place beyond the ends of its rail");
}

// --- The graph ---

GrafoRailes::GrafoRailes(int32_t indice, const ElementoNotacion& listaNodos,
                         const ElementoNotacion& listaAristas)
    : escenario(indice), aristas(static_cast<size_t>(listaAristas.NumHijos())) {
  for (int i = 0; i < listaNodos.NumHijos(); ++i) {
    const ElementoNotacion& nodo = *listaNodos.GetHijoPorIndice(i);
    nodos.push_back({nodo.GetEntero("ID"), escenario, nodo.GetVector3("POS"), {}});
  }
  for (int i = 0; AristaRail & arista : aristas) LeeArista(*listaAristas.GetHijoPorIndice(i++), arista);
  EtiquetaManiobras();
}

void GrafoRailes::LeeArista(const ElementoNotacion& d, AristaRail& arista) {
  arista.id = d.GetEntero("ID");
  arista.maniobras = d.GetBool("MANIOBRAS");
  arista.tangentes = {d.GetPunto2("R1"), d.GetPunto2("R4")};
  arista.longitud = FLT_MAX;
  if (!IgualSinCaja(d.GetCadena("TIPO"), "NORMAL")) return;
  const std::array extremos{d.GetEntero("NODO0"), d.GetEntero("NODO1")};
  for (NodoRail& nodo : nodos)
    for (size_t i = 0; i < extremos.size(); ++i)
      if (nodo.id == extremos[i]) {
        arista.nodos[i] = &nodo;
        nodo.aristas.push_back(&arista);
      }
  if (!arista.Enlazada()) return;
  arista.curva.Define(EnPlanta(arista.nodos[0]->posicion), EnPlanta(arista.nodos[1]->posicion),
                      arista.tangentes[0], arista.tangentes[1]);
  arista.longitud = arista.curva.Longitud(0.0001f);
}

void GrafoRailes::EtiquetaManiobras() {
  int32_t grupo = 0;
  std::vector<AristaRail*> abiertas;
  const auto etiqueta = [&](AristaRail* arista) {
    if (arista->grupo >= 0) return;
    arista->grupo = grupo;
    abiertas.push_back(arista);
  };
  for (AristaRail& primera : aristas) {
    if (!primera.maniobras || primera.grupo >= 0) continue;
    for (etiqueta(&primera); !abiertas.empty();) {
      const auto extremos = abiertas.back()->nodos;
      abiertas.pop_back();
      for (const NodoRail* nodo : extremos)
        if (nodo && std::ranges::all_of(nodo->aristas, &AristaRail::maniobras))
          std::ranges::for_each(nodo->aristas, etiqueta);
    }
    ++grupo;
  }
}

AristaRail* GrafoRailes::BuscaArista(int32_t id) {
  const auto arista = std::ranges::find(aristas, id, &AristaRail::id);
  return arista != aristas.end() ? &*arista : nullptr;
}

void GrafoRailes::RetiraArista(int32_t id) {
  AristaRail* arista = BuscaArista(id);
  if (!arista || !arista->disponible) return;
  arista->disponible = false;
  retiradas.push_back(id);
}

std::optional<PosicionRail> GrafoRailes::AristaMasCercana(Punto2 punto, Angulo rumbo, int32_t grupo) {
  std::optional<PosicionRail> mejor;
  float menor = FLT_MAX;
  for (AristaRail& arista : aristas) {
    if (!arista.Enlazada() || (arista.maniobras && arista.grupo != grupo)) continue;
    const CurvaHermite::Cercano cercano = arista.curva.ParametroMasCercano(punto, 0.01f);
    if (!(cercano.distanciaCuadrada < menor)) continue;
    menor = cercano.distanciaCuadrada;
    const Angulo sentido = geometria::Rumbo(arista.curva.TangenteEnParametro(cercano.t));
    mejor = PosicionRail{&arista, cercano.t, geometria::Separacion(sentido, rumbo) <= mates::DeGrados(90)};
  }
  return mejor;
}

void GrafoRailes::Serializa(FlujoMemoria& flujo) {
  std::vector<int32_t> ids = retiradas;
  SerializaCada(flujo, ids, [&flujo](int32_t& id) { flujo.Campo(id); });
  if (!flujo.Guarda())
    for (const int32_t id : ids) RetiraArista(id);
}
