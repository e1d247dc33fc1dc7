#include "Mundo/Caminos/MI_Mapa.h"

#include <algorithm>
#include <cfloat>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Mundo/Bicho/DatosValla.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

using Elemento = const ElementoNotacion&;
using Tipo = AristaInvasion::Tipo;

template <class T, class Clave, class Campo>
T* Ultimo(std::vector<T>& lista, const Clave& clave, Campo campo) {
  const auto cual = std::ranges::find(lista.rbegin(), lista.rend(), clave, campo);
  return cual == lista.rend() ? nullptr : &*cual;
}

bool Falla(const char* que, int32_t id, const char* motivo) {
  Informa(Gravedad::Error, "invasion map, %s %d: %s", que, id, motivo);
  return false;
}

bool LeeNodo(Elemento e, NodoInvasion& nodo) {
  nodo.id = e.GetEntero("ID", -1);
  nodo.token = e.GetCadena("TOKEN");
  nodo.lugar.punto = e.GetVector3("POS");
  if (const Escenario* escenario = mundo->BuscaEscenarioPorNombre(e.GetCadena("ESC", "EXTERIOR")))
    nodo.lugar.sector = escenario->GetSectorBajoPunto(nodo.lugar.punto);
  if (nodo.lugar.sector) nodo.lugar.punto = nodo.lugar.sector->EnSuelo(EnPlanta(nodo.lugar.punto));
  if (nodo.id == -1) return Falla("node", nodo.id, "ID is missing");
  return nodo.lugar.sector || Falla("node", nodo.id, "there is no ground under its POS");
}

// The first key that is there decides, even when it names nobody.
void LeeTipo(Elemento e, AristaInvasion& arista) {
  const auto nombra = [&](std::string_view clave, Tipo tipo) {
    const std::string token = e.GetCadena(clave);
    if (token.empty()) return false;
    mundo->AvisaSiFaltaBicho("MAPA_INVASION", token);
    arista.bicho = mundo->BuscaBichoPorToken(token);
    if (arista.bicho) arista.tipo = tipo;
    return true;
  };
  if (nombra("TRANSFER", Tipo::Transfer)) return;
  for (const auto sentido : {AristaInvasion::kIda, AristaInvasion::kVuelta})
    if (nombra(sentido == AristaInvasion::kIda ? "ALAMBRADA_IDA" : "ALAMBRADA_VUELTA", Tipo::Alambrada)) {
      arista.pasaAlambrada[sentido] = arista.bicho != nullptr;
      return;
    }
  if (const ElementoNotacion* nombres = e.GetHijo("POSICIONES")) {
    for (int i = 0; i < nombres->NumHijos(); ++i) {
      arista.posiciones.push_back(
          mundo->Geometria().posiciones.BuscaPosicion(nombres->GetHijoPorIndice(i)->ComoTexto()));
      if (arista.posiciones.back()) arista.tipo = Tipo::Posiciones;
    }
    return;
  }
  arista.ruta = e.GetNombre32("RUTA");
  if (!arista.ruta.Vacio()) arista.tipo = Tipo::Ruta;
}

}  // namespace

bool AristaInvasion::Usable(Sentido sentido) const {
  const DatosAlambrada* alambrada = bicho ? bicho->Datos<DatosAlambrada>() : nullptr;
  return abierta[sentido] && (!alambrada || alambrada->rota || pasaAlambrada[sentido]);
}

bool MI_Mapa::Lee(Elemento seccion) {
  const auto lee = [&seccion](std::string_view clave, auto& lista, auto leeUno) {
    const ElementoNotacion* elementos = seccion.GetHijo(clave);
    lista.assign(elementos ? static_cast<size_t>(elementos->NumHijos()) : 0, {});
    for (int i = 0; auto& uno : lista)
      if (!leeUno(*elementos->GetHijoPorIndice(i++), uno)) return false;
    return true;
  };
  return lee("NODOS", nodos, LeeNodo) &&
         lee("ARISTAS", aristas, [this](Elemento e, AristaInvasion& a) { return LeeArista(e, a); });
}

bool MI_Mapa::LeeArista(Elemento e, AristaInvasion& arista) {
  arista.id = e.GetEntero("ID", -1);
  arista.token = e.GetCadena("TOKEN");
  arista.nodoA = BuscaNodo(e.GetEntero("NODO_A", -1));
  arista.nodoB = BuscaNodo(e.GetEntero("NODO_B", -1));
  if (arista.id == -1) return Falla("edge", arista.id, "ID is missing");
  if (!arista.nodoA || !arista.nodoB) return Falla("edge", arista.id, "NODO_A or NODO_B names no node");
  if (arista.nodoA != arista.nodoB) {
    arista.nodoA->aristas.push_back(&arista);
    arista.nodoB->aristas.push_back(&arista);
    arista.abierta[AristaInvasion::kIda] = e.GetBool("IDA", true);
    arista.abierta[AristaInvasion::kVuelta] = e.GetBool("VUELTA", true);
  }
  LeeTipo(e, arista);
  return true;
}

// The kind is among them because the entity that decided it may be gone by now.
void MI_Mapa::Serializa(FlujoMemoria& flujo) {
  flujo.Etiqueta("MAPA");
  if (flujo.Cuenta(aristas.size()) != aristas.size()) return flujo.Falla("is not that of the mission");
  for (AristaInvasion& a : aristas) {
    flujo.Campos(a.recencia, a.tipo, a.pasaAlambrada[0], a.pasaAlambrada[1]);
    if (a.recencia < AristaInvasion::kCerrada || a.tipo < Tipo::Llana || a.tipo > Tipo::Ruta)
      return flujo.Falla("has a damaged edge");
  }
  flujo.Etiqueta("MAPA");
}

void MI_Mapa::EnvejeceAristas() {
  for (AristaInvasion& arista : aristas) arista.Envejece();
}

NodoInvasion* MI_Mapa::BuscaNodo(int32_t id) { return Ultimo(nodos, id, &NodoInvasion::id); }
NodoInvasion* MI_Mapa::BuscaNodo(std::string_view token) {
  return Ultimo(nodos, token, &NodoInvasion::token);
}
AristaInvasion* MI_Mapa::BuscaArista(int32_t id) { return Ultimo(aristas, id, &AristaInvasion::id); }
AristaInvasion* MI_Mapa::BuscaArista(std::string_view token) {
  return Ultimo(aristas, token, &AristaInvasion::token);
}

std::string_view MI_Mapa::TokenNodoMasCercano(const PosicionMundo& lugar) const {
  std::string_view token;
  float menor = FLT_MAX;
  for (const NodoInvasion& nodo : nodos) {
    if (nodo.token.empty() || !lugar.sector || nodo.lugar.sector->escenario != lugar.sector->escenario)
      continue;
    if (const float d = LongitudCuadrada(EnPlanta(nodo.lugar.punto - lugar.punto)); d < menor) {
      menor = d;
      token = nodo.token;
    }
  }
  return token;
}
