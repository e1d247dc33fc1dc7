// References that clear themselves when their target dies: a ring of reference nodes whose head the target
// holds.
#pragma once

#include <type_traits>

// A node of a ring. The head lives in the target (see Referible); every other node belongs to one Ref.
class ListaCircular {
 public:
  ListaCircular() : anterior(this), siguiente(this) {}
  ListaCircular(const ListaCircular&) = delete;
  ListaCircular& operator=(const ListaCircular&) = delete;

 protected:
  friend class Referible;

// gcc sees a local Ref join the ring, and not that its destructor takes it out again.
#pragma GCC diagnostic push
#ifndef __clang__
#pragma GCC diagnostic ignored "-Wdangling-pointer"
#endif
  void Enlaza(void* nuevo, ListaCircular& vecino) {  // the head, or any node of its ring
    Desengancha();
    objetivo = nuevo;
    anterior = vecino.anterior;
    siguiente = &vecino;
    anterior->siguiente = this;
    vecino.anterior = this;
  }
#pragma GCC diagnostic pop
  void Desengancha() {
    siguiente->anterior = anterior;
    anterior->siguiente = siguiente;
    anterior = siguiente = this;
    objetivo = nullptr;
  }

  void* objetivo = nullptr;

 private:
  ListaCircular* anterior;
  ListaCircular* siguiente;
};

// Base of everything that a Ref can point at. Its end, or SueltaTodos, clears every Ref to it.
class Referible {
 public:
  Referible() = default;
  Referible(const Referible&) = delete;
  Referible& operator=(const Referible&) = delete;

  void SueltaTodos() {
    while (cabeza.anterior != &cabeza) cabeza.anterior->Desengancha();
  }

 protected:
  ~Referible() { SueltaTodos(); }

 private:
  template <class T>
  friend class Ref;
  ListaCircular cabeza;
};

// A pointer to an object that may die first; it is null from then on. T derives from Referible.
template <class T>
class Ref : private ListaCircular {
 public:
  Ref() = default;
  Ref(T* t) { *this = t; }
  Ref(const Ref& otra) : ListaCircular() { *this = otra; }
  Ref& operator=(const Ref& otra) {  // joins its ring, and so needs to know nothing of T
    if (&otra == this) return *this;
    if (otra.objetivo)
      Enlaza(otra.objetivo, const_cast<Ref&>(otra));
    else
      Desengancha();
    return *this;
  }
  Ref& operator=(T* t) {
    if (t)
      Enlaza(const_cast<std::remove_const_t<T>*>(t),
             static_cast<Referible&>(const_cast<std::remove_const_t<T>&>(*t)).cabeza);
    else
      Desengancha();
    return *this;
  }
  ~Ref() { Desengancha(); }

  T* Get() const { return static_cast<T*>(objetivo); }
  operator T*() const { return Get(); }
  T* operator->() const { return Get(); }
  T& operator*() const { return *Get(); }
};
