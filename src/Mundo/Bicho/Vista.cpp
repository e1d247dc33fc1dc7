#include "Mundo/Bicho/Vista.h"

#include <algorithm>

#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Geometria/LineasVision.h"

namespace {

bool EstaEn(std::span<const Avistamiento> lista, const Bicho& bicho) {
  return std::ranges::any_of(lista, [&](const Avistamiento& visto) { return visto.bicho == &bicho; });
}

}  // namespace

bool Vista::LeerDefinicion(const ElementoNotacion&, Bicho& bicho) {
  dueno = &bicho;
  SetActiva(true);
  return true;
}

void Vista::SetActiva(bool si) {
  activa |= si;
  apagadoPendiente = !si;
}

void Vista::Apaga() {
  activa = apagadoPendiente = false;
  bichosVistos.clear();
  dummiesVistos.clear();
}

OrigenVision Vista::GetOrigenVision() const {
  if (const Transfer* ventana = VentanaDe(*dueno)) return {ventana->lugar, ventana->angulo};
  return {PuntoVisionBichoConSector(*dueno, alturaOjos), dueno->GetAngulo(), dueno};
}

bool Vista::TieneVisto(const Bicho& bicho) const { return EstaEn(bichosVistos, bicho); }
bool Vista::TieneVisto(const DummyBicho& dummy) const { return EstaEn(dummiesVistos, dummy.GetBicho()); }

void Vista::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(activa, apagadoPendiente, veCamuflados, ampliaVistos, enAlerta, conSospecha, alturaOjos,
               categorias);
  for (auto* lista : {&bichosVistos, &dummiesVistos}) {
    lista->resize(flujo.Cuenta(lista->size(), sizeof(Vector3)));
    for (Avistamiento& visto : *lista) {
      SerializaRef(flujo, visto.bicho);
      flujo.Campos(visto.cerca, visto.ticksRestantes);
      ::Serializa(flujo, visto.lugar);
    }
  }
}
