// Saves and loads parts that may be absent, and parts of which there may be any number.
#pragma once

#include <memory>

#include "Base/utils/FlujoMemoria.h"

template <class T>
void SerializaPresente(FlujoMemoria& flujo, std::unique_ptr<T>& parte) {
  bool hay = parte != nullptr;
  flujo.Campo(hay);
  if (!flujo.Guarda()) parte = hay ? std::make_unique<T>() : nullptr;
  if (parte) parte->Serializa(flujo);
}

// Their count, then each as that says, or by its own Serializa. Each takes four bytes or more.
template <class Lista, class Uno>
void SerializaCada(FlujoMemoria& flujo, Lista& lista, Uno serializa) {
  const uint32_t cuantos = flujo.Cuenta(lista.size(), 4);
  if (flujo.Guarda()) {
    for (auto& parte : lista) serializa(parte);
    return;
  }
  lista.clear();
  while (lista.size() < cuantos && !flujo.Fallo()) serializa(lista.emplace_back());
}

template <class Lista>
void SerializaCada(FlujoMemoria& flujo, Lista& lista) {
  SerializaCada(flujo, lista, [&flujo](auto& parte) { parte.Serializa(flujo); });
}
