// A creature that someone watches, and where it was last known to be. The place outlives the creature.
#pragma once

#include <vector>

#include "Base/utils/ListaCircular.h"
#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;
class DummyBicho;
class FlujoMemoria;
struct Avistamiento;

class ReferenciaPosicionBicho {
 public:
  ReferenciaPosicionBicho() = default;
  ReferenciaPosicionBicho(const ReferenciaPosicionBicho& otra) { *this = otra; }
  // Copies another reference. When its creature has died nothing is copied, not even the place.
  ReferenciaPosicionBicho& operator=(const ReferenciaPosicionBicho& otra);

  void SetBicho(Bicho* b);
  void SetBicho(Bicho* b, const PosicionMundo& donde);
  void SetContenedor(const DummyBicho* dummy);  // the creature is seen through this double
  void SetDesdeAvistamiento(const Avistamiento& visto);
  void SetDesdeAvistamientoDummy(const Avistamiento& visto);
  void Vacia();
  void ActualizaPosicion();  // to where the creature is now

  Bicho* GetBicho() const { return bicho; }
  DummyBicho* GetContenedor() const;  // null when the creature itself is seen
  // The place of the creature, or of its double.
  const PosicionMundo& GetPosicion() const { return posicion; }
  const PosicionMundo& GetPosicionDueno() const { return porDummy ? posicionDueno : posicion; }
  int IndiceEscenario() const;  // of the place; -1 without a creature

  // Equal when both mean the same creature, seen the same way, or none.
  bool operator==(const ReferenciaPosicionBicho& otra) const {
    return GetBicho() == otra.GetBicho() && (!bicho || porDummy == otra.porDummy);
  }

  void Serializa(FlujoMemoria& flujo);

  bool marca = false;  // the mark of the sighting that this comes from

 private:
  Ref<Bicho> bicho;
  bool porDummy = false;
  PosicionMundo posicion, posicionDueno;
};

using ListaReferencias = std::vector<ReferenciaPosicionBicho>;

// Exchanges each pair for which cambia(earlier, later) holds, from the front on.
template <class Cambia>
void Ordena(ListaReferencias& lista, Cambia cambia) {
  for (size_t i = 0; i < lista.size(); ++i)
    for (size_t j = i + 1; j < lista.size(); ++j)
      if (cambia(lista[i], lista[j])) std::swap(lista[i], lista[j]);
}
