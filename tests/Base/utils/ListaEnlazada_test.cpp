#include "Base/utils/ListaEnlazada.h"

#include <gtest/gtest.h>

#include <memory>
#include <vector>

#include "Base/utils/ListaCircular.h"

namespace {

std::vector<int> Contenido(ListaEnlazada<int>& lista) {
  std::vector<int> v;
  for (int n : Recorre(lista)) v.push_back(n);
  return v;
}

using Enteros = std::vector<int>;

}  // namespace

TEST(ListaEnlazada, KeepsOrderAndRefusesAppendsWhileWalked) {
  ListaEnlazada<int> lista;
  EXPECT_TRUE(lista.Anade(2));
  lista.AnadeAlPrincipio(1);
  lista.InsertaDetras(lista.Busca(2), 4);
  lista.InsertaDelante(lista.Busca(4), 3);
  EXPECT_EQ(Contenido(lista), (Enteros{1, 2, 3, 4}));
  {
    IteradorLista<int> it(lista);
    EXPECT_FALSE(lista.Anade(5));
    EXPECT_TRUE(lista.AnadeAlPrincipio(0));
  }
  EXPECT_TRUE(lista.Anade(5));
  EXPECT_EQ(Contenido(lista), (Enteros{0, 1, 2, 3, 4, 5}));
}

TEST(ListaEnlazada, AnyElementMayGoDuringAWalk) {
  ListaEnlazada<int> lista;
  for (int i = 0; i < 6; ++i) lista.Anade(i);
  Enteros vistos;
  for (int n : Recorre(lista)) {
    vistos.push_back(n);
    if (n == 1) lista.Quita(1);  // the one stood on
    if (n == 2) lista.Quita(3);  // the one to come
  }
  EXPECT_EQ(vistos, (Enteros{0, 1, 2, 4, 5}));

  IteradorLista<int> atras(lista, false);
  EXPECT_EQ(atras.Actual(), 5);
  EXPECT_TRUE(atras.BorraActual());
  EXPECT_EQ(atras.Actual(), 4);
  atras.Termina();
  EXPECT_EQ(Contenido(lista), (Enteros{0, 2, 4}));

  // Whoever is asked to go may have gone by himself.
  IteradorLista<int> it(lista);
  lista.Quita(0);
  EXPECT_TRUE(it.BorraActual());
  EXPECT_EQ(it.Actual(), 2);
  it.Avanza();
  EXPECT_EQ(it.Actual(), 4);

  lista.Vacia();
  EXPECT_TRUE(it.Acabado());
  EXPECT_TRUE(lista.Anade(7));
}

namespace {
struct Miembro {
  ListaEnlazada<std::unique_ptr<Miembro>>& lista;
  int& restaban;
  ~Miembro() { restaban = lista.Cuenta(); }
};
}  // namespace

TEST(ListaEnlazada, OwnsItsElementsWhoseEndMayLookAtIt) {
  int restaban = -1;
  ListaEnlazada<std::unique_ptr<Miembro>> lista;
  for (int i = 0; i < 5000; ++i) lista.Anade(std::make_unique<Miembro>(lista, restaban));
  EXPECT_EQ(lista.Cuenta(), 5000);
  lista.QuitaNodo(lista.Ultimo());
  EXPECT_EQ(restaban, 4999);
  lista.Vacia();
  EXPECT_EQ(restaban, 0);
}

namespace {
struct Cosa : Referible {
  virtual ~Cosa() = default;
  int valor = 7;
};
}  // namespace

TEST(Ref, IsClearedWhenItsTargetDies) {
  Ref<Cosa> a, c;
  {
    Cosa cosa, otra;
    a = &cosa;
    Ref<Cosa> b = a;
    c = &otra;
    c = b;
    EXPECT_EQ(c->valor, 7);
  }
  EXPECT_EQ(a.Get(), nullptr);
  EXPECT_EQ(c.Get(), nullptr);
}
