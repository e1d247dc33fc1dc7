#include "Mundo/Caminos/SeguidorMapaInvasion.h"

#include <algorithm>

#include "Base/utils/SerializaIndice.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DatosValla.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Caminos/PuntoRuta.h"
#include "Mundo/Geometria/PosicionNombrada.h"
#include "Mundo/Mundo.h"

namespace {

using Sentido = AristaInvasion::Sentido;

MI_Mapa& Mapa() { return mundo->Caminos().mapaInvasion; }

Sentido SentidoDe(bool deVuelta) { return deVuelta ? Sentido::kVuelta : Sentido::kIda; }

// A passage is named by its door on the side where the edge begins; the way back begins at the other one.
Bicho* PasoDe(const AristaInvasion& arista, Sentido sentido) {
  Bicho* pareja = sentido == Sentido::kVuelta ? OtroLado(arista.bicho) : nullptr;
  return pareja ? pareja : arista.bicho.Get();
}

bool SePuedePasar(const AristaInvasion& arista, Sentido sentido) {
  if (!arista.Usable(sentido)) return false;
  if (arista.tipo == AristaInvasion::Tipo::Posiciones) return PosicionLibre(arista.posiciones);
  const auto* alambre = arista.bicho ? arista.bicho->Datos<DatosAlambrada>() : nullptr;
  return !alambre || !alambre->marca || PosicionLibre(alambre->posicionesEspera);
}

}  // namespace

PosicionNombrada* PosicionLibre(std::span<PosicionNombrada* const> posiciones) {
  const auto libre =
      std::ranges::find_if(posiciones, [](const PosicionNombrada* p) { return p && !p->Ocupante(); });
  return libre == posiciones.end() ? nullptr : *libre;
}

void PasoInvasion::Serializa(FlujoMemoria& flujo) {
  SerializaIndice(flujo, tipo, Tipo::Ruta, "a step of the invasion map");
  ::Serializa(flujo, lugar);
  SerializaRef(flujo, bicho);
  SerializaRef(flujo, posicion);
  flujo.Nombre(ruta);
}

AristaInvasion* SeguidorMapaInvasion::Tramo::Arista() const {
  const std::span<AristaInvasion> aristas = Mapa().Aristas();
  const auto i = static_cast<size_t>(indice);
  return i < aristas.size() ? &aristas[i] : nullptr;
}

SeguidorMapaInvasion::Tramo SeguidorMapaInvasion::Saliendo(const AristaInvasion& arista,
                                                           const NodoInvasion& nodo) {
  return {static_cast<int32_t>(&arista - Mapa().Aristas().data()),
          arista.Direccion(nodo) == Sentido::kVuelta};
}

bool SeguidorMapaInvasion::Inicia(std::string_view token) {
  actual = propuesto = {};
  const NodoInvasion* nodo = Mapa().BuscaNodo(token);
  if (!nodo && !Mapa().Nodos().empty()) nodo = &Mapa().Nodos().front();
  if (!nodo || nodo->aristas.empty()) return false;
  actual = Saliendo(*nodo->aristas.front(), *nodo);
  actual.deVuelta = !actual.deVuelta;
  return true;
}

PasoInvasion SeguidorMapaInvasion::Siguiente() {
  AristaInvasion* llegada = actual.Arista();
  if (!llegada) return {};
  const NodoInvasion& nodo = llegada->NodoOpuesto(SentidoDe(actual.deVuelta));
  const AristaInvasion* anterior = propuesto.Arista();

  AristaInvasion* mejor = nullptr;
  for (AristaInvasion* arista : nodo.aristas) {
    arista->Envejece();
    if (arista->Cerrada() || (anterior && (arista == llegada || arista == anterior))) continue;
    if ((!mejor || arista->recencia < mejor->recencia) && SePuedePasar(*arista, arista->Direccion(nodo)))
      mejor = arista;
  }

  const Sentido vuelta = llegada->Direccion(nodo);
  if (!mejor && SePuedePasar(*llegada, vuelta)) mejor = llegada;
  if (!mejor) {
    // At the end of a one-way edge he chooses again from its start.
    propuesto = llegada->Usable(vuelta) ? Tramo{} : Saliendo(*llegada, nodo);
    return {};
  }
  mejor->Tomada();
  propuesto = Saliendo(*mejor, nodo);
  return {.tipo = static_cast<PasoInvasion::Tipo>(static_cast<int32_t>(mejor->tipo) + 1),
          .lugar = mejor->NodoOpuesto(mejor->Direccion(nodo)).lugar,
          .bicho = PasoDe(*mejor, mejor->Direccion(nodo)),
          .posicion = PosicionLibre(mejor->posiciones),
          .ruta = mejor->ruta};
}

void SeguidorMapaInvasion::Avanza() {
  if (propuesto.Arista()) actual = propuesto;
}

PasoInvasion SeguidorMapaInvasion::SiguienteYAvanza() {
  PasoInvasion paso = Siguiente();
  Avanza();
  return paso;
}

void SeguidorMapaInvasion::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(actual.indice, actual.deVuelta, propuesto.indice, propuesto.deVuelta);
}
