#include "Mundo/Caminos/CaminoPathTool.h"

#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/Medidas.h"

void CaminoPathTool::Vacia() {
  elementos.clear();
  fin = {};
}

float CaminoPathTool::Longitud() const {
  float longitud = 0;
  for (size_t i = 0; i < elementos.size(); ++i)
    if (elementos[i].paso.tipo != TipoPaso::Transfer) longitud += Distancia(elementos[i].punto, PuntoTras(i));
  return longitud;
}

void CaminoPathTool::Serializa(FlujoMemoria& flujo) {
  constexpr size_t kBytes = 60;
  ::Serializa(flujo, fin);
  elementos.resize(flujo.Cuenta(elementos.size(), kBytes));
  for (ElementoCamino& e : elementos) {
    SerializaRef(flujo, e.paso.sector);
    SerializaRef(flujo, e.borde);
    flujo.Campos(e.paso.tipo, e.paso.objeto, e.punto, e.pieza, e.cambio, e.puntoCambio);
    const bool conocido = e.paso.tipo >= TipoPaso::Sector && e.paso.tipo <= TipoPaso::Bajada &&
                          e.cambio >= CambioPostura::Ninguno && e.cambio <= CambioPostura::SeAgacha;
    // A passage is entered from the element before it.
    const bool sinEntrada = &e == elementos.data() && !e.paso.EsSuelo();
    if (!conocido || sinEntrada || !e.paso.sector || (e.borde && !e.borde->vecino))
      return flujo.Falla("its path is damaged");
  }
}
