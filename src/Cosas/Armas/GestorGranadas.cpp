#include "Cosas/Armas/GestorGranadas.h"

#include <utility>

#include "Base/utils/FlujoMemoria.h"
#include "Cosas/Armas/Explosion.h"
#include "Mundo/Bicho/Referencias.h"

void GestorGranadas::Actualiza() {
  for (GranadaPendiente& granada : std::exchange(pendientes, {}))
    if (granada.ticks > 1)
      Anade(granada.lugar, granada.ticks - 1, granada.origen);
    else
      Estalla(granada.lugar, TipoExplosion::Granada, EfectoExplosion::Granada, TipoSonido::EXB1,
              granada.origen);
}

void GestorGranadas::Serializa(FlujoMemoria& flujo) {
  pendientes.resize(flujo.Cuenta(pendientes.size(), 4));
  for (GranadaPendiente& granada : pendientes) {
    ::Serializa(flujo, granada.lugar);
    flujo.Campo(granada.ticks);
    SerializaRef(flujo, granada.origen);
  }
}
