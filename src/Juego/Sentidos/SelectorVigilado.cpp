/*
 * Keeps the one creature chosen to be watched, with the priority it was chosen for.
 */
#include "Juego/Sentidos/SelectorVigilado.h"

#include "Juego/Bicho/Bicho.h"
#include "Juego/Bicho/Referencias.h"
#include "utils/FlujoMemoria.h"

// Replaces the present choice whatever its priority.
void SelectorVigilado::Elige(Bicho& bicho, int32_t conPrioridad) {
  elegido = &bicho;
  prioridad = conPrioridad;
  mostrado = true;
}

void SelectorVigilado::EligeSiPrioridad(Bicho& bicho, int32_t conPrioridad) {
  // Only a strictly higher priority wins: against a choice held with 5, another 5 changes nothing
  // and a 6 takes over. With nobody chosen the stored priority doesn't count, so any value is
  // accepted.
  if (!elegido || prioridad < conPrioridad) Elige(bicho, conPrioridad);
}

void SelectorVigilado::Serializa(FlujoMemoria& flujo) {
  SerializaRef(flujo, elegido);
  flujo.Campos(prioridad, mostrado);
}
