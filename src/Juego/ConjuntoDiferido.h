// A set of entities that many walk while others join and leave: changes wait until all walks have ended.
#pragma once

#include <algorithm>
#include <vector>

// Keeps the order in which members joined; it is part of the simulation. Does not own them.
template <class T>
class ConjuntoDiferido {
 public:
  void Anade(T* t) { cambios.push_back({t, true}); }
  void Quita(T* t) { cambios.push_back({t, false}); }

  // Joins and leaves, in the order in which they were asked for. Never during a walk.
  void Aplica() {
    for (const Cambio& cambio : cambios)
      if (cambio.entra)
        miembros.push_back(cambio.quien);
      else if (const auto it = std::find(miembros.begin(), miembros.end(), cambio.quien);
               it != miembros.end())
        miembros.erase(it);
    cambios.clear();
  }

  // At once, waiting changes included: for members that are about to be deleted. Never during a walk.
  void Olvida(T* t) {
    std::erase(miembros, t);
    std::erase_if(cambios, [t](const Cambio& cambio) { return cambio.quien == t; });
  }

  // What it will be once the waiting changes are applied.
  bool Contiene(const T* t) const {
    bool dentro = std::find(miembros.begin(), miembros.end(), t) != miembros.end();
    for (const Cambio& cambio : cambios)
      if (cambio.quien == t) dentro = cambio.entra;
    return dentro;
  }

  // Finds a member, or one that is about to join.
  template <class Cumple>
  T* Busca(Cumple cumple) const {
    for (T* t : miembros)
      if (cumple(*t)) return t;
    for (const Cambio& cambio : cambios)
      if (cambio.entra && cumple(*cambio.quien)) return cambio.quien;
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
  std::vector<T*> miembros;
  std::vector<Cambio> cambios;
};
