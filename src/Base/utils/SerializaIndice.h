// Saves and loads a value that goes on to choose a table's row, so that a damaged file can't choose one
// outside.
#pragma once

#include <string>
#include <string_view>
#include <type_traits>

#include "Base/utils/FlujoMemoria.h"

// A number or an enumerator from 0 to ultimo. Any other fails the stream, which names it by que ("a
// posture"), and becomes 0.
template <class T>
void SerializaIndice(FlujoMemoria& flujo, T& valor, std::type_identity_t<T> ultimo, std::string_view que) {
  flujo.Campo(valor);
  if (valor >= T{} && valor <= ultimo) return;
  flujo.Falla(std::string(que) + " that there isn't");
  if (!flujo.Guarda()) valor = T{};
}
