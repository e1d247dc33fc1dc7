#include "Cosas/Armas/ArmasMundo.h"

#include <utility>

#include "Base/utils/FlujoMemoria.h"
#include "Cosas/Destruccion/Destrucciones.h"

namespace {

// Whatever they hit may fire or blow up in turn; that goes behind the others, and acts from the next tick on.
template <class T>
void Actualiza(std::vector<T>& lista) {
  std::vector<T> siguen;
  for (T& uno : std::exchange(lista, {}))
    if (uno.Actualiza()) siguen.push_back(uno);
  lista.insert(lista.begin(), siguen.begin(), siguen.end());
}

template <class T>
void SerializaLista(FlujoMemoria& flujo, std::string_view nombre, std::vector<T>& lista) {
  flujo.Elemento(nombre);
  lista.resize(flujo.Cuenta(lista.size(), 4));
  for (T& uno : lista) uno.Serializa(flujo);
}

}  // namespace

ArmasMundo::ArmasMundo() : destrucciones(std::make_unique<Destrucciones>()) {}
ArmasMundo::~ArmasMundo() = default;

void ArmasMundo::ActualizaDisparos() { Actualiza(proyectiles); }

void ArmasMundo::ActualizaExplosiones() {
  granadas.Actualiza();
  Actualiza(explosiones);
  destrucciones->Actualiza();
}

void ArmasMundo::AtropellaFarolas(Bicho& vehiculo) { destrucciones->AtropellaFarolas(vehiculo); }

void ArmasMundo::Serializa(FlujoMemoria& flujo) {
  SerializaLista(flujo, "shots", proyectiles);
  SerializaLista(flujo, "explosions", explosiones);
  granadas.Serializa(flujo);
  destrucciones->Serializa(flujo);
}
