// A set of entities that many walk while others join and leave: changes wait until all walks have ended.
#pragma once

#include <algorithm>
#include <vector>

// Keeps the order in which members joined; it is part of the simulation. Does not own them.
template <class T>
class ConjuntoDiferido {
 public:
  void Anade(T* t) { cambios.push_back({t, true}); }

  // One that never got in leaves no trace, so it may be deleted at once.
  void Quita(T* t) {
    std::erase_if(cambios, [t](const Cambio& c) { return c.quien == t && c.entra; });
    if (EsMiembro(t)) cambios.push_back({t, false});
  }

  // Never during a walk.
  void Aplica() {
    for (const Cambio& c : cambios)
      if (c.entra)
        miembros.push_back(c.quien);
      else
        std::erase(miembros, c.quien);
    cambios.clear();
  }

  // Takes out one that is about to be deleted, at once. Never during a walk.
  void Olvida(T* t) {
    std::erase(miembros, t);
    std::erase_if(cambios, [t](const Cambio& c) { return c.quien == t; });
  }

  // Once the waiting changes are applied.
  bool Contiene(const T* t) const {
    const auto ultimo =
        std::find_if(cambios.rbegin(), cambios.rend(), [t](const Cambio& c) { return c.quien == t; });
    return ultimo != cambios.rend() ? ultimo->entra : EsMiembro(t);
  }

  // The first member, or else the first that is about to join, for which it holds.
  template <class Cumple>
  T* Busca(Cumple cumple) const {
    for (T* t : miembros)
      if (cumple(*t)) return t;
    for (const Cambio& c : cambios)
      if (c.entra && cumple(*c.quien)) return c.quien;
    return nullptr;
  }

  size_t size() const { return miembros.size(); }
  auto begin() const { return miembros.begin(); }
  auto end() const { return miembros.end(); }

 private:
  struct Cambio {
    T* quien;
    bool entra;
  };

  bool EsMiembro(const T* t) const {
    return std::find(miembros.begin(), miembros.end(), t) != miembros.end();
  }

  std::vector<T*> miembros;
  std::vector<Cambio> cambios;
};
