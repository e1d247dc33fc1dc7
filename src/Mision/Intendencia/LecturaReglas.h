// What the parts of the mission's rules share in reading their data and their saved records.
#pragma once

#include <algorithm>
#include <cstdint>
#include <initializer_list>
#include <ranges>
#include <string>
#include <string_view>

#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Informe.h"
#include "Base/utils/ListasNotacion.h"
#include "Mundo/Bicho/EventosMision.h"

inline std::string_view TextoEn(const ElementoNotacion& lista, int indice) {
  const ElementoNotacion* e = lista.GetHijoPorIndice(indice);
  return e ? e->ComoTexto() : std::string_view();
}

// Of a list such as ( x y z scenario ).
inline Vector3 PuntoAlPrincipio(const ElementoNotacion& lista) {
  if (lista.NumHijos() < 3) return {};
  const auto numero = [&lista](int i) { return lista.GetHijoPorIndice(i)->ComoReal(); };
  return {numero(0), numero(1), numero(2)};
}

inline EventoMision LeeEvento(const ElementoNotacion& e, std::string_view clave) {
  return EventoDe(e.GetCadena(clave));
}

// Warns of a word that is none of those that the key may have.
inline void AvisaDePalabra(const ElementoNotacion& e, std::string_view clave,
                           std::initializer_list<std::string_view> valen) {
  const std::string palabra = e.GetCadena(clave);
  AvisaSiFalta(std::ranges::find(valen, palabra) != valen.end(), clave, "word", palabra);
}

// The first row of that name in any letter case; -1 when there is none.
template <class Filas, class Nombre = std::identity>
int32_t IndiceSinCaja(const Filas& filas, std::string_view nombre, Nombre nombreDe = {}) {
  const auto fila = std::ranges::find_if(
      filas, [=](std::string_view n) { return IgualSinCaja(n, nombre); }, nombreDe);
  return fila == std::end(filas) ? -1 : static_cast<int32_t>(fila - std::begin(filas));
}

template <class Filas>
auto* FilaEn(Filas& filas, int32_t indice) {
  return static_cast<size_t>(indice) < filas.size() ? &filas[static_cast<size_t>(indice)] : nullptr;
}

// Rows that a load has read again from the mission: the saved game holds only what play changes of each. With
// crecen the mission may have gained some since, behind the others; they begin as it says.
template <class Filas>
void SerializaFilas(FlujoMemoria& flujo, Filas& filas, auto serializa, bool crecen = false) {
  const size_t guardadas = flujo.Cuenta(filas.size());
  if (crecen ? guardadas > filas.size() : guardadas != filas.size())
    return flujo.Falla("the mission's rules have changed since");
  for (auto& fila : filas | std::views::take(guardadas)) serializa(fila);
}
