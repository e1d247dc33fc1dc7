// A set of entities that many walk while others join and leave: changes wait until all walks have ended.
#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

#include "Base/utils/FlujoMemoria.h"

// Keeps the order in which members joined; it is part of the simulation. Does not own them.
template <class T>
class ConjuntoDiferido {
 public:
  void Anade(T* t) { cambios.push_back({t, true}); }

  // Takes out a member. One that never got in leaves no trace, so it may be deleted at once.
  void Quita(T* t) {
    if (!cambios.empty()) std::erase_if(cambios, [t](const Cambio& c) { return c.quien == t && c.entra; });
    if (std::find(miembros.begin(), miembros.end(), t) != miembros.end()) cambios.push_back({t, false});
  }

  // Never during a walk.
  void Aplica() { Aplica(cambios.size()); }

  // Takes out a member that is about to be deleted, at once. Never during a walk.
  void Olvida(T* t) {
    std::erase(miembros, t);
    if (!cambios.empty()) std::erase_if(cambios, [t](const Cambio& c) { return c.quien == t; });
  }

  // In saved games the changes that wait stay what they are. mueve(T*&) saves or loads one reference; one
  // that can't be found any more is left out.
  template <class Mueve>
  void Serializa(FlujoMemoria& flujo, Mueve mueve) {
    miembros.resize(flujo.Cuenta(miembros.size(), sizeof(uint32_t)));
    for (T*& t : miembros) mueve(t);
    cambios.resize(flujo.Cuenta(cambios.size(), sizeof(uint32_t) + 1));
    for (Cambio& c : cambios) {
      mueve(c.quien);
      flujo.Campo(c.entra);
    }
    if (flujo.Guarda()) return;
    std::erase(miembros, nullptr);
    std::erase_if(cambios, [](const Cambio& c) { return !c.quien; });
  }
  // As Serializa, for the set that owns its members: whoever made them again has added them in the order of
  // Todos, so all that has to be known is how many of them are in.
  void SerializaPendientes(FlujoMemoria& flujo) {
    uint32_t dentro = static_cast<uint32_t>(miembros.size());
    flujo.Campo(dentro);
    if (!flujo.Guarda()) Aplica(std::min<size_t>(dentro, cambios.size()));
  }

  // The members, and behind them those who are about to join.
  std::vector<T*> Todos() const {
    std::vector<T*> todos = miembros;
    for (const Cambio& c : cambios)
      if (c.entra) todos.push_back(c.quien);
    return todos;
  }

  size_t size() const { return miembros.size(); }
  auto begin() const { return miembros.begin(); }
  auto end() const { return miembros.end(); }

 private:
  struct Cambio {
    T* quien;
    bool entra;
  };

  void Aplica(size_t cuantos) {
    const auto fin = cambios.begin() + static_cast<std::ptrdiff_t>(cuantos);
    for (auto c = cambios.begin(); c != fin; ++c)
      if (c->entra)
        miembros.push_back(c->quien);
      else
        std::erase(miembros, c->quien);
    cambios.erase(cambios.begin(), fin);
  }

  std::vector<T*> miembros;
  std::vector<Cambio> cambios;
};
