#include "Mision/Intendencia/ListaBichosMision.h"

#include "Mision/Intendencia/LecturaReglas.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Mundo.h"

bool ListaBichosMision::Lee(const ElementoNotacion& definicion) {
  nombre = definicion.GetCadena("NOMBRE");
  const ElementoNotacion* tokens = definicion.GetHijo("BICHOS");
  for (const ElementoNotacion& token : Elementos(tokens)) bichos.emplace_back(token.ComoTexto());
  todosLosAlemanes = !tokens && IgualSinCaja(definicion.GetCadena("ESPECIAL"), "TODOS_LOS_ALEMANES");
  return !nombre.empty() && (tokens || todosLosAlemanes);
}

void ListaBichosMision::Inicia() {
  for (ReferenciaBicho& r : bichos) r.Busca("LISTAS_BICHOS");
  if (!todosLosAlemanes) return;
  for (Bicho* bicho : mundo->Bichos())
    if (EsSoldado(bicho->tipo) && bicho->GetBando() == Bando::Aleman) bichos.emplace_back(*bicho);
}

void ListaBichosMision::Resuelve() {
  for (ReferenciaBicho& r : bichos) r.Resuelve();
}

void ListaBichosMision::Serializa(FlujoMemoria& flujo) {
  bichos.resize(flujo.Cuenta(bichos.size(), sizeof(uint32_t)));
  for (ReferenciaBicho& r : bichos) r.Serializa(flujo);
}

int32_t ListaBichosMision::CuentaVivos(bool yCapaces) const {
  return static_cast<int32_t>(std::ranges::count_if(bichos, [=](const ReferenciaBicho& r) {
    const Bicho* b = r.Get();
    return b && !(b->estado & Bicho::kFueraDeJuego) &&
           !(yCapaces && ((b->estado & Bicho::kDesvalido) || EstaAmordazado(*b)));
  }));
}
