#include "Cosas/Decorado/RutaFoco.h"

#include <algorithm>
#include <map>
#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/SerializaIndice.h"
#include "Mundo/Caminos/CurvaHermite.h"

bool RutaFoco::Lee(const ElementoNotacion& definicion) {
  struct Arista {
    int32_t id, desde, hasta;
    Tramo tramo;
  };
  *this = {};
  const ElementoNotacion& claves = *definicion.GetHijo("KEYS");
  const ElementoNotacion *nodos = claves.GetHijo("NODOS"), *lista = claves.GetHijo("ARISTAS");
  const int32_t ticksFrenada = definicion.GetEntero("NUM_TICKS_FRENADA");
  if (!nodos || !lista || ticksFrenada <= 0) return true;
  pingPong = definicion.GetBool("PINGPONG", true);
  velocidadMax = definicion.GetReal("VELOCIDAD");

  std::map<int32_t, Punto2> puntos;
  for (int i = 0; i < nodos->NumHijos(); ++i)
    puntos.emplace(nodos->GetHijoPorIndice(i)->GetEntero("ID"),
                   EnPlanta(nodos->GetHijoPorIndice(i)->GetVector3("POS")));
  std::vector<Arista> aristas;
  for (int i = 0; i < lista->NumHijos(); ++i) {
    const ElementoNotacion& e = *lista->GetHijoPorIndice(i);
    const int32_t desde = e.GetEntero("NODO0"), hasta = e.GetEntero("NODO1");
    if (!puntos.contains(desde) || !puntos.contains(hasta)) return false;
    aristas.push_back({e.GetEntero("ID"),
                       desde,
                       hasta,
                       {puntos[desde], puntos[hasta], e.GetPunto2("R1"), e.GetPunto2("R4")}});
  }

  int32_t nodo = 0;
  const auto laToca = [&](const Arista& a) { return a.desde == nodo || a.hasta == nodo; };
  bool hayExtremo = false;
  for (int i = 0; i < nodos->NumHijos() && !hayExtremo; ++i) {
    nodo = nodos->GetHijoPorIndice(i)->GetEntero("ID");
    hayExtremo = std::ranges::count_if(aristas, laToca) == 1;
  }
  if (!hayExtremo) return true;

  for (auto a = std::ranges::find_if(aristas, laToca); a != aristas.end();
       a = std::ranges::find_if(aristas, laToca)) {
    const bool derecha = a->desde == nodo;
    if (a->id == claves.GetEntero("ARISTA_INICIAL", -1)) {
      const bool comoEstaEscrita = claves.GetBool("SENTIDO_INICIAL_DEFECTO", true);
      const float inicial = std::clamp(claves.GetReal("LAMBDA_INICIAL", 0.5f), 0.0f, 1.0f);
      tramo = static_cast<int32_t>(tramos.size());
      haciaDelante = comoEstaEscrita == derecha;
      lambda = comoEstaEscrita ? inicial : 1 - inicial;
    }
    tramos.push_back(derecha ? a->tramo : a->tramo.Invertido());
    nodo = derecha ? a->hasta : a->desde;
    aristas.erase(a);
  }
  PonMarcas(ticksFrenada);
  return true;
}

CurvaHermite RutaFoco::Curva(int32_t cual, bool adelante) const {
  const Tramo& escrito = tramos[static_cast<size_t>(cual)];
  const Tramo t = adelante ? escrito : escrito.Invertido();
  CurvaHermite curva;
  curva.Define(t.inicio, t.fin, t.r1, t.r4);
  return curva;
}

RutaFoco::Marca RutaFoco::MarcaA(float distancia, bool desdeElPrincipio) const {
  constexpr float kPrecision = 0.001f;
  const int32_t paso = desdeElPrincipio ? 1 : -1;
  for (int32_t i = desdeElPrincipio ? 0 : static_cast<int32_t>(tramos.size()) - 1; Existe(i); i += paso) {
    const CurvaHermite curva = Curva(i, desdeElPrincipio);
    if (const float largo = curva.Longitud(kPrecision); largo <= distancia) {
      distancia -= largo;
      continue;
    }
    float t = curva.ParametroADistancia(distancia, kPrecision);
    if (t == 0) t = 0.5f;
    return {i, desdeElPrincipio ? t : 1 - t};
  }
  return {};
}

void RutaFoco::PonMarcas(int32_t ticksFrenada) {
  constexpr float kPrecision = 0.025f;
  float mitad = 0;
  for (int32_t i = 0; Existe(i); ++i) mitad += Curva(i, true).Longitud(kPrecision) / 2;
  const auto ticks = static_cast<float>(ticksFrenada);
  aceleracion = velocidadMax / ticks;
  float distancia = ticks * aceleracion * 0.5f * (ticks + 1);
  if (distancia >= mitad) distancia = mitad - 1;
  if (distancia <= 0) return;
  marcaIda = MarcaA(distancia, true);
  marcaVuelta = MarcaA(distancia, false);
}

Punto2 RutaFoco::Punto() const { return Curva(tramo, haciaDelante).PuntoEnParametro(lambda); }

void RutaFoco::CambiaDeTramo() {
  marcaIda.pasada = marcaVuelta.pasada = false;
  if (Existe(Siguiente())) {
    tramo = Siguiente();
    return;
  }
  marcha = Marcha::Acelera;
  lambda = 0;
  if (pingPong)
    haciaDelante = !haciaDelante;
  else
    tramo = haciaDelante ? 0 : static_cast<int32_t>(tramos.size()) - 1;
}

void RutaFoco::Avanza() {
  if (velocidad > 0) {
    const bool sigue = Existe(Siguiente());
    const CurvaHermite siguiente = sigue ? Curva(Siguiente(), haciaDelante) : CurvaHermite();
    const auto lugar =
        Curva(tramo, haciaDelante).AvanzaDistancia(lambda, velocidad, sigue ? &siguiente : nullptr);
    const bool acaba = lugar.enSiguiente || lugar.enTope || lugar.t == lambda;
    lambda = acaba && !lugar.enSiguiente ? 0 : lugar.t;
    if (acaba) CambiaDeTramo();
  }

  velocidad = std::max(marcha == Marcha::Constante ? velocidadMax
                       : marcha == Marcha::Acelera ? std::min(velocidad + aceleracion, velocidadMax)
                                                   : std::max(velocidad - aceleracion, aceleracion),
                       1.0f);
  for (Marca* marca : {&marcaIda, &marcaVuelta}) {
    const bool llega = haciaDelante ? lambda >= marca->parametro : 1 - lambda <= marca->parametro;
    if (marca->tramo == tramo && llega && !std::exchange(marca->pasada, true))
      marcha = marcha == Marcha::Acelera ? Marcha::Constante : Marcha::Frena;
  }
}

void RutaFoco::Serializa(FlujoMemoria& flujo) {
  tramos.resize(flujo.Cuenta(tramos.size(), 32));
  for (Tramo& t : tramos) flujo.Campos(t.inicio, t.fin, t.r1, t.r4);
  for (Marca* marca : {&marcaIda, &marcaVuelta}) flujo.Campos(marca->tramo, marca->parametro, marca->pasada);
  SerializaIndice(flujo, tramo, std::max(static_cast<int32_t>(tramos.size()) - 1, 0), "a stretch of a route");
  SerializaIndice(flujo, marcha, Marcha::Frena, "a pace of a searchlight");
  flujo.Campos(lambda, haciaDelante, pingPong, velocidad, velocidadMax, aceleracion);
}
