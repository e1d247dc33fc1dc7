#include "Mundo/Bicho/ReferenciaPosicionBicho.h"

#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Vista.h"
#include "Mundo/Suelo/Escenario.h"

ReferenciaPosicionBicho& ReferenciaPosicionBicho::operator=(const ReferenciaPosicionBicho& otra) {
  if (this == &otra) return *this;
  SetBicho(otra.bicho, otra.posicion);
  if (!bicho) return *this;
  porDummy = otra.porDummy;
  posicionDueno = otra.posicionDueno;
  marca = otra.marca;
  return *this;
}

void ReferenciaPosicionBicho::SetBicho(Bicho* b) {
  if (b)
    SetBicho(b, b->GetLugar());
  else
    Vacia();
}

void ReferenciaPosicionBicho::SetBicho(Bicho* b, const PosicionMundo& donde) {
  bicho = b;
  posicion = b ? donde : PosicionMundo();
  posicionDueno = {};
  marca = porDummy = false;
}

void ReferenciaPosicionBicho::SetContenedor(const DummyBicho* dummy) {
  SetBicho(dummy ? &dummy->GetBicho() : nullptr);
  porDummy = dummy != nullptr;
  ActualizaPosicion();
}

void ReferenciaPosicionBicho::SetDesdeAvistamiento(const Avistamiento& visto) {
  SetBicho(visto.bicho, visto.lugar);
  marca = bicho && visto.cerca;
}

void ReferenciaPosicionBicho::SetDesdeAvistamientoDummy(const Avistamiento& visto) {
  SetDesdeAvistamiento(visto);
  if (!bicho) return;
  porDummy = true;
  posicionDueno = bicho->GetLugar();
}

DummyBicho* ReferenciaPosicionBicho::GetContenedor() const {
  return bicho && porDummy ? bicho->dummy.get() : nullptr;
}

void ReferenciaPosicionBicho::Vacia() { SetBicho(nullptr, {}); }

void ReferenciaPosicionBicho::ActualizaPosicion() {
  if (const DummyBicho* dummy = GetContenedor()) {
    posicion = dummy->GetLugar();
    posicionDueno = bicho->GetLugar();
  } else if (bicho) {
    posicion = bicho->GetLugar();
  }
}

int ReferenciaPosicionBicho::IndiceEscenario() const {
  return bicho && posicion.sector ? posicion.sector->escenario->indice : -1;
}

void ReferenciaPosicionBicho::Serializa(FlujoMemoria& flujo) {
  SerializaRef(flujo, bicho);
  ::Serializa(flujo, posicion);
  flujo.Campos(marca, porDummy);
  if (porDummy) ::Serializa(flujo, posicionDueno);
}
