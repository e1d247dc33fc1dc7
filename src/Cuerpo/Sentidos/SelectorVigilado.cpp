#include "Cuerpo/Sentidos/SelectorVigilado.h"

#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"

void SelectorVigilado::Elige(Bicho& bicho, int32_t conPrioridad) {
  elegido = &bicho;
  prioridad = conPrioridad;
  mostrado = true;
}

void SelectorVigilado::EligeSiPrioridad(Bicho& bicho, int32_t conPrioridad) {
  if (!elegido || !elegido->GetVistaActiva() || prioridad < conPrioridad) Elige(bicho, conPrioridad);
}

void SelectorVigilado::Serializa(FlujoMemoria& flujo) {
  SerializaRef(flujo, elegido);
  flujo.Campos(prioridad, mostrado);
}
