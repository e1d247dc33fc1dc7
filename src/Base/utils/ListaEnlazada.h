// A list for members that come and go while somebody walks it, and the iterator that does so safely. Where
// nothing changes during the walk, a vector does.
#pragma once

#include <cstddef>
#include <new>
#include <utility>

#include "Base/utils/PoolNodos.h"

template <class T>
class IteradorLista;

// Order is order of insertion and part of the simulation. While an iterator is registered Anade refuses, so a
// walk never meets an element that was appended behind its back; removing any element is always allowed.
template <class T>
class ListaEnlazada {
  struct Enlace {
    Enlace* anterior;
    Enlace* siguiente;
  };

 public:
  struct Nodo : Enlace {
    explicit Nodo(T d) : dato(std::move(d)) {}
    T dato;
  };

  ListaEnlazada() : cabecera{&cabecera, &cabecera} {}
  ListaEnlazada(const ListaEnlazada&) = delete;
  ListaEnlazada& operator=(const ListaEnlazada&) = delete;
  ~ListaEnlazada() { Vacia(); }

  bool Anade(T dato) { return !iteradores && Inserta(&cabecera, std::move(dato)); }
  bool AnadeAlPrincipio(T dato) { return Inserta(cabecera.siguiente, std::move(dato)); }
  bool InsertaDetras(Nodo* nodo, T dato) { return Inserta(nodo->siguiente, std::move(dato)); }
  bool InsertaDelante(Nodo* nodo, T dato) { return Inserta(nodo, std::move(dato)); }

  bool QuitaNodo(Nodo* nodo) {
    if (!nodo) return false;
    for (auto* it = iteradores; it; it = it->siguienteVivo) it->NodoQuitado(nodo);
    nodo->anterior->siguiente = nodo->siguiente;
    nodo->siguiente->anterior = nodo->anterior;
    --cuenta;
    nodo->~Nodo();  // last: an element's end may come back to this list
    PoolDe<sizeof(Nodo)>().Devuelve(nodo);
    return true;
  }
  bool Quita(const T& dato) { return QuitaNodo(Busca(dato)); }
  bool SacaPrimero(T* salida = nullptr) {
    if (Vacio()) return false;
    if (salida) *salida = std::move(Primero()->dato);
    return QuitaNodo(Primero());
  }
  // Ends every walk as well, so that the list takes new elements at once.
  void Vacia() {
    for (; iteradores; iteradores = iteradores->siguienteVivo) {
      iteradores->lista = nullptr;
      iteradores->actual = nullptr;
    }
    while (SacaPrimero()) {
    }
  }

  // The first node that holds the value, or null.
  Nodo* Busca(const T& dato) const {
    for (Nodo* n = Primero(); n; n = Siguiente(n))
      if (n->dato == dato) return n;
    return nullptr;
  }
  bool Contiene(const T& dato) const { return Busca(dato) != nullptr; }

  int Cuenta() const { return cuenta; }
  bool Vacio() const { return cuenta == 0; }

  Nodo* Primero() const { return ComoNodo(cabecera.siguiente); }
  Nodo* Ultimo() const { return ComoNodo(cabecera.anterior); }
  Nodo* Siguiente(const Nodo* n) const { return ComoNodo(n->siguiente); }
  Nodo* Anterior(const Nodo* n) const { return ComoNodo(n->anterior); }

 private:
  friend class IteradorLista<T>;

  Nodo* ComoNodo(Enlace* e) const { return e == &cabecera ? nullptr : static_cast<Nodo*>(e); }

  bool Inserta(Enlace* delante, T dato) {
    static_assert(alignof(Nodo) <= alignof(std::max_align_t));
    void* sitio = PoolDe<sizeof(Nodo)>().Toma();
    if (!sitio) return false;
    Nodo* nodo = new (sitio) Nodo(std::move(dato));
    nodo->anterior = delante->anterior;
    nodo->siguiente = delante;
    delante->anterior->siguiente = nodo;
    delante->anterior = nodo;
    ++cuenta;
    return true;
  }

  Enlace cabecera;  // its own sentinel
  int cuenta = 0;
  IteradorLista<T>* iteradores = nullptr;
};

// Registered on its list from Comienza to Termina or its own end. When the element it stands on is removed,
// by BorraActual or by anyone else, it stands on the element that followed, and the next Avanza does not skip
// that.
template <class T>
class IteradorLista {
 public:
  using Nodo = typename ListaEnlazada<T>::Nodo;

  IteradorLista() = default;
  explicit IteradorLista(ListaEnlazada<T>& l, bool adelante = true) { Comienza(l, adelante); }
  IteradorLista(const IteradorLista&) = delete;
  IteradorLista& operator=(const IteradorLista&) = delete;
  ~IteradorLista() { Termina(); }

  void Comienza(ListaEnlazada<T>& l, bool adelante = true) {
    Termina();
    lista = &l;
    atras = !adelante;
    quitado = false;
    actual = adelante ? l.Primero() : l.Ultimo();
    siguienteVivo = l.iteradores;
    Inscribe(l);
  }

  bool Acabado() const { return !actual; }
  T& Actual() const { return actual->dato; }

  void Avanza() {
    if (!std::exchange(quitado, false) && actual) actual = Paso(actual);
  }

  // Removes the element under the iterator, which then stands on the following one: no Avanza for that step.
  // An element that someone else removed meanwhile is gone already; the one that followed it stays.
  bool BorraActual() {
    if (!actual || !lista) return false;
    if (!quitado) lista->QuitaNodo(actual);
    quitado = false;
    return true;
  }

  void Termina() {
    if (!lista) return;
    IteradorLista** sitio = &lista->iteradores;
    while (*sitio != this) sitio = &(*sitio)->siguienteVivo;
    *sitio = siguienteVivo;
    lista = nullptr;
  }

 private:
  friend class ListaEnlazada<T>;

  // GCC 12 doesn't see that the destructor takes the iterator off the list again.
#pragma GCC diagnostic push
#if defined(__GNUC__) && !defined(__clang__)
#pragma GCC diagnostic ignored "-Wdangling-pointer"
#endif
  void Inscribe(ListaEnlazada<T>& l) { l.iteradores = this; }
#pragma GCC diagnostic pop

  Nodo* Paso(Nodo* n) const { return atras ? lista->Anterior(n) : lista->Siguiente(n); }
  void NodoQuitado(Nodo* n) {
    if (n != actual) return;
    actual = Paso(n);
    quitado = true;
  }

  ListaEnlazada<T>* lista = nullptr;
  Nodo* actual = nullptr;
  IteradorLista* siguienteVivo = nullptr;
  bool atras = false;
  bool quitado = false;  // the element stood on was removed by someone else: already on the next one
};

// for (Bicho* bicho : Recorre(lista)) ... with a registered iterator; the body may remove any element.
template <class T>
class Recorre {
 public:
  explicit Recorre(ListaEnlazada<T>& l) : it(l) {}
  struct Fin {};
  struct Paso {
    IteradorLista<T>& it;
    T& operator*() const { return it.Actual(); }
    void operator++() const { it.Avanza(); }
    bool operator!=(Fin) const { return !it.Acabado(); }
  };
  Paso begin() { return {it}; }
  Fin end() const { return {}; }

 private:
  IteradorLista<T> it;
};
